/*
 * Holds the rules for editing a weigh ticket: the actions a role has, the figures that follow from
 * a typed weight, and the checks before saving. Each edit returns a new ticket and leaves its
 * argument unchanged. Weights are changed first; `withAmounts` then needs both the edited and the
 * stored ticket, and its result is what should be validated and turned into the request body.
 * Arithmetic goes through exact decimals, and results are kept as text.
 */
import type { PoundVariety, ServedTicket } from '@/api/stockFlow/poundListApi'
import {
  exact,
  netOf,
  type Numeric,
  sentText,
  sumText,
  validateEach,
  validateFigures,
} from '@/utils/decimal'
import { Role } from '@/utils/roles'
import { isMissing, isOneOf, type Served, textOf } from '@/utils/serverData'

type Variety = Served<PoundVariety>

export type TicketAction = 'edit' | 'push' | 'withdraw' | 'reject' | 'confirm'

/** Returns the acting role's actions on a ticket. The warehouse confirms its own intake. */
export function ticketActions(
  role: string,
  { status, inOutType }: Pick<ServedTicket, 'status' | 'inOutType'>,
): TicketAction[] {
  const isOwn = inOutType === 'ZZRK'
  if (role === Role.warehouseKeeper) {
    if (isOneOf(status, ['WTS', 'YBH', 'YCH'])) return ['edit', 'push']
    if (status === 'DQR') return isOwn ? ['withdraw', 'confirm'] : ['withdraw']
  }
  if (isOneOf(role, [Role.oilCollector, Role.batteryCollector]) && status === 'DQR') {
    return isOwn ? ['reject'] : ['reject', 'confirm']
  }
  // Whatever matched no rule ends here, including the warehouse keeper at a status such as YQR.
  return []
}

/** Cuts a typed weight to two decimals, after rounding it to three. */
export const cutTyped = (typed: string): string =>
  /\.\d{3}/.test(typed) ? exact(typed).round(3).round(2, 0).toFixed() : typed

type Weighed = Partial<Pick<ServedTicket, 'grossWeight' | 'tareWeight'>>

/**
 * Computes the net weight from the merged ticket, so a change to one weight uses the other as it
 * stands. The ticket's own `totalWeight`, the sum over its varieties, is left alone.
 */
export function withWeights(ticket: ServedTicket, change: Weighed): ServedTicket {
  const next = { ...ticket, ...change }
  const netWeight = netOf(next.grossWeight, next.tareWeight)
  const [first, ...rest] = next.childList ?? []
  // An FY ticket also carries the net weight in the `totalWeight` of its first variety. Without
  // rows `first` is undefined and `childList` stays as it was.
  const isOil = next.ylRegisterType === 'FY'
  return {
    ...next,
    netWeight,
    ...(isOil && first && { childList: [{ ...first, totalWeight: netWeight }, ...rest] }),
  }
}

/**
 * Replaces the weight of the row at index `at` and sums all rows again. Amounts are not touched
 * here; they stay out of date until `withAmounts` runs.
 */
export function withVariety(ticket: ServedTicket, at: number, netWeight: string): ServedTicket {
  const childList = (ticket.childList ?? []).map((row, index) =>
    index === at ? { ...row, netWeight } : row,
  )
  return { ...ticket, childList, totalWeight: sumText(childList.map((row) => row.netWeight)) }
}

/** Computes the amounts of an edited ticket. A row that has its stored weight keeps its amount. */
export function withAmounts(ticket: ServedTicket, stored: ServedTicket): ServedTicket {
  const childList = (ticket.childList ?? []).map((row, at) => {
    // Rows are paired by index, so the edited list must keep the stored order. Comparing the sent
    // form makes "300.0" equal to 300.
    const isUnchanged = sentText(row.netWeight) === sentText(stored.childList?.[at]?.netWeight)
    // A stored amount may differ from weight × price, so it is recomputed only if the weight
    // changed or the amount is missing.
    if (isUnchanged && !isMissing(row.amount)) return row
    const amount = exact(row.netWeight).times(exact(row.unitPrice))
    return { ...row, amount: amount.eq(0) ? '0' : amount.toFixed(2) }
  })
  return { ...ticket, childList }
}

/**
 * A missing or empty value counts as zero here, and so does unreadable text.
 */
const isNothing = (value: Numeric) => exact(value).eq(0)

const required = [
  ['palteNum', '车牌号'],
  ['driverName', '驾驶员'],
  ['phoneId', '联系电话'],
] as const
const requiredWeights = [
  ['grossWeight', '毛重'],
  ['tareWeight', '皮重'],
] as const

/** Returns the first error that prevents saving an edited ticket, or "". */
export function validateTicket(ticket: ServedTicket): string {
  const rows = ticket.childList ?? []
  // Unreadable figures are reported first, because the later checks would take them for zero and
  // call them missing.
  const unreadable =
    validateFigures('', { 毛重: ticket.grossWeight, 皮重: ticket.tareWeight }) ||
    validateEach(rows, ({ specs, netWeight, unitPrice, amount }) =>
      validateFigures(specs, {
        净重: netWeight,
        // Recomputed from an unreadable price the amount is 0; any other is the stored one.
        单价: isNothing(netWeight) || !isNothing(amount) ? '' : unitPrice,
        金额: amount,
      }),
    )
  if (unreadable) return unreadable
  const missing =
    required.find(([field]) => !textOf(ticket[field]).trim()) ??
    requiredWeights.find(([field]) => isNothing(ticket[field]))
  if (missing) return `请先填写${missing[1]}!`
  if (exact(ticket.netWeight).lte(0)) return '过磅的【净重】小于0.01，请再次核对！!'
  if (!rows.length) return ''
  // Rows that weigh nothing are allowed and need no moisture, as long as one row has a weight.
  const weighed = rows.filter((row) => !isNothing(row.netWeight))
  if (!weighed.length) return '请先填写品种【净重】!'
  // A moisture of 0 is a value; only null, undefined and an empty string count as not filled in.
  const isDry = (row: Variety) => String(row.moistureContent ?? '') === ''
  const dry = ticket.ylRegisterType === 'FY' && weighed.find(isDry)
  if (dry) return `请填写【${textOf(dry.specs)}】的水分。!`
  // Compared as numbers, so "800.00" matches 800. Editing gross or tare changes only the net
  // weight, so a ticket with varieties stops here until their weights add up to it again.
  if (!exact(ticket.totalWeight).eq(exact(ticket.netWeight))) {
    return '按品种的【合计净重】与过磅的【净重】不一致，请再次核对！!'
  }
  return ''
}

/** Builds the request body; computed weights and amounts are sent as strings. */
export function editedTicket(ticket: ServedTicket): ServedTicket {
  const { companyName, palteNum, driverName } = ticket
  // Missing weights and amounts become "0", and an amount of "3.00" is sent as "3".
  return {
    ...ticket,
    companyName: companyName?.trim(),
    palteNum: palteNum?.trim(),
    driverName: driverName?.trim(),
    childList: (ticket.childList ?? []).map((row) => ({
      ...row,
      netWeight: exact(row.netWeight).toFixed(),
      amount: exact(row.amount).toFixed(),
    })),
  }
}

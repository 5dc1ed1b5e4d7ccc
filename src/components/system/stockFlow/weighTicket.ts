import type { PoundTicket, PoundVariety } from '@/api/poundListApi'
import { cal } from '@/utils/common'
import { exact, sumText, type Numeric } from '@/utils/decimal'

export type TicketAction = 'edit' | 'push' | 'withdraw' | 'reject' | 'confirm'

/** What the acting role may do with a ticket. The warehouse confirms what it took in by itself. */
export function ticketActions(
  role: string,
  { status, inOutType }: Pick<PoundTicket, 'status' | 'inOutType'>,
): TicketAction[] {
  const isOwn = inOutType === 'ZZRK'
  if (role === 'ckgly') {
    if (['WTS', 'YBH', 'YCH'].includes(status)) return ['edit', 'push']
    if (status === 'DQR') return isOwn ? ['withdraw', 'confirm'] : ['withdraw']
  }
  if (['fy', 'dc'].includes(role) && status === 'DQR') {
    return isOwn ? ['reject'] : ['reject', 'confirm']
  }
  return []
}

/** Takes two decimals of a typed weight: rounded to three, and the last one dropped. */
export const cutTyped = (typed: string): string =>
  /\.\d{3}/.test(typed) ? exact(typed).round(3).round(2, 0).toFixed() : typed

function withAmount(row: PoundVariety): PoundVariety {
  const amount = exact(row.netWeight).times(exact(row.unitPrice))
  return { ...row, amount: amount.eq(0) ? '0' : amount.toFixed(2) }
}

type Weighed = Partial<Pick<PoundTicket, 'grossWeight' | 'tareWeight'>>

export function withWeights(ticket: PoundTicket, change: Weighed): PoundTicket {
  const next = { ...ticket, ...change }
  const netWeight = cal.jian(next.grossWeight, next.tareWeight)
  const [first, ...rest] = next.childList ?? []
  const isOil = next.ylRegisterType === 'FY'
  return {
    ...next,
    netWeight,
    ...(isOil &&
      first && { childList: [withAmount({ ...first, totalWeight: netWeight }), ...rest] }),
  }
}

export function withVariety(ticket: PoundTicket, at: number, netWeight: string): PoundTicket {
  const childList = (ticket.childList ?? []).map((row, index) =>
    index === at ? withAmount({ ...row, netWeight }) : row,
  )
  return { ...ticket, childList, totalWeight: sumText(childList.map((row) => row.netWeight)) }
}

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

/** What keeps an edited ticket from being saved, or nothing. */
export function ticketFault(ticket: PoundTicket): string {
  const rows = ticket.childList ?? []
  const missing =
    required.find(([field]) => !ticket[field]?.trim()) ??
    requiredWeights.find(([field]) => isNothing(ticket[field]))
  if (missing) return `请先填写${missing[1]}!`
  if (exact(ticket.netWeight).lte(0)) return '过磅的【净重】小于0.01，请再次核对！!'
  if (!rows.length) return ''
  const weighed = rows.filter((row) => !isNothing(row.netWeight))
  if (!weighed.length) return '请先填写品种【净重】!'
  const isDry = (row: PoundVariety) => String(row.moistureContent ?? '') === ''
  const dry = ticket.ylRegisterType === 'FY' && weighed.find(isDry)
  if (dry) return `请填写【${dry.specs}】的水分。!`
  if (!exact(ticket.totalWeight).eq(exact(ticket.netWeight))) {
    return '按品种的【合计净重】与过磅的【净重】不一致，请再次核对！!'
  }
  return ''
}

/** The ticket as it is sent: computed weights and amounts travel as texts. */
export function editedTicket(ticket: PoundTicket): PoundTicket {
  const { companyName, palteNum, driverName } = ticket
  return {
    ...ticket,
    companyName: companyName.trim(),
    palteNum: palteNum.trim(),
    driverName: driverName.trim(),
    childList: (ticket.childList ?? []).map((row) => ({
      ...row,
      netWeight: exact(row.netWeight).toFixed(),
      amount: exact(row.amount ?? withAmount(row).amount).toFixed(),
    })),
  }
}

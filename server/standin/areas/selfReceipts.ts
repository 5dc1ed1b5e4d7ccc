/*
 * Lets a warehouse keeper draft, receive, cancel and delete the receipts of the keeper's own
 * warehouse. Saving runs through `write`, which checks the weights and derives the totals; the
 * receipt then stays a draft with status `ZC` or goes through `receive`, which sets `YQR` and
 * supplies the label. Each path also calls `openTicket`, and the ticket in `deliveries`, linked by
 * `poundId`, decides whether the receipt may still be changed. Drivers met while saving are
 * remembered for later lookups.
 */
import type { ReceiptLabel } from '../../../src/api/warehouse/selfReceiptOrderApi'
import { codePrefix, nextSerial } from '../../../src/components/system/warehouse/figureCode'
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import { filter, newId, page, pick, refuse, round, type Row, type Values } from '../core/engine'
import { qrPicture } from '../core/files'
import { type Account, isCollectorStaff, isKeeper } from '../records/accounts'
import { collector, labels, latestOf, newLabel, wasteCodes } from '../records/labels'
import {
  deliverers,
  facilities,
  kindCodes,
  made,
  openTicket,
  type Receipt,
  receipts,
} from '../records/selfReceipts'
import { deliveries } from '../records/stockFlow'

/**
 * An empty status means that the receipt has no ticket.
 */
const statusOf = (receipt: Receipt) => deliveries.find(receipt.poundId)?.ticket.status ?? ''
const shown = (receipt: Receipt) => ({ ...receipt, poundStatus: statusOf(receipt) })
/**
 * The list gives the receipt's time as `receiveTime` and leaves `receiptTime` null; the detail
 * route returns the stored field unchanged.
 */
const listed = (receipt: Receipt) => ({
  ...shown(receipt),
  receiptTime: null,
  receiveTime: receipt.receiptTime,
})
/**
 * A receipt stays open while it has no ticket or its ticket has one of the listed statuses. With
 * `YZF` it is closed whatever the ticket says.
 */
const mayChange = (receipt: Receipt) =>
  receipt.status !== 'YZF' && ['', 'WTS', 'YBH', 'YCH'].includes(statusOf(receipt))

/**
 * The only fields a request may set. Id, status, warehouse, label code and totals are absent, so
 * sent values for them are ignored by `write`.
 */
const settable = [
  'receiptTime',
  'carNumber',
  'driver',
  'driverPhone',
  'storageId',
  'wasteFromType',
  'cfCompanyName',
  'bankCard',
  'cardId',
  'ylRegisterType',
  'grossWeight',
  'tareWeight',
  'varietyList',
] as const

/** Copies the sent fields into the receipt and recomputes its totals. */
function write(receipt: Receipt, body: Values, user: Account): void {
  const given = pick<Receipt, (typeof settable)[number]>(body, settable)
  // The checks run on a merged copy, so a refusal leaves the stored receipt as it was. Fields that
  // were not sent keep their earlier values.
  const next = { ...receipt, ...given }
  const facility = facilities.find((one) => one.id === next.storageId) ?? refuse('请选择贮存设施')
  const sum = (field: 'weight' | 'amount') =>
    round(
      next.varietyList.reduce((whole, row) => whole + Number(row[field]), 0),
      2,
    )
  // Gross 1250.5 and tare 1000.25 give 250.25, and the variety rows must add up to exactly that.
  // Both sides are rounded to two decimals, otherwise floating-point remainders could make equal
  // weights differ. The negated comparison also refuses a weight that is not a number.
  const weight = round(Number(next.grossWeight) - Number(next.tareWeight), 2)
  if (!(weight > 0) || sum('weight') !== weight) refuse('重量不正确，请核对')
  // The derived values come last and so override whatever `next` holds. Note the types: `weight`
  // is text, `totalWeight` a number and `totalMoney` text with two decimals.
  Object.assign(receipt, next, {
    storageName: facility.storageName,
    weight: String(weight),
    totalWeight: weight,
    totalMoney: sum('amount').toFixed(2),
    wasteName: next.ylRegisterType === 'DC' ? '废铅蓄电池' : '废矿物油',
    wasteCode: kindCodes[next.ylRegisterType],
    operatorName: user.nickName,
  })
  // A driver is remembered once per car, and a known pair is not updated. The bank details go with
  // the driver only if the receipt names the driver as `cfCompanyName`; otherwise they are left
  // empty.
  const { carNumber, driver, driverPhone, cfCompanyName, bankCard, cardId } = receipt
  if (!deliverers.rows.some((one) => one.driver === driver && one.carNumber === carNumber)) {
    const own = cfCompanyName === driver ? { bankCard, cardId } : { bankCard: '', cardId: '' }
    deliverers.add({ carNumber, driver, driverPhone, ...own })
  }
}

/** Marks a receipt as received and returns its waste label. */
function receive(receipt: Receipt, user: Account): ReceiptLabel {
  receipt.status = 'YQR'
  openTicket(receipt)
  const { wasteCode, weight, receiptTime } = receipt
  // Serial numbers count within a prefix built from the collector, the waste code and the
  // receipt's date. The first label of a prefix gets 001, later ones follow the latest.
  const prefix = codePrefix({ ...collector, wasteCode, genDate: receiptTime })
  const latest = latestOf(prefix)
  // A receipt can be edited and received again. It then keeps its label and figure code, and only
  // the label's weight is renewed, so no second serial number is used up.
  const known = labels.rows.find((row) => row.figureCode === receipt.figureCode)
  const label =
    known ??
    labels.add({
      ...newLabel(wasteCode, {
        type: 'ZZRK',
        genDate: receiptTime,
        weight,
        serialNumber: latest ? nextSerial(latest.figureCode) : '001',
      }),
      ownerId: user.company.companyId,
    })
  label.weight = weight
  // Stored on the receipt so that the next `receive` finds this label again.
  receipt.figureCode = label.figureCode
  return {
    wasteName: label.wasteAlias,
    wasteType: label.wasteTypeName,
    wasteCode,
    patternName: label.patternName,
    mainComponents: label.mainComponents,
    harmfulComponents: label.harmfulComponents,
    emergencyMeasure: label.emergencyMeasureName,
    featuresName: wasteCodes.find((one) => one.code === wasteCode)?.featuresName ?? '',
    figureCode: label.figureCode,
    companyName: label.companyName,
    contacts: label.contacts,
    contactsPhone: label.contactPhone,
    netWeight: weight,
    qrCode: qrPicture(label.figureCode),
  }
}

export default function selfReceiptArea(server: Api): void {
  const api = restricted(server, isKeeper)
  const own = (user: Account) => receipts.rows.filter((one) => one.warehouseId === user.warehouseId)
  // The search covers only the keeper's own warehouse, so an id from another warehouse is refused
  // just like an unknown one.
  const one = (user: Account, id: unknown) =>
    own(user).find((row) => row.id === String(id)) ?? refuse('入库单不存在')
  const root = '/bizpc/selfReceiptOrder'

  api.get(`${root}/list`, ({ query, user }) =>
    page(filter(own(user), query, { status: 'is' }).map(listed), query),
  )
  api.get(`${root}/getCarDriverList`, ({ query }) =>
    filter(deliverers.rows, query, { carNumber: 'has', driver: 'has', driverPhone: 'has' }),
  )
  api.get(`${root}/:id`, ({ params, user }) => shown(one(user, params['id'])))

  const save = (receipt: Receipt, body: Values, user: Account) => {
    if (!mayChange(receipt)) refuse('当前状态不允许该操作！')
    write(receipt, body, user)
    if (body['status'] === 'YQR') return receive(receipt, user)
    // Saving without `YQR` makes the receipt a draft, even if it had been received before.
    receipt.status = 'ZC'
    openTicket(receipt)
    return undefined
  }
  api.post(`${root}/addReceipt`, ({ body, user }) => {
    const receipt = { ...made(0, 'DC', 'ZC'), id: newId(), warehouseId: user.warehouseId }
    // The receipt is added only after `save` has succeeded, so refused input leaves no incomplete
    // row in the table.
    const label = save(receipt, body, user)
    receipts.add(receipt)
    return label
  })
  api.post(`${root}/editReceipt`, ({ body, user }) => save(one(user, body['id']), body, user))

  api.post(`${root}/addReceiptBatch`, ({ body, user }) => {
    // Every id is resolved and checked before the first receipt is received, so one wrong entry
    // refuses the whole batch.
    const chosen = (body['ids'] as string[]).map((id) => one(user, id))
    if (chosen.some((row) => row.status !== 'ZC')) refuse('只能入库暂存的数据')
    for (const row of chosen) receive(row, user)
  })
  const dropTicket = ({ poundId }: Receipt) => {
    // A receipt may have no ticket, so removal depends on finding one.
    if (deliveries.find(poundId)) deliveries.remove(poundId)
  }
  api.post(`${root}/deleteReceiptData`, ({ body, user }) => {
    const chosen = (body as unknown as Row[]).map(({ id }) => one(user, id))
    if (chosen.some((row) => row.status !== 'ZC')) refuse('只能删除暂存的数据')
    // Being a draft is not enough: its ticket may have moved on to a status that locks the
    // receipt.
    if (!chosen.every(mayChange)) refuse('过磅单已推送，不能删除')
    for (const row of chosen) {
      dropTicket(row)
      receipts.remove(row.id)
    }
  })
  api.get(`${root}/cancelInfo`, ({ query, user }) => {
    // The first test skips receipts without a ticket, which an empty or missing `poundId` in the
    // query could otherwise match.
    const row = own(user).find((row) => row.poundId && row.poundId === query['poundId'])
    if (!row || !mayChange(row)) return refuse('当前状态不允许该操作！')
    // This GET changes data: the ticket goes and the receipt becomes `YZF`, after which
    // `mayChange` refuses it.
    dropTicket(row)
    row.status = 'YZF'
  })
  api.post(`${root}/deleteData`, ({ body }) => deliverers.remove(body['id']))

  // Wrapped separately because collector staff may read this list, not just keepers. They see the
  // facilities of their own warehouse.
  restricted(server, isCollectorStaff).get('/bizpc/storageFacilities/getList', ({ query, user }) =>
    filter(facilities, query, { ylRegisterType: 'is' })
      .filter((row) => row.warehouseId === user.warehouseId)
      .map(({ id, storageName }) => ({ id, storageName })),
  )
}

import type {
  Deliverer,
  ReceiptKind,
  ReceiptLabel,
  SelfReceiptOrder,
} from '../../../src/api/selfReceiptOrderApi'
import type { PoundTicket } from '../../../src/api/poundListApi'
import { codePrefix, nextSerial } from '../../../src/utils/figureCode'
import { accountOf, type Account } from '../accounts'
import type { Api } from '../api'
import { dictionary } from '../dictionaries'
import {
  filter,
  newId,
  page,
  pick,
  refuse,
  round,
  table,
  today,
  when,
  type Row,
  type Values,
} from '../engine'
import { qrPicture } from '../files'
import { deliveries, newTicketNumber, tellNext } from '../stockFlow'
import { collector, labels, latestOf, newLabel, wasteCodes } from './labels'

export interface Receipt extends SelfReceiptOrder, Row {
  id: string
  warehouseId: string
  /** Of the label that its first submission made. */
  figureCode?: string
}

type Facility = Row & { storageName: string; warehouseId: string; ylRegisterType: ReceiptKind }

/** Where the warehouses keep what: batteries under a roof, oil in tanks. */
export const facilities: Facility[] = (
  [
    ['701', '废电池库A区', '601', 'DC'],
    ['702', '废电池库B区', '601', 'DC'],
    ['703', '废油储罐1号', '601', 'FY'],
    ['704', '废油储罐2号', '601', 'FY'],
    ['705', '城南电池库', '602', 'DC'],
    ['706', '城南油罐', '602', 'FY'],
  ] as const
).map(([id, storageName, warehouseId, ylRegisterType]) => ({
  id,
  storageName,
  warehouseId,
  ylRegisterType,
}))

/** Yuan for a kilogram, after tax. One variety is still without a price. */
const prices: Record<string, number> = {
  动力电池: 9.2,
  启动电池: 8.6,
  储能电池: 8.9,
  散装极板: 7.4,
  废机油: 3.1,
  废液压油: 2.8,
  废齿轮油: 2.6,
}

const kindCodes = { DC: '900-052-31', FY: '900-214-08' }
const varietyLists = { DC: 'social_source_battery_type', FY: 'social_source_oil_type' }

const deliverers = table<Deliverer & Row>(() =>
  [
    ['京A7K306', '周师傅', '13900000306', '6222021001230306'],
    ['京A2M518', '顾长河', '13900000518', '6222021001230518'],
    ['冀B9T774', '齐大勇', '13900000774', ''],
    ['京C3R090', '闫小军', '13900000090', '6222021001230090'],
  ].map(([carNumber = '', driver = '', driverPhone = '', bankCard = ''], at) => ({
    id: `E${at}`,
    carNumber,
    driver,
    driverPhone,
    bankCard,
    cardId: bankCard && `11010519800${at}15103${at}`,
  })),
)

function made(at: number, kind: ReceiptKind, status: Receipt['status']): Receipt {
  const variety = dictionary(varietyLists[kind])[at % 3]!.dictLabel
  const one = deliverers.rows[at % deliverers.rows.length]!
  const weight = 420 + ((at * 173) % 900)
  const unitPrice = prices[variety]!
  const facility = facilities.find((row) => row.ylRegisterType === kind)!
  const totalMoney = round(weight * unitPrice, 2).toFixed(2)
  return {
    id: `R${at}`,
    warehouseId: '601',
    status,
    poundId: '',
    poundStatus: '',
    receiptTime: today(-Math.floor(at / 3)),
    carNumber: one.carNumber,
    driver: one.driver,
    driverPhone: one.driverPhone,
    storageId: facility.id,
    storageName: facility.storageName,
    wasteFromType: 'SHY',
    cfCompanyName: one.driver,
    bankCard: one.bankCard,
    cardId: one.cardId,
    ylRegisterType: kind,
    grossWeight: 3160 + weight,
    tareWeight: 3160,
    weight: String(weight),
    totalWeight: weight,
    totalMoney,
    varietyList: [
      {
        specs: variety,
        moistureContent: kind === 'FY' ? '2' : '',
        weight: String(weight),
        unitPrice: unitPrice.toFixed(2),
        taxPrice: round(unitPrice * 1.01, 2),
        amount: totalMoney,
        grossWeight: '',
        tareWeight: '',
      },
    ],
    wasteCode: kindCodes[kind],
    wasteName: kind === 'DC' ? '废铅蓄电池' : '废矿物油',
    wasteId: '',
    containerType: '',
    operatorName: accountOf('13800000004')!.nickName,
  }
}

/** The weigh ticket that a receipt brings about; the stock flow takes it from there. */
function openTicket(receipt: Receipt): void {
  const known = deliveries.find(receipt.poundId)
  const poundId = known?.id ?? newTicketNumber()
  const ticket: PoundTicket = {
    poundId,
    title: `${receipt.cfCompanyName || receipt.driver}过磅单`,
    status: 'WTS',
    inOutType: 'ZZRK',
    ylRegisterType: receipt.ylRegisterType,
    companyName: receipt.cfCompanyName || receipt.driver,
    receiveName: collector.companyName,
    supplierName: receipt.cfCompanyName || receipt.driver,
    userName: receipt.driver,
    palteNum: receipt.carNumber,
    driverName: receipt.driver,
    cardId: receipt.cardId,
    phoneId: receipt.driverPhone,
    weighMan: receipt.operatorName,
    createTime: when(),
    wasteName: receipt.wasteName,
    grossWeight: Number(receipt.grossWeight),
    tareWeight: Number(receipt.tareWeight),
    netWeight: Number(receipt.weight),
    totalWeight: Number(receipt.totalWeight),
    childList: receipt.varietyList.map((row) => ({ ...row, netWeight: Number(row.weight) })),
  }
  receipt.poundId = poundId
  if (known) Object.assign(known.ticket, ticket)
  else {
    const { warehouseId } = receipt
    deliveries.add({ id: poundId, isOut: false, driverId: '', warehouseId, ticket })
  }
  tellNext(deliveries.get(poundId))
}

export const receipts = table<Receipt>(() => {
  const held = [0, 1, 2, 3].map((at) => made(at, at === 3 ? 'FY' : 'DC', 'ZC'))
  const taken = Array.from({ length: 13 }, (_, at) => made(at + 4, at % 3 ? 'DC' : 'FY', 'YQR'))
  // One had been submitted and was taken back: its ticket waits.
  for (const receipt of [held[2]!, ...taken.slice(0, 4)]) openTicket(receipt)
  return [...held, ...taken, made(17, 'DC', 'YZF')]
})

const statusOf = (receipt: Receipt) => deliveries.find(receipt.poundId)?.ticket.status ?? ''
const shown = (receipt: Receipt) => ({ ...receipt, poundStatus: statusOf(receipt) })
const mayChange = (receipt: Receipt) =>
  receipt.status !== 'YZF' && ['', 'WTS', 'YBH', 'YCH'].includes(statusOf(receipt))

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

/** Takes a receipt as it was sent and works the sums out anew. */
function write(receipt: Receipt, body: Values, user: Account): void {
  const given = pick<Receipt, (typeof settable)[number]>(body, settable)
  const next = { ...receipt, ...given }
  const facility = facilities.find((one) => one.id === next.storageId) ?? refuse('请选择贮存设施')
  const sum = (field: 'weight' | 'amount') =>
    round(
      next.varietyList.reduce((whole, row) => whole + Number(row[field]), 0),
      2,
    )
  const weight = round(Number(next.grossWeight) - Number(next.tareWeight), 2)
  if (!(weight > 0) || sum('weight') !== weight) refuse('重量不正确，请核对')
  Object.assign(receipt, next, {
    storageName: facility.storageName,
    weight: String(weight),
    totalWeight: weight,
    totalMoney: sum('amount').toFixed(2),
    wasteName: next.ylRegisterType === 'DC' ? '废铅蓄电池' : '废矿物油',
    wasteCode: kindCodes[next.ylRegisterType],
    operatorName: user.nickName,
  })
  const { carNumber, driver, driverPhone, cfCompanyName, bankCard, cardId } = receipt
  if (!deliverers.rows.some((one) => one.driver === driver && one.carNumber === carNumber)) {
    const own = cfCompanyName === driver ? { bankCard, cardId } : { bankCard: '', cardId: '' }
    deliverers.add({ carNumber, driver, driverPhone, ...own })
  }
}

/** Books a receipt in and answers with the label of what it brought. */
function receive(receipt: Receipt, user: Account): ReceiptLabel {
  receipt.status = 'YQR'
  openTicket(receipt)
  const { wasteCode, weight, receiptTime } = receipt
  const prefix = codePrefix({ ...collector, wasteCode, genDate: receiptTime })
  const latest = latestOf(prefix)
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

export default function selfReceiptArea(api: Api): void {
  const own = (user: Account) => receipts.rows.filter((one) => one.warehouseId === user.warehouseId)
  const one = (user: Account, id: unknown) =>
    own(user).find((row) => row.id === String(id)) ?? refuse('入库单不存在')
  const root = '/bizpc/selfReceiptOrder'

  api.get(`${root}/list`, ({ query, user }) =>
    page(filter(own(user), query, { status: 'is' }).map(shown), query),
  )
  api.get(`${root}/getCarDriverList`, ({ query }) =>
    filter(deliverers.rows, query, { carNumber: 'has', driver: 'has', driverPhone: 'has' }),
  )
  api.get(`${root}/:id`, ({ params, user }) => shown(one(user, params['id'])))

  const save = (receipt: Receipt, body: Values, user: Account) => {
    if (!mayChange(receipt)) refuse('当前状态不允许该操作！')
    write(receipt, body, user)
    if (body['status'] === 'YQR') return receive(receipt, user)
    receipt.status = 'ZC'
    return undefined
  }
  api.post(`${root}/addReceipt`, ({ body, user }) => {
    const receipt = { ...made(0, 'DC', 'ZC'), id: newId(), warehouseId: user.warehouseId }
    const label = save(receipt, body, user)
    receipts.add(receipt)
    return label
  })
  api.post(`${root}/editReceipt`, ({ body, user }) => save(one(user, body['id']), body, user))

  api.post(`${root}/addReceiptBatch`, ({ body, user }) => {
    const chosen = (body['ids'] as string[]).map((id) => one(user, id))
    if (chosen.some((row) => row.status !== 'ZC')) refuse('只能入库暂存的数据')
    for (const row of chosen) receive(row, user)
  })
  const dropTicket = ({ poundId }: Receipt) => {
    if (deliveries.find(poundId)) deliveries.remove(poundId)
  }
  api.post(`${root}/deleteReceiptData`, ({ body, user }) => {
    const chosen = (body as unknown as Row[]).map(({ id }) => one(user, id))
    if (chosen.some((row) => row.status !== 'ZC')) refuse('只能删除暂存的数据')
    for (const row of chosen) {
      dropTicket(row)
      receipts.remove(row.id)
    }
  })
  api.get(`${root}/cancelInfo`, ({ query, user }) => {
    const row = own(user).find((row) => row.poundId && row.poundId === query['poundId'])
    if (!row || !mayChange(row)) return refuse('当前状态不允许该操作！')
    dropTicket(row)
    row.status = 'YZF'
  })
  api.post(`${root}/deleteData`, ({ body }) => deliverers.remove(body['id']))

  api.get('/bizpc/todayQuotation/getNewTodayQuotation', ({ query }) =>
    dictionary(varietyLists[query['type'] === 'FY' ? 'FY' : 'DC'])
      .filter(({ dictLabel }) => prices[dictLabel])
      .map(({ dictLabel }) => ({
        variety: dictLabel,
        price: round(prices[dictLabel]! * 1.01, 2),
        noTaxPrice: prices[dictLabel],
      })),
  )
  api.get('/bizpc/storageFacilities/getList', ({ query, user }) =>
    filter(facilities, query, { ylRegisterType: 'is' })
      .filter((row) => row.warehouseId === user.warehouseId)
      .map(({ id, storageName }) => ({ id, storageName })),
  )
}

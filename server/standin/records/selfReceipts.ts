/*
 * Seeds self receipts, waste that people deliver to a warehouse themselves, along with the
 * facilities and deliverers they refer to. Sample receipts are computed from a running number, and
 * openTicket turns a receipt into a weigh ticket inside a delivery of the stock flow. Receipt and
 * delivery are tied by poundId, which is also the delivery's id. Filling the receipts table
 * therefore writes to deliveries as well.
 */
import type { PoundTicket } from '../../../src/api/stockFlow/poundListApi'
import type {
  Deliverer,
  ReceiptKind,
  SelfReceiptOrder,
} from '../../../src/api/warehouse/selfReceiptOrderApi'
import { round, type Row, table, today, when } from '../core/engine'
import { accountOf } from './accounts'
import { dictionary } from './dictionaries'
import { collector } from './labels'
import { kilogramPrice, varietyLists } from './quotations'
import { deliveries, newTicketNumber, tellNext } from './stockFlow'

/**
 * Weights here are kilograms; the stock bookings divide them by 1000 to get tonnes.
 */
export interface Receipt extends SelfReceiptOrder, Row {
  id: string
  warehouseId: string
  /** The code of the label created by its first submission. */
  figureCode?: string
}

type Facility = Row & { storageName: string; warehouseId: string; ylRegisterType: ReceiptKind }

/** The warehouses' facilities: sheds for batteries, tanks for oil. */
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

export const kindCodes = { DC: '900-052-31', FY: '900-214-08' }

/**
 * A deliverer without a bank card gets an empty cardId as well. The position in the list gives the
 * id, and made picks deliverers by position.
 */
export const deliverers = table<Deliverer & Row>(() =>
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

/**
 * Builds a repeatable sample: the same number gives the same variety, deliverer and weight, and
 * only the date moves with today. For at = 3 and kind FY, the weight is 420 + 519 = 939, the gross
 * weight 3160 + 939 = 4099 and the receipt is dated yesterday.
 */
export function made(at: number, kind: ReceiptKind, status: Receipt['status']): Receipt {
  const variety = dictionary(varietyLists[kind])[at % 3]!.dictLabel
  const one = deliverers.rows[at % deliverers.rows.length]!
  const weight = 420 + ((at * 173) % 900)
  const receiptTime = today(-Math.floor(at / 3))
  // A price must exist for this variety on the receipt date, or the destructuring throws. The
  // total is built on the price without tax.
  const { noTaxPrice: unitPrice, price: taxPrice } = kilogramPrice(variety, receiptTime)!
  // The first match has to lie in warehouse 601, because the receipt below is fixed to that
  // warehouse; the order of facilities ensures it.
  const facility = facilities.find((row) => row.ylRegisterType === kind)!
  const totalMoney = round(weight * unitPrice, 2).toFixed(2)
  return {
    id: `R${at}`,
    warehouseId: '601',
    status,
    poundId: '',
    poundStatus: '',
    receiptTime,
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
        unitPrice: String(unitPrice),
        taxPrice,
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

/** Creates the receipt's weigh ticket, which then follows the stock flow. */
export function openTicket(receipt: Receipt): void {
  const known = deliveries.find(receipt.poundId)
  // A receipt that already has a ticket keeps its number, so saving it again updates the same
  // delivery instead of adding another.
  const poundId = known?.id ?? newTicketNumber()
  // The type ZZRK also matters for stock: confirmedDeliveries skips such tickets, because
  // confirmed receipts are already counted directly from the receipts table. Without it they could
  // be counted twice.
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
  // Copies into the existing ticket object, so references to it stay valid. Its status goes back
  // to WTS with every save.
  if (known) Object.assign(known.ticket, ticket)
  else {
    const { warehouseId } = receipt
    deliveries.add({ id: poundId, isOut: false, driverId: '', warehouseId, ticket })
  }
  // Must come last, since the delivery is looked up under the number that was just stored.
  tellNext(deliveries.get(poundId))
}

export const receipts = table<Receipt>(() => {
  const held = [0, 1, 2, 3].map((at) => made(at, at === 3 ? 'FY' : 'DC', 'ZC'))
  // Numbers run from 4 to 16 here, so ids do not clash with the held receipts 0 to 3 or with 17.
  // Every third one, starting with the first, is oil: five oil and eight battery receipts.
  const taken = Array.from({ length: 13 }, (_, at) => made(at + 4, at % 3 ? 'DC' : 'FY', 'YQR'))
  // A ticket opens with the first save, also that of a draft.
  for (const receipt of [...held, ...taken.slice(0, 4)]) openTicket(receipt)
  return [...held, ...taken, made(17, 'DC', 'YZF')]
})

/*
 * Builds the papers that the delivery workflow moves along. deliveryOf makes a weighed ticket from
 * a collector's order and outboundOf one from a loaded lorry; settlementOf turns a ticket into a
 * payment, and receiptOf combines ticket and payment into a receipt. Tickets hold kilograms and a
 * price per kilogram, while payments and receipts hold tonnes and a price per tonne, so figures
 * are converted on the way. The rows of the three papers correspond by position.
 */
import type { PoundTicket, PoundVariety } from '../../../src/api/stockFlow/poundListApi'
import type { StockOrder } from '../../../src/api/stockFlow/stockIncomeConfirmApi'
import type {
  Settlement,
  SettlementVariety,
} from '../../../src/api/stockFlow/stockIncomePaymentApi'
import {
  settlementSums,
  waterFactor,
  withDeduction,
  withPrice,
} from '../../../src/components/system/stockFlow/settlement'
import { newId, round, type Row } from '../core/engine'
import { total } from '../core/sums'
import type { Account } from './accounts'
import type { Order } from './orders'
import { kilogramPrice } from './quotations'

/** A delivery with its three documents; each opens when the previous one is confirmed. */
export interface Delivery extends Row {
  /** True for an outbound, which has no payment. */
  isOut: boolean
  /**
   * Left blank by outboundOf, whose lorry driver is known by name and phone only.
   */
  driverId: string
  warehouseId: string
  /** The collector's order that was weighed, if any. */
  orderId?: string
  /**
   * Present from the start; the payment and the receipt are added as the delivery advances.
   */
  ticket: PoundTicket
  payment?: Settlement
  receipt?: StockOrder
}

/**
 * Five decimals keep hundredths of a kilogram: 1234.56 kg becomes 1.23456.
 */
const tonnes = (kilograms: unknown) => round(Number(kilograms) / 1000, 5)
const money = (value: number) => round(value, 2)

/** Recomputes VAT, surcharges and turnover from the row's amount after water and deduction. */
export function withTaxes(row: SettlementVariety): SettlementVariety {
  // A negative amount is taxed as zero. An amount of 1010 includes 1% VAT, so addedTax is 1010 /
  // 1.01 * 0.01 = 10 and the surcharge 6% of that, 0.60.
  const monthRevenue = Math.max(0, Number(row.settleTaxFee))
  const addedTax = money((monthRevenue / 1.01) * 0.01)
  const taxes = { addedTax, additionalAddedTax: money(addedTax * 0.06), monthRevenue }
  // Goes through withDeduction last, with the deduction unchanged, so that it works on the new
  // taxes.
  return withDeduction({ ...row, ...taxes }, row.deductFee)
}

/** Yuan per tonne before the water deduction, which a self receipt's price already includes. */
function fullPrice({ inOutType }: PoundTicket, row: PoundVariety): number {
  // For ZZRK the water share is divided out again: 3.90 per kilogram with a factor of 0.975 gives
  // 3900 / 0.975 = 4000 per tonne. A factor of 0 is replaced by 1 to avoid dividing by zero.
  const factor = inOutType === 'ZZRK' ? waterFactor(row.moistureContent).toNumber() : 1
  return money((Number(row.unitPrice) * 1000) / (factor || 1))
}

/**
 * Makes one settlement row for each variety on the ticket, in the same order, because receiptOf
 * later pairs them by index. A ticket without varieties gives an empty list.
 */
export function settlementOf(ticket: PoundTicket, time: string): Settlement {
  const rows = (ticket.childList ?? []).map((one) => {
    const row = {
      paymentId: newId(),
      specs: one.specs,
      paymentDate: time.slice(0, 10),
      weighTime: ticket.createTime,
      weight: tonnes(one.netWeight),
      originTaxPrice: 0,
      waterPercent: one.moistureContent ?? 0,
      moveWaterPrice: 0,
      deductFee: 0,
      settleTaxFee: 0,
      addedTax: 0,
      additionalAddedTax: 0,
      individualTax: 0,
      payedFee: 0,
      actualPayedFee: 0,
      monthRevenue: 0,
    }
    // The order matters: the row starts with settleTaxFee at 0, and withTaxes calculates from that
    // field, so the price has to be applied first.
    return withTaxes(withPrice(row, fullPrice(ticket, one)))
  })
  // The sums are spread first, so the named fields below win if a key occurs in both.
  return {
    ...settlementSums(rows),
    poundId: ticket.poundId,
    title: `${ticket.supplierName}结算单`,
    status: 'WTS',
    submitter: ticket.driverName,
    submitDate: time,
    supplierName: ticket.supplierName,
    receiveName: ticket.receiveName,
    wasteName: ticket.wasteName,
    plateNum: ticket.palteNum,
    userName: ticket.driverName,
    cardId: ticket.cardId,
    phoneId: ticket.phoneId,
    weighTime: ticket.createTime,
    receiptTime: time,
    childList: rows,
  }
}

/**
 * Calculates the receipt from the current ticket and payment. The WTS status is for a new receipt;
 * openNext replaces it when one exists already.
 */
export function receiptOf({ isOut, ticket, payment }: Delivery, time: string): StockOrder {
  const rows = (ticket.childList ?? []).map((one, at) => {
    // Pairs the settlement row with the ticket row at the same position. Without a payment, as for
    // an outbound, the price fields are left out and not set to zero.
    const paid = payment?.childList?.[at]
    return {
      specs: one.specs,
      createTime: time,
      weight: tonnes(one.netWeight),
      ...(paid && {
        taxUnitPrice: Number(paid.moveWaterPrice),
        taxPostFee: Number(paid.settleTaxFee),
      }),
      remark: paid?.remark ?? '',
    }
  })
  // The unit price below is an average over all varieties: a fee of 8000 for 2.5 tonnes gives 3200
  // per tonne.
  const weight = tonnes(ticket.netWeight)
  const taxPostFee = Number(payment?.settleTaxFee ?? 0)
  return {
    poundId: ticket.poundId,
    operationType: isOut ? 1 : 0,
    status: 'WTS',
    submitter: ticket.submitter,
    submitDate: time,
    title: `${isOut ? ticket.receiveName : ticket.companyName}${isOut ? '出库单' : '入库单'}`,
    companyName: ticket.companyName,
    receiveName: ticket.receiveName,
    wasteName: ticket.wasteName,
    platNum: ticket.palteNum,
    userName: ticket.driverName,
    cardId: ticket.cardId,
    phoneId: ticket.phoneId,
    weight,
    ...(payment && { taxUnitPrice: money(taxPostFee / weight), taxPostFee }),
    receiptTime: time,
    weighTime: ticket.createTime,
    childList: rows,
  }
}

/**
 * Kilograms. One empty weight stands for all vehicles that deliver collectors' orders.
 */
const tareWeight = 3160

/** The truck is weighed again after each variety is unloaded. */
function varietiesOf(order: Order, day: string): PoundVariety[] {
  // Each variety's tare is the next one's gross. With lines of 1.2 and 0.8 tonnes the truck starts
  // at 5160: the first row is 5160 gross and 3960 tare, the second 3960 and 3160, which is the
  // empty truck again.
  let onTheTruck = tareWeight + netOf(order)
  return order.lines.map((line) => {
    const netWeight = round(Number(line.weight) * 1000, 2)
    const grossWeight = onTheTruck
    onTheTruck = round(grossWeight - netWeight, 2)
    const specs = line.ylRegisterType === 'FY' ? '废机油' : line.cellType || line.wasteName || ''
    // A variety without a quotation uses the price that the collector paid.
    const unitPrice =
      kilogramPrice(specs, day)?.noTaxPrice ?? round(Number(line.totalMoney) / netWeight, 4)
    return {
      specs,
      grossWeight,
      tareWeight: onTheTruck,
      netWeight,
      unitPrice,
      amount: money(netWeight * unitPrice).toFixed(2),
      ...(line.ylRegisterType === 'FY' && { moistureContent: 2.5 }),
    }
  })
}

/**
 * Net kilograms of the whole order. The lines hold tonnes, possibly as text, hence the conversion.
 */
const netOf = (order: Order) =>
  round(
    order.lines.reduce((whole, line) => whole + Number(line.weight) * 1000, 0),
    2,
  )

const plant = '中再资源再生利用有限公司'

/** A delivery as the warehouse has weighed it. */
export function deliveryOf(
  poundId: string,
  order: Order,
  driver: Account,
  createTime: string,
  kind: 'RK' | 'CK' = 'RK',
): Delivery {
  // The same sum that varietiesOf starts from, so the ticket's totals agree with its rows.
  const netWeight = netOf(order)
  const isOut = kind === 'CK'
  // The parties change places with the direction: an inbound goes from tripartiteName to
  // hsCompanyName, an outbound from hsCompanyName to the fixed plant.
  const companyName = isOut ? order.hsCompanyName : order.tripartiteName
  return {
    id: poundId,
    isOut,
    driverId: driver.id,
    warehouseId: order.warehouseId,
    ticket: {
      poundId,
      title: `${isOut ? plant : companyName}过磅单`,
      status: 'WTS',
      submitter: '李仓',
      submitDate: createTime,
      inOutType: kind,
      ylRegisterType: order.kind,
      companyName,
      receiveName: isOut ? plant : order.hsCompanyName,
      supplierName: companyName,
      userName: driver.nickName,
      palteNum: order.carNum,
      driverName: driver.nickName,
      cardId: driver.cardNum,
      phoneId: order.driverPhone,
      weighMan: '李仓',
      createTime,
      wasteName: order.lines[0]?.wasteName ?? '',
      grossWeight: round(tareWeight + netWeight, 2),
      tareWeight,
      netWeight,
      totalWeight: netWeight,
      childList: varietiesOf(order, createTime.slice(0, 10)),
    },
  }
}

/** A lorry that has left the warehouse. Gross and tare are in KG, the scanned loads in tonnes. */
export interface Shipment extends Pick<
  PoundTicket,
  'wasteName' | 'palteNum' | 'driverName' | 'phoneId'
> {
  receiverName: string
  grossWeight: number
  tareWeight: number
  /**
   * May name the same specs several times; sharesOf merges them. At least one load is required,
   * because the first decides the ticket's ylRegisterType.
   */
  loads: readonly { specs: string; ylRegisterType: PoundTicket['ylRegisterType']; weight: number }[]
}

/** The weighbridge's net weight, shared among the varieties in proportion to what was scanned. */
function sharesOf(netWeight: number, loads: Shipment['loads']): PoundVariety[] {
  // Distinct varieties in the order in which they were first scanned.
  const varieties = [...new Set(loads.map((load) => load.specs))]
  // What is still to be handed out. The last variety takes it whole, so that rounding loses
  // nothing: 1000 kg over three equal loads gives 333.33, 333.33 and 333.34.
  let rest = netWeight
  return varieties.map((specs, at) => {
    const scanned = total(loads.filter((load) => load.specs === specs))
    const isLast = at === varieties.length - 1
    // If the scanned weights add up to 0, the divisor becomes 1, the earlier shares are 0 and the
    // last variety gets the full net weight.
    const share = round(isLast ? rest : (netWeight * scanned) / (total(loads) || 1), 2)
    rest -= share
    return { specs, netWeight: share }
  })
}

/** An outbound's delivery. Its ticket is confirmed, because the keeper has just weighed it. */
export function outboundOf(
  poundId: string,
  { receiverName, loads, ...lorry }: Shipment,
  keeper: Account,
  createTime: string,
): Delivery {
  // The weighbridge decides the total; the scanned tonnes serve only to divide it.
  const netWeight = round(lorry.grossWeight - lorry.tareWeight, 2)
  const { companyName } = keeper.company
  return {
    id: poundId,
    isOut: true,
    driverId: '',
    warehouseId: keeper.warehouseId,
    ticket: {
      ...lorry,
      poundId,
      title: `${receiverName}过磅单`,
      status: 'YQR',
      submitter: keeper.nickName,
      submitDate: createTime,
      inOutType: 'CK',
      ylRegisterType: loads[0]!.ylRegisterType,
      companyName,
      receiveName: receiverName,
      supplierName: companyName,
      userName: lorry.driverName,
      cardId: '',
      weighMan: keeper.nickName,
      createTime,
      ackTime: createTime,
      netWeight,
      totalWeight: netWeight,
      childList: sharesOf(netWeight, loads),
      processRecordVoList: [{ createName: keeper.nickName, statusName: '已确认', createTime }],
    },
  }
}

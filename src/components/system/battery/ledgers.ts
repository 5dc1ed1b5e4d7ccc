/*
 * Describes the inbound and outbound battery ledgers as data: where the list is loaded from, and
 * which field stands under which label. An entry may name a format as its third element.
 */
import { getLedgerList, getoutLedgerList } from '@/api/battery/batteryApi'
import { type Format, type Ledger, tonnes } from '@/components/system/ledger/ledger'
import { fixed } from '@/utils/decimal'
import { money } from '@/utils/format'

const price: Format = { read: money, unit: '元' }

/**
 * The unit price is read with `money`, but the total amount with `fixed`, so the two can't share
 * the `price` format.
 */
export const inboundLedger: Ledger = {
  name: '入库台账',
  entity: 'batteryInbound',
  load: getLedgerList,
  head: ['入库批次号', 'code'],
  lines: [
    ['类型', 'typeLabel'],
    ['型号', 'productName'],
    ['价格', 'unitPrice', price],
    ['运输员', 'driver'],
    ['车牌号', 'carNum'],
    ['操作员', 'operator'],
    ['收集日期', 'collectTime'],
    ['入库时间', 'storageTime'],
  ],
  figures: [
    ['重量', 'weight', tonnes],
    ['总金额', 'price', { read: fixed, unit: '元' }],
  ],
}

/**
 * `inCode` ties an outbound record to the inbound batch it came from.
 */
export const outboundLedger: Ledger = {
  name: '出库台账',
  entity: 'batteryOutbound',
  load: getoutLedgerList,
  head: ['出库批次号', 'code'],
  lines: [
    ['入库批次号', 'inCode'],
    ['类型', 'type'],
    ['型号', 'productName'],
    ['操作员', 'operator'],
    ['出库去向', 'destination'],
    ['出库时间', 'outTime'],
  ],
  figures: [
    ['出库重量', 'weight', tonnes],
    ['出库价格', 'unitPrice', price],
  ],
}

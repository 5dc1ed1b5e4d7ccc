import {
  getWasteInputWarehouse,
  getWasteOutDisposal,
  getWasteOutputWarehouse,
  getWasteProduce,
  getWasteSelfDisposal,
} from '@/api/ledger/wasteLedgerApi'
import type { DisplayValue } from '@/utils/format'
import { type Column, type Ledger, quantity, tonnes, wasteColumns } from './ledger'

const producer: Column = ['产废单位', 'cfCompanyName']
const unit: Column = ['计量单位', 'unit']
const packQuantity: Column = ['容器/包装数量', 'packQuantity']
const packing: Column[] = [
  ['容器/包装编码', 'packCode'],
  ['容器/包装类型', 'packType'],
  packQuantity,
]
const facility: Column[] = [
  ['贮存设施编码', 'storageCode'],
  ['贮存设施类型', 'storageType'],
]
const sourceBatch: Column = ['产生批次编码/出库批次编码', 'generationReceiptCode']

/** The card shows the destination's label, the detail its code. */
export const produceLedger = (labelOf: (disposition: DisplayValue) => DisplayValue): Ledger => ({
  name: '危废产生环节台账',
  entity: 'wasteProduce',
  load: getWasteProduce,
  head: ['产生批次编码', 'code'],
  lines: [
    producer,
    ...wasteColumns,
    packQuantity,
    ['产废去向', 'disposition', { read: labelOf }],
    ['产生部门经办人', 'operator'],
    ['产生时间', 'generateTime'],
  ],
  figures: [['产生量', 'weight', quantity]],
  aside: unit,
  detail: {
    status: '待入库',
    tipsColor: 'yellow',
    rows: [
      producer,
      ['产生时间', 'generateTime'],
      ...wasteColumns,
      ['产生量', 'weight', tonnes],
      ...packing,
      ['产生危险废物设施编码', 'storageCode'],
      ['产生部门经办人', 'operator'],
      ['产废去向', 'disposition'],
    ],
  },
})

export const storeLedger: Ledger = {
  name: '危废入库环节台账',
  entity: 'wasteInputWarehouse',
  load: getWasteInputWarehouse,
  head: ['入库批次编码', 'receiptCode'],
  lines: [
    ...wasteColumns,
    packQuantity,
    producer,
    ['产生批次编码', 'generationCode'],
    ['贮存部门经办人', 'operator'],
    ['入库时间', 'receiveTime'],
  ],
  figures: [['入库量', 'weight', quantity]],
  aside: unit,
  detail: {
    status: '已入库',
    tipsColor: 'green',
    rows: [
      producer,
      ['入库时间', 'receiveTime'],
      ...wasteColumns,
      ['入库量', 'weight', quantity],
      unit,
      ...packing,
      ...facility,
      ['运送部门经办人', 'transportOperator'],
      ['贮存部门经办人', 'operator'],
      ['产生批次编码', 'generationCode'],
    ],
  },
}

export const outLedger: Ledger = {
  name: '危废出库环节台账',
  entity: 'wasteOutputWarehouse',
  load: getWasteOutputWarehouse,
  head: ['出库批次编码', 'deliveryCode'],
  lines: [
    ...wasteColumns,
    packQuantity,
    producer,
    ['入库批次编码', 'receiptCode'],
    ['收集单位', 'hsCompanyName'],
    ['出库部门经办人', 'operator'],
    ['出库时间', 'deliveryTime'],
  ],
  figures: [['出库量', 'weight', quantity]],
  aside: unit,
  detail: {
    status: '已出库',
    tipsColor: 'green',
    rows: [
      producer,
      ['出库时间', 'deliveryTime'],
      ...wasteColumns,
      ['出库量', 'weight', quantity],
      unit,
      ...packing,
      ...facility,
      ['出库部门经办人', 'operator'],
      ['运送部门经办人', 'transportOperator'],
      ['入库批次编码', 'receiptCode'],
      ['危废去向', 'hsCompanyName'],
    ],
  },
}

export const selfLedger: Ledger = {
  name: '危废自行利用处置环节台账',
  entity: 'wasteSelfDisposal',
  load: getWasteSelfDisposal,
  head: ['自行利用/处置批次编码', 'disposalCode'],
  lines: [
    ...wasteColumns,
    packQuantity,
    producer,
    sourceBatch,
    ['自行利用/处置部门经办人', 'operator'],
    ['自行利用/处置方式', 'disposalType'],
    ['自行利用/处置日期', 'disposalTime'],
  ],
  figures: [['自行利用/处置量', 'weight', quantity]],
  aside: unit,
  detail: {
    status: '已处置',
    tipsColor: 'green',
    rows: [
      producer,
      ['自行利用/处置日期', 'disposalTime'],
      ...wasteColumns,
      ['自行利用/处置量', 'weight', quantity],
      unit,
      ...packing,
      ['自行利用/处置编码', 'storageCode'],
      ['自行利用/处置方式', 'disposalTypeChild'],
      ['自行利用/处置完毕日期', 'finishTime'],
      ['自行利用/处置部门经办人', 'operator'],
      sourceBatch,
    ],
  },
}

export const plantSelfLedger: Ledger = { ...selfLedger, figures: [['产生量', 'weight', quantity]] }

export const outsourcedLedger: Ledger = {
  name: '危废委外利用处置环节台账',
  entity: 'wasteOutDisposal',
  load: getWasteOutDisposal,
  head: ['委外利用/处置批次编码', 'disposalCode'],
  headColon: ':',
  lines: [
    ...wasteColumns,
    packQuantity,
    producer,
    sourceBatch,
    ['收集单位', 'hsCompanyName'],
    ['委外利用/处置部门经办人', 'operator'],
  ],
  figures: [['处置量', 'weight', quantity]],
  aside: unit,
  detail: {
    status: '已处置',
    tipsColor: 'green',
    rows: [
      producer,
      ['出厂时间', 'disposalTime'],
      ...wasteColumns,
      ['委外利用/处置量', 'weight', quantity],
      unit,
      ...packing,
      ['利用/处置方式', 'disposalType'],
      sourceBatch,
      ['接收单位类型', 'hsCompanyType'],
      '危险废物经营许可证持单位',
      ['单位名称', 'businessLicenseName'],
      ['许可证编码', 'businessLicenseCode'],
      '危险废物利用处置环节豁免管理单位',
      ['单位名称', 'disposalUnit'],
      '中华人民共和国境外危险废物利用处置单位',
      ['单位名称', 'czCompanyName'],
      ['出口核准通知单编号', 'czCompanyCode'],
    ],
  },
}

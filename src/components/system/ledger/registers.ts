import {
  wasteForeignInAndOut,
  wasteForeignInputWarehouse,
  wasteForeignOutputWarehouse,
  wasteReturnOrder,
  wasteTransferTable,
} from '@/api/ledger/plantLedgerApi'
import { type Column, type Ledger, tonnes, wasteColumns } from './ledger'

const figureCode: Column = ['废物编号', 'figureCode']
const wasteName: Column = ['废物名称', 'wasteAliasName']
const pattern: Column = ['废物物理状态', 'wastePattern']
const containers: Column[] = [
  ['容器材质及容器', 'container'],
  ['容器个数', 'packQuantity'],
]
const place: Column[] = [
  ['废物存放位置', 'warehouseLocation'],
  ['库位', 'storageLocation'],
]

export const inSheets: Ledger = {
  name: '外来危废入库交接单',
  entity: 'wasteForeignInputWarehouse',
  load: wasteForeignInputWarehouse,
  head: ['入库批次编码', 'receiptCode'],
  lines: [
    figureCode,
    ['废物转移联单号', 'tansitCode'],
    ['废物产生单位', 'cfCompanyName'],
    wasteName,
    ['运输单位', 'ysCompanyName'],
    ['入库日期', 'receiveTime'],
  ],
  figures: [
    ['转移废物重量', 'transferWeight', tonnes],
    ['实际接收重量', 'receiptWeight', tonnes],
  ],
  detail: {
    status: '已入库',
    tipsColor: 'green',
    rows: [
      ['废物转移联单号', 'tansitCode'],
      figureCode,
      ['废物产生单位', 'cfCompanyName'],
      ['入库日期', 'receiveTime'],
      ...wasteColumns,
      pattern,
      ...place,
      ...containers,
      ['转移废物重量', 'transferWeight', tonnes],
      ['实际废物重量', 'receiptWeight', tonnes],
      ['固废系统入库日期', 'storageDate'],
      ['废物运输单位', 'ysCompanyName'],
      ['运输车牌号', 'carNum'],
      ['废物运输人员', 'driver'],
      ['仓储经手人', 'operator'],
      ['市场部经手人', 'marketOperator'],
    ],
  },
}

const outWeights: Column[] = [
  ['出库重量', 'weight', tonnes],
  ['库存重量', 'inventoryWeight', tonnes],
]

export const outSheets: Ledger = {
  name: '库存危废出库交接单',
  entity: 'wasteForeignOutputWarehouse',
  load: wasteForeignOutputWarehouse,
  head: ['出库批次编码', 'deliveryCode'],
  lines: [
    figureCode,
    ['废物产生单位', 'cfCompanyName'],
    ['出库日期', 'deliveryTime'],
    ['危险废物名称', 'wasteAliasName'],
    ['废物送达位置', 'hsCompanyName'],
  ],
  figures: outWeights,
  detail: {
    status: '已出库',
    tipsColor: 'green',
    rows: [
      figureCode,
      ['废物产生单位', 'cfCompanyName'],
      ['出库日期', 'deliveryTime'],
      ...wasteColumns,
      pattern,
      ['废物取出位置', 'warehouseLocation'],
      ['库位', 'storageLocation'],
      ['废物送达位置', 'hsCompanyName'],
      ['废物利用处置方式代码', 'disposalTypeCode'],
      ...containers,
      ...outWeights,
      ['仓储经手人', 'operator'],
    ],
  },
}

const movements = {
  rk: ['入库重量', 'storageWeight', tonnes],
  ck: ['出库重量', 'outWeight', tonnes],
} satisfies Record<string, Column>

export type Movement = keyof typeof movements

export const inOutRegister = (type: Movement): Ledger => ({
  name: '外来危废出入库登记簿',
  entity: 'wasteForeignInAndOut',
  load: wasteForeignInAndOut,
  head: figureCode,
  lines: [wasteName, ['产废单位', 'cfCompanyName'], ['转移数量', 'transferWeight']],
  figures: [['实际接收重量', 'receiptWeight', tonnes], movements[type]],
  detail: {
    status: '已登记',
    tipsColor: 'green',
    rows: [
      figureCode,
      ['产废单位', 'cfCompanyName'],
      ['登记时间', 'dateTime'],
      ...wasteColumns,
      ...place,
      ...containers,
      ['转移数量', 'transferWeight'],
      ['实际接收量', 'receiptWeight'],
      movements.rk,
      movements.ck,
      ['库存重量', 'inventoryWeight', tonnes],
    ],
  },
})

export const returnNotes: Ledger = {
  name: '危险废物退货单',
  entity: 'wasteReturnOrder',
  load: wasteReturnOrder,
  head: ['退货单编码', 'code'],
  lines: [
    ['移出单位', 'fromCompanyName'],
    ['承运单位', 'ysCompanyName'],
    ['接收单位', 'acceptCompanyName'],
    wasteName,
    ['退回原因', 'returnReason'],
  ],
  figures: [
    ['移出方重量', 'transferWeight', tonnes],
    ['接收方实际接收量', 'storageWeight', tonnes],
  ],
  detail: {
    status: '已退回',
    tipsColor: 'red',
    rows: [
      '基本信息',
      ['移出单位', 'fromCompanyName'],
      ['联系人', 'fromContactBy'],
      ['联系电话', 'fromContactPhone'],
      ['承运单位', 'ysCompanyName'],
      ['运输司机', 'driver'],
      ['联系电话', 'driverPhone'],
      ['接受单位', 'acceptCompanyName'],
      ['联系人', 'acceptContactBy'],
      ['联系电话', 'acceptContactPhone'],
      ['退回地址', 'returnAddress'],
      ['退回原因', 'returnReason'],
      '退回废物信息',
      ...wasteColumns,
      pattern,
      ...containers,
      ['移出方移出量', 'transferWeight', tonnes],
      ['接收方实际接收量', 'storageWeight', tonnes],
      ['备注', 'remark'],
      '反馈意见',
      ['移出单位意见', 'fromCompanyOpinion'],
      ['经手人', 'fromContactBy'],
      ['承运单位意见', 'ysCompanyOpinion'],
      ['运输司机', 'driver'],
      ['接受单位意见', 'acceptCompanyOpinion'],
      ['经手人', 'acceptContactBy'],
    ],
  },
}

const moved: Column[] = [figureCode, ['产废单位', 'cfCompanyName'], ['移库日期', 'transferTime']]
const fromAndTo: Column[] = [
  ['废物移出位置', 'fromWarehouseName'],
  ['移出库位', 'fromAreaName'],
  ['废物移入位置', 'warehouseName'],
  ['移入库位', 'areaName'],
]

export const moveNotes: Ledger = {
  name: '危险废物移库单',
  entity: 'wasteTransferTable',
  load: wasteTransferTable,
  head: ['移库单编码', 'code'],
  lines: [...moved, wasteName, ...fromAndTo, ['移库原因', 'transferReason']],
  figures: [
    ['应移重量', 'movedWeight', tonnes],
    ['实移重量', 'transferWeight', tonnes],
  ],
  detail: {
    status: '已转移',
    tipsColor: 'green',
    rows: [
      ...moved,
      ...wasteColumns,
      pattern,
      ...containers,
      ...fromAndTo,
      ['应移重量', 'movedWeight', tonnes],
      ['实存重量', 'storageWeight', tonnes],
      ['移库原因', 'transferReason'],
      ['仓储经手人', 'operatorName'],
      ['仓储负责人', 'leader'],
    ],
  },
}

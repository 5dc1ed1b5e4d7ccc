import { restricted } from '../core/access'
import type { Api, Call } from '../core/api'
import { filter, page, refuse, type Row } from '../core/engine'
import { exportedIds, serveLedger } from '../core/ledger'
import { spreadsheet } from '../core/spreadsheet'
import * as ledgers from '../records/ledgers'
import { receiverOf, sites } from '../records/partners'

const own =
  <T extends Row>(rowsOf: (companyId: string) => T[]) =>
  ({ user }: Call) =>
    rowsOf(user.company.companyId)

const waste = { wasteAliasName: '废物名称', typeName: '废物类别', wasteCode: '废物代码' }
const stage = {
  cfCompanyName: '产废单位',
  ...waste,
  weight: '重量（吨）',
  packType: '容器/包装类型',
  packQuantity: '容器/包装数量',
  operator: '经办人',
}
const outside = { figureCode: '废物编号', cfCompanyName: '产废单位', ...waste }

function stageLedgers(api: Api): void {
  serveLedger(api, 'wasteProduce', {
    rows: own(ledgers.produceRows),
    time: 'generateTime',
    columns: { code: '产生批次编码', generateTime: '产生时间', ...stage },
  })
  serveLedger(api, 'wasteInputWarehouse', {
    rows: own(ledgers.storeRows),
    time: 'receiveTime',
    columns: { receiptCode: '入库批次编码', receiveTime: '入库时间', ...stage },
  })
  serveLedger(api, 'wasteOutputWarehouse', {
    rows: own(ledgers.outRows),
    time: 'deliveryTime',
    columns: {
      deliveryCode: '出库批次编码',
      deliveryTime: '出库时间',
      ...stage,
      hsCompanyName: '危废去向',
    },
  })
  serveLedger(api, 'wasteSelfDisposal', {
    rows: own(ledgers.selfRows),
    time: 'disposalTime',
    columns: { disposalCode: '自行利用/处置批次编码', disposalTime: '自行利用/处置日期', ...stage },
  })
  serveLedger(api, 'wasteOutDisposal', {
    rows: own(ledgers.outsourcedRows),
    time: 'disposalTime',
    columns: {
      disposalCode: '委外利用/处置批次编码',
      disposalTime: '出厂时间',
      ...stage,
      hsCompanyName: '收集单位',
    },
  })
}

function plantRegisters(api: Api): void {
  serveLedger(api, 'wasteForeignInputWarehouse', {
    rows: own(ledgers.inSheetRows),
    time: 'receiveTime',
    columns: {
      receiptCode: '入库批次编码',
      receiveTime: '入库日期',
      ...outside,
      transferWeight: '转移废物重量（吨）',
      receiptWeight: '实际接收重量（吨）',
    },
  })
  serveLedger(api, 'wasteForeignOutputWarehouse', {
    rows: own(ledgers.outSheetRows),
    time: 'deliveryTime',
    columns: {
      deliveryCode: '出库批次编码',
      deliveryTime: '出库日期',
      ...outside,
      weight: '出库重量（吨）',
      hsCompanyName: '废物送达位置',
    },
  })
  serveLedger(api, 'wasteForeignInAndOut', {
    rows: own(ledgers.inOutRows),
    time: 'dateTime',
    columns: {
      dateTime: '登记时间',
      ...outside,
      storageWeight: '入库重量（吨）',
      outWeight: '出库重量（吨）',
      inventoryWeight: '库存重量（吨）',
    },
  })
  serveLedger(api, 'wasteReturnOrder', {
    rows: own(ledgers.returnRows),
    time: 'returnTime',
    columns: {
      code: '退货单编码',
      fromCompanyName: '移出单位',
      ...waste,
      transferWeight: '移出方移出量（吨）',
      returnReason: '退回原因',
    },
  })
  serveLedger(api, 'wasteTransferTable', {
    rows: own(ledgers.moveRows),
    time: 'transferTime',
    columns: {
      code: '移库单编码',
      transferTime: '移库日期',
      ...outside,
      fromWarehouseName: '废物移出位置',
      warehouseName: '废物移入位置',
      transferWeight: '实移重量（吨）',
    },
  })
}

function declarations(api: Api): void {
  const declared = ({ user }: Call, begin: unknown, end: unknown) =>
    [begin, end].every((date) =>
      /^\d{4}(-(0[1-9]|1[0-2])(-(0[1-9]|[12]\d|3[01]))?)?$/.test(String(date)),
    )
      ? ledgers.declarationRows(user.company.companyId, String(begin), String(end))
      : refuse('请选择申报时间')

  api.get('/biz/yearMonthDayLedger/list', (call) => {
    const rows = declared(call, call.query['beginTime'], call.query['endTime'])
    return page(filter(rows, call.query, { wasteSource: 'is' }), call.query)
  })
  api.get('/biz/yearMonthDayLedger/export1', (call) => {
    const rows = exportedIds(call).flatMap((id) => {
      const [begin, end] = id.split('_')
      return declared(call, begin, end).filter((row) => row.id === id)
    })
    return spreadsheet(rows, {
      ...waste,
      produceWeight: '产生量（吨）',
      selfDisposalWeight: '自行利用/处置量（吨）',
      outDisposalWeight: '委外利用/处置量（吨）',
      companyName: '委外单位',
      storageLastWeight: '上期剩余贮存量（吨）',
      storageThisWeight: '本期剩余贮存量（吨）',
    })
  })
}

/** Stage ledgers and declaration reports of producers and plants, and the plants' registers. */
export default function ledgerArea(api: Api): void {
  const forSites = restricted(api, ({ user }) =>
    sites.some((site) => site.companyId === user.company.companyId),
  )
  stageLedgers(forSites)
  declarations(forSites)
  plantRegisters(restricted(api, ({ user }) => !!receiverOf(user.company.companyId)))
}

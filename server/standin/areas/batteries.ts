import Big from 'big.js'
import { restricted } from '../core/access'
import type { Api, Call } from '../core/api'
import {
  filter,
  numericId,
  onReset,
  page,
  refuse,
  type Row,
  table,
  today,
  type Values,
  when,
} from '../core/engine'
import { exportedRows } from '../core/ledger'
import { spreadsheet } from '../core/spreadsheet'
import { companies } from '../records/accounts'
import { dictionary } from '../records/dictionaries'
import { type Actor, contactOf } from '../records/partners'
import { backdate, nextCode, now } from '../records/producers'

interface Line extends Row, ReturnType<typeof priced> {
  companyId: string
  code: string
  type: string
  productName: string
  carNum: string
  operator: string
}

interface InboundLine extends Line {
  typeLabel: string
  totalNumber: string
  status: 'DCK' | 'YCK'
  driver: string
  driverPhone: string
  collectTime: string
  storageTime: string
}

interface OutboundLine extends Line {
  inCode: string
  destination: string
  outTime: string
}

const inbound = table<InboundLine>(() => [], numericId)
const outbound = table<OutboundLine>(() => [], numericId)

const required = (value: unknown) => String(value ?? '').trim() || refuse('请输入必填项')

const linesOf = ({ childList }: Values) =>
  Array.isArray(childList) && childList.length ? (childList as Values[]) : refuse('明细不能为空')

function priced(line: Values) {
  const positive = (value: unknown) =>
    /^\d+(\.\d+)?$/.test(String(value)) && Number(value) > 0
      ? new Big(String(value))
      : refuse('重量和价格必须大于0')
  const [weight, unitPrice] = [positive(line['weight']), positive(line['unitPrice'])]
  return {
    weight: weight.toFixed(3),
    unitPrice: unitPrice.toFixed(2),
    price: weight.times(unitPrice).toFixed(2),
  }
}

function takeIn(user: Actor, body: Values): void {
  const type =
    dictionary('battery_type').find((one) => one.dictValue === String(body['type'])) ??
    refuse('请选择类型')
  const lines = linesOf(body).map((line) => ({
    productName: required(line['productName']),
    ...priced(line),
  }))
  const consignment = {
    companyId: user.company.companyId,
    type: type.dictValue,
    typeLabel: type.dictLabel,
    carNum: required(body['carNum']),
    driver: required(body['driver']),
    driverPhone: required(body['driverPhone']),
    code: nextCode('DCRK'),
    operator: user.nickName,
    collectTime: now().slice(0, 10),
    storageTime: now(),
  }
  for (const line of lines.reverse()) {
    inbound.add({ ...consignment, ...line, totalNumber: line.weight, status: 'DCK' })
  }
}

function shipOut(user: Actor, body: Values): void {
  const { companyId } = user.company
  const [destination, outTime] = [required(body['destination']), required(body['outTime'])]
  const lines = linesOf(body).map((line) => {
    const source = inbound.get(line['inChildId'])
    if (source.companyId !== companyId) refuse('数据不存在')
    const figures = priced(line)
    const left = new Big(source.totalNumber).minus(figures.weight)
    if (left.lt(0)) refuse(`${source.productName}的出库重量不能大于库存重量`)
    return { source, figures, left }
  })
  if (new Set(lines.map((line) => line.source)).size < lines.length) refuse('明细重复')

  const consignment = {
    companyId,
    code: nextCode('DCCK'),
    operator: user.nickName,
    destination,
    outTime,
  }
  for (const { source, figures, left } of lines.reverse()) {
    Object.assign(source, { totalNumber: left.toFixed(3), status: left.gt(0) ? 'DCK' : 'YCK' })
    const { code: inCode, typeLabel: type, productName, carNum } = source
    outbound.add({ ...consignment, ...figures, inCode, type, productName, carNum })
  }
}

/** Fifteen trucks of two lines each; the oldest have been shipped on, wholly or in part. */
onReset(() => {
  const user = contactOf(companies.recycler.companyId)
  const models = ['6-DZF-20', '6-QW-60', 'GFM-500', '6-EVF-45']
  const trucks = [
    { carNum: '京A6D218', driver: '邢立军', driverPhone: '13900004101' },
    { carNum: '冀R3K907', driver: '潘海涛', driverPhone: '13900004102' },
  ]
  for (let at = 15; at > 0; at--) {
    const childList = [at, at + 1].map((nth) => ({
      productName: models[nth % 4],
      weight: (0.35 + (nth % 5) * 0.85).toFixed(3),
      unitPrice: 7800 + (nth % 4) * 150,
    }))
    backdate(when(-2 * at), () =>
      takeIn(user, { ...trucks[at % 2], type: 1 + (at % 3), childList }),
    )
    if (at < 9) continue
    const shipment = {
      destination: '冀东再生资源利用有限公司',
      outTime: today(1 - 2 * at),
      childList: inbound.rows.slice(0, 2).map((row, nth) => ({
        inChildId: row.id,
        weight: nth ? 0.2 : row.weight,
        unitPrice: 8600,
      })),
    }
    backdate(when(1 - 2 * at), () => shipOut(user, shipment))
  }
})

const own = <T extends Line>(rows: T[], { user }: Call) =>
  rows.filter((row) => row.companyId === user.company.companyId)

function listed<T extends Line & { typeLabel?: string }>(
  rows: T[],
  day: keyof T & string,
  call: Call,
) {
  const found = own(rows, call).filter((row) =>
    [row.code, row.typeLabel ?? row.type, row.productName, row.carNum].some((text) =>
      text.includes(String(call.query['query'] ?? '')),
    ),
  )
  return page(filter(found, call.query, { status: 'is', storageTime: [day, 'has'] }), call.query)
}

const lineColumns = {
  productName: '型号',
  weight: '重量（吨）',
  unitPrice: '价格（元/吨）',
  price: '总金额（元）',
  operator: '操作员',
}

/** The battery recycler's warehouse: inbound lines and their shipments. */
export default function batteryArea(open: Api): void {
  const api = restricted(open, ({ user }) => user.company.companyType === 'HS')

  api.post('/biz/batteryInbound/add', ({ user, body }) => takeIn(user, body))
  api.get('/biz/batteryInbound/getList', (call) => listed(inbound.rows, 'storageTime', call))
  api.get('/biz/batteryInbound/export1', (call) =>
    spreadsheet(exportedRows(own(inbound.rows, call), call), {
      code: '入库批次号',
      typeLabel: '类型',
      ...lineColumns,
      carNum: '车牌号',
      driver: '运输员',
      storageTime: '入库时间',
    }),
  )

  api.post('/biz/batteryOutbound/add', ({ user, body }) => shipOut(user, body))
  api.get('/biz/batteryOutbound/getList', (call) => listed(outbound.rows, 'outTime', call))
  api.get('/biz/batteryOutbound/export1', (call) =>
    spreadsheet(exportedRows(own(outbound.rows, call), call), {
      code: '出库批次号',
      inCode: '入库批次号',
      type: '类型',
      ...lineColumns,
      destination: '出库去向',
      outTime: '出库时间',
    }),
  )
}

import { isOneOf } from '../../../src/utils/serverData'
import { restricted } from '../core/access'
import type { Api, Call } from '../core/api'
import type { Desk } from '../core/desk'
import { filter, move, type Moves, page, refuse, round, type Values } from '../core/engine'
import { dictionary } from '../records/dictionaries'
import { labelDataOf, ownWastes } from '../records/producers'
import {
  confirmReceipts,
  plantStaff,
  type Receipt,
  receipts,
  receiptsOf,
  registerReceipts,
  sendBackReceipts,
} from '../records/receipts'

const moves = {
  scan: { from: ['DJS'], to: 'YSM' },
  putBack: { from: ['YSM'], to: 'DJS' },
} satisfies Moves

const arrival = (row: Receipt) => ({
  id: row.id,
  companyName: row.companyName,
  wasteId: row.waste.wasteId,
  wasteName: row.waste.name,
  wasteType: row.waste.typeName,
  wasteCode: row.waste.wasteCode,
  transportNumber: row.tracking?.transportNumber ?? null,
  carNumber: row.carNumber,
})

const toStoreRow = (row: Receipt) => ({
  ...arrival(row),
  figureCode: row.source!.figureCode,
  weight: row.quantity,
})

function batchRow(row: Receipt) {
  const stored = row.stored!
  return {
    ...arrival(row),
    code: row.code,
    status: row.status,
    wasteSource: 'WLWF',
    receiptCode: stored.receiptCode,
    figureCode: stored.figureCode,
    cfFigureCode: row.source?.figureCode ?? null,
    generateTime: stored.generateTime,
    quantity: row.quantity,
    weight: stored.weight,
    deviationWeight: round(row.quantity - stored.weight, 6),
    diffRemark: row.diffRemark || null,
    ysCompanyName: row.ysCompanyName,
    driver: row.driver,
    packType: stored.packType,
    packQuantity: stored.packQuantity,
    warehouseName: stored.warehouseName,
    areaName: stored.areaName,
    whetherCheckout: row.whetherCheckout ?? 'N',
    receiptTime: stored.createTime,
  }
}

const mentions = (texts: string[], word: unknown) =>
  texts.some((text) => text.includes(String(word ?? '')))

/** Outside waste at a plant: scanned, weighed in, and confirmed into the store or sent back. */
export default function plantReceivingArea(anyone: Api, desk: Desk): void {
  const api = restricted(anyone, ({ role }) => isOneOf(role, plantStaff))
  const root = '/biz/waste/generationOrder'
  const own = ({ user }: Call) => receiptsOf(user.company.companyId)
  const byId = (call: Call, id: unknown) =>
    own(call).find((row) => row.id === String(id)) ?? refuse('数据不存在')
  const posted = ({ body }: Call) => (Array.isArray(body) ? (body as Values[]) : [])
  const lines = (call: Call) =>
    posted(call).map((line) => ({ ...line, row: byId(call, line['id']) }))

  function waiting(call: Call, status: Receipt['status'], search: Values) {
    const rows = own(call)
      .filter((row) => row.status === status)
      .map(toStoreRow)
      .filter((row) => mentions([row.companyName, row.wasteName, row.wasteCode], search['value']))
    return page(rows, search).body
  }
  api.post(`${root}/hsManual`, (call) => waiting(call, 'DJS', call.body))
  api.get(`${root}/getHsManual`, (call) => waiting(call, 'YSM', call.query))

  api.post(`${root}/hsSweep`, (call) => {
    const figureCode = posted(call)[0]?.['figureCode']
    const row =
      own(call).find((one) => one.source && one.source.figureCode === figureCode) ??
      refuse('该二维码对应的危废未送达本单位！')
    if (row.status !== 'DJS') return { OK: [], fail: [{ figureCode }] }
    move(row, 'status', moves.scan)
    const receiveCompanyName = call.user.company.companyName
    return { OK: [{ ...toStoreRow(row), receiveCompanyName }], fail: [] }
  })
  api.post(`${root}/hsSweepDeletePitch`, (call) =>
    move(byId(call, call.body['id']), 'status', moves.putBack),
  )

  // For several batches the response holds the first one's label; the others can be reprinted.
  api.post(`${root}/enterRegister`, (call) => {
    const given = lines(call)
    registerReceipts(call.user, given)
    return labelDataOf(given[0]!.row.stored!)
  })
  api.post(`${root}/hsVerify`, (call) => {
    const given = lines(call)
    if (new Set(given.map(({ row }) => row.waste)).size > 1) refuse('只可选择同一废物名称的记录')
    confirmReceipts(call.user, given)
    return labelDataOf(given[0]!.row.stored!)
  })
  api.put(`${root}/wlwfSendBack`, (call) =>
    sendBackReceipts(
      call.user,
      lines(call).map(({ row }) => row),
    ),
  )

  api.get(`${root}/hsGetVerifyList`, (call) => {
    const changedAt = (row: Receipt) => row.decidedTime ?? row.stored!.createTime
    const rows = own(call)
      .filter((row) => row.stored)
      .sort((a, b) => changedAt(b).localeCompare(changedAt(a)))
      .map(batchRow)
      .filter((row) => mentions([row.wasteName, row.wasteCode, row.code], call.query['code']))
    return page(filter(rows, call.query, { status: 'is', wasteId: 'is' }), call.query)
  })
  api.get(`${root}/hsGetVerifyById`, (call) => {
    const row = byId(call, call.query['id'])
    return row.stored ? batchRow(row) : refuse('该批次还没有入库')
  })

  anyone.get(`${root}/getVessel`, ({ query }) => {
    const waste = ownWastes.find((one) => one.wasteId === query['wasteId']) ?? refuse('数据不存在')
    return dictionary('container_name')
      .filter(({ dictLabel }) => waste.pattern !== '液态' || dictLabel.endsWith('桶'))
      .map(({ dictLabel }) => ({ containerNameLabel: dictLabel }))
  })

  desk.codes('到厂标签', () =>
    receipts.rows
      .filter((row) => row.status === 'DJS')
      .map(({ tracking, waste, quantity, source }) => ({
        name: `${tracking!.order.to.companyName.slice(0, 4)} ${waste.name} ${quantity}吨`,
        code: source!.figureCode,
      })),
  )
}

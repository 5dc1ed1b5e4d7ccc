import type { DeliveryOrder } from '../../../src/api/waste/deliveryOrderApi'
import type { Api, Call } from '../core/api'
import type { Desk } from '../core/desk'
import { move, type Moves, page, refuse, Reply } from '../core/engine'
import { hasAccounts, requireRole } from '../records/partners'
import { type Package, packages, packagesOf } from '../records/producers'
import { plantStaff } from '../records/receipts'
import { bookOut, isDueOut, mayApply, trackingOf } from '../records/transfers'

const moves = {
  scan: { from: ['ZK', 'YSM'], to: 'YSM' },
  putBack: { from: ['YSM'], to: 'ZK' },
} satisfies Moves

function deliveryRow(row: Package) {
  const haul = trackingOf(row)
  const { id, figureCode, wasteName, wasteType, wasteCode, weight, out } = row
  return {
    id,
    figureCode,
    wasteName,
    wasteType,
    wasteCode,
    weight,
    receiveCompanyName: haul?.order.to.companyName ?? '',
    trackingNumber: haul?.transportNumber ?? '',
    carNumber: haul?.crew?.carNumber ?? '',
    ...(out && {
      checkWeight: out.weight,
      remark: out.remark,
      deliveryTime: out.time,
      deliveryType: out.manual ? 2 : 1,
      ...out.manual,
    }),
  }
}

/** Packages leaving a producer's or a plant's storage. */
export default function warehouseOutArea(api: Api, desk: Desk): void {
  const root = '/biz/waste/deliveryOrder'
  const own = ({ user }: Call) => packagesOf(user.company.companyId)
  const byId = (call: Call, id: unknown) =>
    own(call).find((row) => row.id === String(id)) ?? refuse('数据不存在')
  const listed = (call: Call, isListed: (row: Package) => unknown) =>
    own(call)
      .filter(isListed)
      .map(deliveryRow)
      .filter((row) =>
        [row.wasteName, row.carNumber, row.trackingNumber].some((text) =>
          text.includes(String(call.query['value'] ?? '')),
        ),
      )

  api.get(`${root}/loadSweep`, (call) => {
    const data = listed(call, (row) => row.place === 'YSM')
    return new Reply({ data, total: data.length })
  })
  api.get(`${root}/manual`, (call) =>
    page(
      listed(call, (row) => row.place === 'ZK' && isDueOut(row)),
      call.query,
    ),
  )
  api.get(`${root}/getDeliveryInfo`, (call) =>
    page(
      listed(call, (row) => row.out).sort((a, b) => b.deliveryTime!.localeCompare(a.deliveryTime!)),
      call.query,
    ),
  )
  api.post(`${root}/sweep`, (call) => {
    const [given] = call.body as unknown as { figureCode: string }[]
    const row =
      own(call).find((one) => one.figureCode === given?.figureCode) ??
      refuse('没有找到该二维码对应的危废！')
    if (row.out) return { okList: [], failList: [given] }
    if (row.applyStatus !== 'YSQ') refuse('该危废还没有转运申请，请先发起转运申请！')
    if (!isDueOut(row)) refuse('该危废还没有派车，请派车后再出库！')
    move(row, 'place', moves.scan)
    return { okList: [deliveryRow(row)], failList: [] }
  })
  api.post(`${root}/sweepDeletePitch`, (call) =>
    move(byId(call, call.body['id']), 'place', moves.putBack),
  )
  const linesOf = (call: Call, rows: unknown) =>
    (Array.isArray(rows) ? (rows as DeliveryOrder[]) : []).map(({ id, checkWeight, remark }) => ({
      row: byId(call, id),
      checkWeight,
      remark,
    }))
  api.post(`${root}/verify`, (call) => bookOut(call.user, linesOf(call, call.body)))

  api.get(`${root}/getManualDeliveryList`, (call) => {
    requireRole(call.user, ...plantStaff)
    return page(listed(call, mayApply), call.query)
  })
  api.post(`${root}/manualVerify`, (call) => {
    requireRole(call.user, ...plantStaff)
    const text = (field: string) => String(call.body[field] || refuse('请填写去向单位和联系人信息'))
    bookOut(call.user, linesOf(call, call.body['transitListVoList']), {
      manualCompanyName: text('manualCompanyName'),
      manualName: text('manualName'),
      manualTel: text('manualTel'),
    })
  })

  desk.codes('产废标签', () =>
    packages.rows
      .filter((row) => row.place === 'ZK' && isDueOut(row) && hasAccounts(row.companyId))
      .sort((a, b) => a.companyId.localeCompare(b.companyId))
      .map((row) => ({
        name: `${row.cfCompanyName.slice(0, 4)} ${row.wasteName} ${row.weight}吨`,
        code: row.figureCode,
      })),
  )
}

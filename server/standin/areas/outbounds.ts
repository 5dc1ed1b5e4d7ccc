import type { OutBatch, ScannedCode } from '../../../src/api/warehouse/outApplyApi'
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import {
  filter,
  page,
  refuse,
  round,
  type Row,
  table,
  today,
  type Values,
  when,
} from '../core/engine'
import { bridgeWeights } from '../core/legacyServers'
import { isKeeper } from '../records/accounts'
import { type Label, labels } from '../records/labels'
import { type OutApplication, outApplications } from '../records/outApplications'
import { facilities } from '../records/selfReceipts'
import { type Booking, bookings, changes, shelfOf, stockOf } from '../records/stock'
import { openOutboundPapers } from '../records/stockFlow'

/** A package that has been scanned for an outbound, by its figure code. */
interface Scan extends Row {
  planId: string
  categoryId: string
  userName: string
  time: string
  hasLeft: boolean
}

const scans = table<Scan>(() => [])

function batchOf(label: Label): OutBatch {
  const scan = scans.find(label.figureCode)
  const isLiquid = label.patternName === '液态'
  return {
    figureCode: label.figureCode,
    wasteName: label.wasteName,
    wasteCode: label.wasteCode,
    wasteAliasName: label.wasteAlias,
    wastePatternText: label.patternName,
    wasteType: label.wasteTypeName,
    cfCompanyName: label.companyName,
    packCapacityText: isLiquid ? '200升' : '吨袋',
    packTexture: isLiquid ? '金属' : '编织袋',
    storageName:
      facilities.find((one) => one.ylRegisterType === label.ylRegisterType)?.storageName ??
      '综合库',
    packQuantity: 1,
    weight: Number(label.weight),
    isScan: scan ? 'Y' : 'N',
    ...(scan && {
      scanUserName: scan.userName,
      scanTime: scan.time,
      outApplyMainIds: scan.planId,
    }),
  }
}

const batches = (codes: readonly string[]) =>
  labels.rows.filter((row) => codes.includes(row.figureCode)).map(batchOf)

/** Books a scanned package with the weight that the keeper entered, at the plan's prices. */
function bookingOf(row: Values, plan: OutApplication): Booking {
  const { wasteCode } = labels.rows.find((label) => label.figureCode === row['figureCode'])!
  const weight = round(Number(row['weight']) / 1000, 5)
  const prices = plan.applyForm.find((one) => one.wasteCode === wasteCode)
  return {
    ...shelfOf(wasteCode),
    kind: 'out',
    weight,
    money: round(weight * (prices?.processingCost ?? 0), 2),
    revenue: round(weight * (prices?.disposalUnitPrice ?? 0), 2),
    day: today(),
  }
}

const isPassed = (plan: OutApplication) => plan.status === 'YWC'

export default function outboundArea(server: Api): void {
  const api = restricted(server, isKeeper)
  const root = '/biz/outApplyMain'
  const open = (id: unknown) => {
    const plan = outApplications.get(id)
    if (!isPassed(plan)) refuse('该出库申请尚未审批通过')
    return plan.hasLeft ? refuse('该出库计划已出库') : plan
  }
  const scannedFor = (categoryId: string) =>
    scans.rows.filter((one) => one.categoryId === categoryId).map((one) => one.id)

  api.get(`${root}/outList`, ({ query }) =>
    page(
      filter(
        outApplications.rows.filter((plan) => isPassed(plan) && !plan.hasLeft),
        query,
        { query: ['receiverName', 'has'] },
      ),
      query,
    ),
  )
  api.get(`${root}/appGetInfo/:id`, ({ params }) => ({
    ...open(params['id']),
    outDetails: undefined,
  }))
  api.get(`${root}/getInfo/:id`, ({ params }) => outApplications.get(params['id']))
  api.get(`${root}/getOutInfo`, ({ query }) =>
    open(query['id']).outDetails.map((row) => ({
      ...row,
      isScan: scannedFor(row.id).length ? 'Y' : 'N',
    })),
  )
  api.get(`${root}/getOutBatchList`, ({ query }) => {
    const row = open(query['id']).outDetails.find((one) => one.id === query['outApplyDetailId'])
    if (!row) return refuse('类目不存在')
    const bound = scannedFor(row.id)
    const own = batches(row.codes).map((one) => ({
      ...one,
      isScan: bound.includes(one.figureCode) ? 'Y' : 'N',
    }))
    const added = batches(bound.filter((code) => !row.codes.includes(code)))
    const left = own.filter((one) => one.isScan === 'N').length
    return {
      totalBatch: own.length,
      scanBatch: own.length - left + added.length,
      notScanBatch: left,
      wmsSubpackageDetailVoList: own,
      scanList: added,
    }
  })

  const bind = (code: ScannedCode, userName: string) => {
    const plan = open(code.outApplyMainId)
    if (!plan.outDetails.some((one) => one.id === code.outApplyDetailId)) refuse('类目不存在')
    const earlier = scans.find(code.figureCode)
    if (earlier?.hasLeft) refuse('该批次已出库')
    if (earlier) scans.remove(earlier.id)
    scans.add({
      id: code.figureCode,
      planId: plan.id,
      categoryId: code.outApplyDetailId,
      userName,
      time: when(),
      hasLeft: false,
    })
  }
  // The first scan binds the package. For a later one the app asks the keeper first.
  api.get(`${root}/getOutBatchInfo`, ({ query, user }) => {
    const code = query as unknown as ScannedCode
    const label = labels.rows.find((row) => row.figureCode === code.figureCode)
    if (!label) return
    if (scans.find(code.figureCode)?.hasLeft) refuse('该批次已出库')
    const batch = batchOf(label)
    if (batch.isScan === 'N' && batch.wasteCode === code.wasteCode) bind(code, user.nickName)
    return { ...batch, outApplyMainIds: code.outApplyMainId }
  })
  api.get(`${root}/changeOutBatchInfo`, ({ query, user }) =>
    bind(query as unknown as ScannedCode, user.nickName),
  )
  api.get(`${root}/deleteOutBatchInfo`, ({ query }) => {
    const scan = scans.get(query['figureCode'])
    if (scan.planId !== query['outApplyMainId'] || scan.hasLeft) refuse('当前状态不允许该操作！')
    scans.remove(scan.id)
  })
  api.get('/bizpc/app/carDriver/getWeight', () => ({
    weight: round(([...bridgeWeights.values()].at(-1) ?? 0) * 1000, 2),
  }))

  api.post('/biz/outOrder/outboundOperation', ({ body, user }) => {
    const plan = open(body['outMainId'])
    if (!(Number(body['grossWeight']) > Number(body['tareWeight']))) refuse('毛重必须大于皮重')
    if (!body['transportCompanyId'] || !body['palteNum']) refuse('请先填写运输信息')
    const rows = (body['batteryList'] as { id: string; subPackageDetails: Values[] }[]).flatMap(
      (one) => one.subPackageDetails.filter((row) => row['isScan'] === 'Y'),
    )
    if (!rows.length) refuse('请先扫码核对批次')
    if (rows.some((row) => scans.find(row['figureCode'])?.planId !== plan.id)) {
      refuse('存在未绑定的批次，请重新扫码')
    }
    if (new Set(rows.map((row) => row['figureCode'])).size < rows.length) refuse('存在重复的批次')
    const shipped = rows.map((row) => bookingOf(row, plan))
    const afterwards = [...bookings(), ...shipped]
    for (const { specs } of shipped) {
      if (stockOf(afterwards.filter((one) => one.specs === specs)) < 0) refuse(`${specs}库存不足`)
    }
    const loads = shipped.map((one) => changes.add(one))
    for (const row of rows) scans.get(row['figureCode']).hasLeft = true
    plan.hasLeft = true
    openOutboundPapers(user, {
      receiverName: plan.receiverName,
      wasteName: [...new Set(rows.map((row) => row['wasteName']))].join('、'),
      loads,
      palteNum: String(body['palteNum']),
      driverName: String(body['driverName'] ?? ''),
      phoneId: String(body['driverPhone'] ?? ''),
      grossWeight: Number(body['grossWeight']),
      tareWeight: Number(body['tareWeight']),
    })
  })
}

import type { OutBatch, OutCategory, OutPlan, ScannedCode } from '../../../src/api/outApplyApi'
import { companies } from '../records/accounts'
import type { Api } from '../core/api'
import { bridgeWeights } from '../core/legacyServers'
import {
  filter,
  page,
  refuse,
  round,
  table,
  today,
  when,
  type Row,
  type Values,
} from '../core/engine'
import { changes } from '../records/stock'
import { labels, wasteCodes, type Label } from '../records/labels'
import { receiverOf } from '../records/partners'
import { facilities } from '../records/selfReceipts'

interface Plan extends OutPlan, Row {
  id: string
  outDetails: (OutCategory & { codes: string[] })[]
  hasLeft: boolean
}

/** A package that has been scanned for an outbound, by its figure code. */
interface Scan extends Row {
  planId: string
  categoryId: string
  userName: string
  time: string
  hasLeft: boolean
}

const tonnes = (rows: readonly Label[]) =>
  round(rows.reduce((sum, row) => sum + Number(row.weight), 0) / 1000, 3)

export const plans = table<Plan>(() => {
  const free = new Set(labels.rows)
  const take = (wasteCode: string, count: number) => {
    const found = [...free].filter((row) => row.wasteCode === wasteCode).slice(0, count)
    found.forEach((row) => free.delete(row))
    return found
  }
  const loads = [
    ['900-052-31', '900-214-08'],
    ['900-214-08'],
    ['900-047-49', '900-041-49'],
    ['900-052-31'],
  ]
  return loads.map((codes, at): Plan => {
    const id = `8800${at + 1}`
    const receiver = receiverOf(at % 2 ? '402' : '401')!
    const { companyName: receiverName, district, street: address, contact, contactPhone } = receiver
    const outDate = today(1 + at)
    const outDetails = codes.map((wasteCode, nth) => {
      const packages = take(wasteCode, 2)
      return {
        id: `${id}${nth}`,
        outMainId: id,
        wasteName: wasteCodes.find((row) => row.code === wasteCode)?.name ?? '',
        wasteCode,
        weight: tonnes(packages),
        earliestTransferDate: packages.at(-1)?.genDate ?? '',
        latestTransferDate: packages[0]?.genDate ?? '',
        outDate,
        cfCompanyName: companies.platform.companyName,
        remark: '',
        unit: '吨',
        codes: packages.map((row) => row.figureCode),
      }
    })
    return {
      id,
      outCode: `CK${today(-at).replaceAll('-', '')}00${at + 1}`,
      receiverName,
      weight: round(
        outDetails.reduce((sum, row) => sum + row.weight, 0),
        3,
      ),
      outDate,
      applicationDate: today(-at),
      applicantName: '周静',
      receptionCompany: { province: '北京市', city: '', district, address, contact, contactPhone },
      outDetails,
      hasLeft: false,
    }
  })
})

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

const kindOf = (wasteCode: unknown) =>
  wasteCodes.find((row) => row.code === wasteCode)?.kind as 'DC' | 'FY' | 'ZHWF'

export default function outboundArea(api: Api): void {
  const root = '/biz/outApplyMain'
  const open = (id: unknown) => {
    const plan = plans.get(id)
    return plan.hasLeft ? refuse('该出库计划已出库') : plan
  }
  const scannedFor = (categoryId: string) =>
    scans.rows.filter((one) => one.categoryId === categoryId).map((one) => one.id)

  api.get(`${root}/outList`, ({ query }) =>
    page(
      filter(
        plans.rows.filter((plan) => !plan.hasLeft),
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
  api.get(`${root}/getInfo/:id`, ({ params }) => plans.get(params['id']))
  api.get(`${root}/getOutInfo`, ({ query }) =>
    open(query['id']).outDetails.map((row) => ({
      ...row,
      isScan: scannedFor(row.id).length ? 'Y' : 'N',
    })),
  )
  api.get(`${root}/getOutBatchList`, ({ query }) => {
    const row = open(query['id']).outDetails.find((one) => one.id === query['outApplyDetailId'])
    if (!row) return refuse('类目不存在')
    const own = batches(row.codes)
    const added = batches(scannedFor(row.id).filter((code) => !row.codes.includes(code)))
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
    if (scans.find(code.figureCode)) scans.remove(code.figureCode)
    scans.add({
      id: code.figureCode,
      planId: open(code.outApplyMainId).id,
      categoryId: code.outApplyDetailId,
      userName,
      time: when(),
      hasLeft: false,
    })
  }
  // A first scan binds the package; of a later one the phone asks.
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

  api.post('/biz/outOrder/outboundOperation', ({ body }) => {
    const plan = open(body['outMainId'])
    if (!(Number(body['grossWeight']) > Number(body['tareWeight']))) refuse('毛重必须大于皮重')
    if (!body['transportCompanyId'] || !body['palteNum']) refuse('请先填写运输信息')
    const rows = (body['batteryList'] as { id: string; subPackageDetails: Values[] }[]).flatMap(
      (one) => one.subPackageDetails.filter((row) => row['isScan'] === 'Y'),
    )
    if (rows.some((row) => scans.find(row['figureCode'])?.planId !== plan.id)) {
      refuse('存在未绑定的批次，请重新扫码')
    }
    for (const row of rows) {
      const kind = kindOf(row['wasteCode'])
      scans.get(row['figureCode']).hasLeft = true
      changes.add({
        kind: 'out',
        storageId: facilities.find((one) => one.ylRegisterType === kind)?.id ?? '',
        ylRegisterType: kind,
        specs: { DC: '动力电池', FY: '废机油', ZHWF: String(row['wasteAliasName']) }[kind],
        weight: round(Number(row['weight']) / 1000, 5),
        money: 0,
        day: today(),
      })
    }
    plan.hasLeft = true
  })
}

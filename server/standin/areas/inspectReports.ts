/*
 * Keeps two kinds of report for each company, lab tests of waste batches and discharge
 * measurements, behind one set of endpoints. The serve function registers the routes for a table
 * and takes a read function that reduces a request body to the permitted fields; for lab reports
 * it also checks them and looks up the producer. Both tables are seeded with files and statuses
 * that vary by row index. A row belongs to the company in its companyId, and users reach only
 * their own company's rows. New reports start as DQR, and YQR closes them to editing.
 */
import type {
  InspectEnvironment,
  InspectReport,
  ProducedBatch,
  TestItem,
} from '../../../src/api/report/inspectReportApi'
import type { Api } from '../core/api'
import {
  page,
  pick,
  refuse,
  type Row,
  type Table,
  table,
  today,
  type Values,
  when,
} from '../core/engine'
import { keepFile, qrPicture } from '../core/files'
import { pdf } from '../core/spreadsheet'
import { type Account, companies, type Company } from '../records/accounts'
import { dictionary } from '../records/dictionaries'
import { orders } from '../records/orders'
import { receiverOf } from '../records/partners'
import { batches } from '../records/producers'
import { receiptsOf } from '../records/receipts'

/**
 * For a stored report, companyId is the company that owns it, not the producer of the tested
 * batch.
 */
type Stored<T> = T & Row & { companyId: string }

/**
 * An id that is not among the companies gives an empty name instead of a refusal.
 */
const nameOf = (companyId: string) =>
  Object.values(companies).find((one) => one.companyId === companyId)?.companyName ?? ''

/** A producer tests its own batches, the collecting company its collections, and a plant both. */
function batchesOf({ companyId, companyType }: Company): ProducedBatch[] {
  // For a GF company each order line counts as a batch of its own: the id is the line's payNo,
  // while lines of one order share its generationCode.
  if (companyType === 'GF') {
    return orders.rows.flatMap((order) =>
      order.lines.map((one) => ({
        id: one.payNo,
        code: order.generationCode,
        wasteId: String(one.wasteId ?? ''),
        wasteName: one.wasteName ?? '',
        weight: one.weight,
        cfCompanyName: order.tripartiteName,
        companyId: order.tripartiteId,
        wasteCode: one.wasteCode ?? '',
        wasteAliasName: one.wasteType ?? '',
      })),
    )
  }
  // The two supplier ids are fixed. They count only if receiverOf finds something for this
  // company; otherwise just the company's own batches remain.
  const suppliers = receiverOf(companyId) ? ['201', '202'] : []
  return batches.rows
    .filter((row) => row.companyId === companyId || suppliers.includes(row.companyId))
    .map((row) => ({
      id: row.id,
      code: row.code,
      wasteId: row.wasteId,
      wasteName: row.wasteName,
      weight: row.weight,
      cfCompanyName: nameOf(row.companyId),
      companyId: row.companyId,
      wasteCode: row.wasteCode,
      wasteAliasName: row.typeName,
    }))
}

const tested = (testItems: string, testResult: string, unit: string): TestItem => ({
  testItems,
  testResult,
  unit,
  testedBy: '方静',
  verifier: '罗成',
  remark: '',
})

/** Every third report was typed, the others are a document or photos. */
function filesOf(title: string, at: number) {
  // The remainder picks the form: rows 0, 3 and 6 have no file, rows 1, 4 and 7 a PDF, rows 2, 5
  // and 8 two pictures. Both tables fill inspectList by the same at % 3 test, so a seeded row has
  // either items or files; a change here has to be made there too.
  if (at % 3 === 0) return { fileName: '', fileUrl: '' }
  if (at % 3 === 1) {
    const { data, type } = pdf(title, ['结论：符合入库要求'])
    return { fileName: `${title}.pdf`, fileUrl: keepFile(data, type, '.pdf') }
  }
  // Names and addresses are two comma-separated lists in the same order, the format that fileAdd
  // stores as well.
  return {
    fileName: '第1页.png,第2页.png',
    fileUrl: [1, 2].map((part) => qrPicture(`${title}-${part}`)).join(),
  }
}

/**
 * Among the first twelve rows, 1, 5 and 9 come out as YQR.
 */
const statusOf = (at: number) => (at % 4 === 1 ? 'YQR' : 'DQR')

/**
 * A company's first three batches get no report and at most twelve others do; at restarts from 0
 * after the slice. The spread brings in the producer's companyId, so it is overwritten with the
 * owner's, and the producer's goes to cfCompanyId. Without that, ofUser would list a collected
 * batch's report under the producer.
 */
const reports = table<Stored<InspectReport>>(() =>
  Object.values(companies).flatMap((company) =>
    batchesOf(company)
      .slice(3, 15)
      .map((batch, at) => ({
        ...batch,
        id: `H${company.companyId}${at}`,
        companyId: company.companyId,
        type: String(1 + (at % 2)),
        receiptId: batch.id,
        generationCode: batch.code,
        cfCompanyId: batch.companyId,
        ...filesOf(`化验单${batch.code}`, at),
        inspectList: at % 3 ? [] : [tested('pH值', '7.2', ''), tested('铅', '0.8', 'mg/L')],
        operator: '方静',
        status: statusOf(at),
      })),
  ),
)

/**
 * Samples go back one week per row, with the task two days earlier: row 2 was sampled 14 days ago
 * and its taskTime lies 16 days back.
 */
const environment = table<Stored<InspectEnvironment>>(() =>
  Object.values(companies).flatMap(({ companyId }) =>
    Array.from({ length: 11 }, (_, at) => ({
      id: `E${companyId}${at}`,
      companyId,
      code: `FX${today(-at * 7).replaceAll('-', '')}${companyId}`,
      sampleAddress: at % 2 ? '污水处理站出水口' : '喷涂车间排气筒',
      dischargeOutletCode: at % 2 ? 'DW001' : 'DA002',
      sampleCode: `YP${String(100 + at)}`,
      sampleBy: '方静',
      sampleTime: today(-at * 7),
      taskBy: '罗成',
      taskTime: today(-at * 7 - 2),
      ...filesOf(`分析单${String(at + 1)}`, at),
      inspectList: at % 3 ? [] : [tested('化学需氧量', '42', 'mg/L')],
      operator: '方静',
      createTime: when(-at * 7),
      status: statusOf(at),
    })),
  ),
)

/**
 * These names limit what a request can write. The report's id, companyId, status and operator are
 * not among them, so an edit cannot confirm a report or move it to another company.
 */
const reportFields = [
  'type',
  'generationId',
  'receiptId',
  'generationCode',
  'cfCompanyId',
  'cfCompanyName',
  'wasteId',
  'wasteName',
  'wasteCode',
  'wasteAliasName',
  'weight',
  'inspectList',
] as const
const sampleFields = [
  'code',
  'sampleAddress',
  'dischargeOutletCode',
  'sampleCode',
  'sampleBy',
  'sampleTime',
  'taskBy',
  'taskTime',
  'inspectList',
] as const

/** The same endpoints for both kinds of report. */
function serve<T extends InspectReport | InspectEnvironment>(
  api: Api,
  path: string,
  all: Table<Stored<T>>,
  read: (body: Values, user: Account) => Partial<T>,
): void {
  // The list, detail, edit and delete routes all build on this filter, which is what keeps
  // companies apart.
  const ofUser = (user: Account) =>
    all.rows.filter((row) => row.companyId === user.company.companyId)
  const one = (id: unknown, user: Account) =>
    ofUser(user).find((row) => row.id === id) ?? refuse('数据不存在')
  const add = (given: Partial<T>, user: Account) => {
    const { companyId } = user.company
    const made = { operator: user.nickName, createTime: when(), status: 'DQR' }
    // The server's values are spread after given, so operator, time, status and owner hold even if
    // given has keys of the same name.
    all.add({ ...given, ...made, companyId } as unknown as Omit<Stored<T>, 'id'>)
  }
  // Only lab reports have a type; environment rows get no typeLabel. The label goes on a copy, so
  // the stored row stays without it.
  const labelled = (row: Stored<T>) => ({
    ...row,
    ...('type' in row && {
      typeLabel: dictionary('inspect_report_type').find((entry) => entry.dictValue === row.type)
        ?.dictLabel,
    }),
  })

  api.get(`${path}/getInspectReportList`, ({ query, user }) =>
    page(
      ofUser(user).map((row) => labelled(row)),
      query,
    ),
  )
  api.get(`${path}/getInspectReportById`, ({ query, user }) => labelled(one(query['id'], user)))
  api.post(`${path}/handAdd`, ({ body, user }) => add(read(body, user), user))
  api.post(path, ({ body, user }) => {
    const row = one(body['id'], user)
    // The row must be the company's own and not yet confirmed before read sees the body, and a
    // refusal in read also comes before the assignment. The operator, createTime and status keep
    // their earlier values.
    if (row.status === 'YQR') refuse('已确认的报告不可修改')
    Object.assign(row, read(body, user))
  })
  api.post(`${path}/fileAdd`, ({ body, user }) => {
    const files = (body['fileList'] ?? []) as { fileName: string; fileUrl: string }[]
    if (!files.length) refuse('请上传文件')
    // Several uploads make one report, not one each: a.png and b.png are stored with the fileName
    // 'a.png,b.png'.
    const names = {
      fileName: files.map((file) => file.fileName).join(),
      fileUrl: files.map((file) => file.fileUrl).join(),
    }
    add({ ...read(body, user), ...names }, user)
  })
  // This GET deletes the report. The lookup runs first and refuses an id outside the user's
  // company, so remove is not reached for such a row.
  api.get(`${path}/:id`, ({ params, user }) => all.remove(one(params['id'], user).id))
}

/** The batches that a report may name: also those that a plant has received. */
const testableOf = (company: Company): ProducedBatch[] => [
  ...batchesOf(company),
  ...receiptsOf(company.companyId).map(({ id, code, waste, stored, source, ...row }) => ({
    id,
    code,
    wasteId: waste.wasteId,
    wasteName: waste.name,
    weight: stored?.weight ?? row.quantity,
    cfCompanyName: row.companyName,
    companyId: source?.companyId ?? '',
    wasteCode: waste.wasteCode,
    wasteAliasName: waste.typeName,
  })),
]

/** Lab reports of batches, and measurements at a company's discharge outlets. */
export default function inspectReportArea(api: Api): void {
  const lab = '/biz/app/inspectReport'

  serve(api, lab, reports, (body, user) => {
    const given = pick<InspectReport, (typeof reportFields)[number]>(body, reportFields)
    // The same read function serves typed reports, edits and uploads, so all three need a type and
    // a generation code.
    if (!given.type || !given.generationCode) refuse('请完善化验单信息')
    // If generationId names a batch that this company may test, the producer's name from that
    // batch replaces the posted one. Without a match the posted name stays and the report is still
    // accepted.
    const batch = testableOf(user.company).find((one) => one.id === given.generationId)
    return { ...given, ...(batch && { cfCompanyName: batch.cfCompanyName }) }
  })
  serve(api, '/biz/app/inspectEnvironment', environment, (body) =>
    pick<InspectEnvironment, (typeof sampleFields)[number]>(body, sampleFields),
  )

  // A missing code matches every batch, so the picker then gets simply the first 20.
  api.get(`${lab}/getWasteProduceList`, ({ query, user }) =>
    testableOf(user.company)
      .filter((batch) => batch.code.includes(String(query['code'] ?? '')))
      .slice(0, 20),
  )
}

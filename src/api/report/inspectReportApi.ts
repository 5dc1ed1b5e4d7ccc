import { create, getData, getRows, type Params, post, writeByGet } from '@/api/request'
import type { Served } from '@/utils/serverData'

/** One test item; every field is free text. */
export interface TestItem {
  testItems: string
  testResult: string
  unit: string
  testedBy: string
  verifier: string
  remark: string
}

export interface FileEntry {
  fileName: string
  fileUrl: string
}

/** Fields shared by lab reports and environment reports. */
interface Report {
  id?: string
  /** File names and URLs, each joined by commas. */
  fileName?: string | null
  fileUrl?: string | null
  inspectList?: TestItem[] | null
  operator?: string
  /** "YQR" once confirmed. */
  status?: string
}

/** The laboratory's analysis of one batch. */
export interface InspectReport extends Report {
  type: string
  typeLabel?: string
  generationId?: string
  /** The batch of a report that was entered by hand. */
  receiptId?: string
  generationCode: string
  cfCompanyId: string
  cfCompanyName: string
  wasteId: string
  wasteName: string
  wasteCode: string
  wasteAliasName: string
  /** In tonnes. */
  weight: number | string
}

/** The analysis of a sample taken at a discharge outlet. */
export interface InspectEnvironment extends Report {
  code: string
  sampleAddress: string
  dischargeOutletCode: string
  sampleCode: string
  sampleBy: string
  sampleTime: string
  taskBy: string
  taskTime: string
  createTime?: string
}

/** A report made of uploaded files: "PZ" photos, "WJ" a document. */
export interface FileReport {
  isHand: 'PZ' | 'WJ'
  fileList: FileEntry[]
}

export type ReportedBatch = Pick<
  InspectReport,
  'generationId' | 'generationCode' | 'wasteId' | 'weight' | 'wasteName'
>

export interface ProducedBatch {
  id: string
  code: string
  wasteId: string
  wasteName: string
  weight: number | string
  cfCompanyName: string
  companyId: string
  wasteCode: string
  wasteAliasName: string
}

const reports = '/biz/app/inspectReport'
const environment = '/biz/app/inspectEnvironment'

export const getInspectReportList = (query: Params) =>
  getRows<Served<InspectReport>>(`${reports}/getInspectReportList`, query)

export const getInspectReportById = (query: { id: string }) =>
  getData<Served<InspectReport>>(`${reports}/getInspectReportById`, query)

export const inspectReportHandAdd = (report: InspectReport) => create(`${reports}/handAdd`, report)

export const inspectReportHandEdit = (report: InspectReport) => post(reports, report)

export const uploadFile = (report: FileReport & ReportedBatch & { type: string }) =>
  create(`${reports}/fileAdd`, report)

export const delInspectReport = (id: string) => writeByGet(`${reports}/${encodeURIComponent(id)}`)

export const getWasteProduceList = (query: { code: string }) =>
  getData<Served<ProducedBatch>[]>(`${reports}/getWasteProduceList`, query)

export const getInputStorageList = (query: Params) =>
  getData(`${reports}/getInputStorageList`, query)

export { getCompany as getcompany } from '@/api/waste/producerTransitApi'

export const getEnvironmentList = (query: Params) =>
  getRows<Served<InspectEnvironment>>(`${environment}/getInspectReportList`, query)

export const getEnvironmentReportById = (query: { id: string }) =>
  getData<Served<InspectEnvironment>>(`${environment}/getInspectReportById`, query)

export const environmentHandAdd = (report: InspectEnvironment) =>
  create(`${environment}/handAdd`, report)

export const environmentHandEdit = (report: InspectEnvironment) => post(environment, report)

export const uploadFile1 = (report: FileReport) => create(`${environment}/fileAdd`, report)

export const delEnvironment = (id: string) => writeByGet(`${environment}/${encodeURIComponent(id)}`)

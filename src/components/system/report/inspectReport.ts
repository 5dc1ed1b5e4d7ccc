import type { InspectReport, ProducedBatch, TestItem } from '@/api/inspectReportApi'
import { exact } from '@/utils/decimal'

export interface ReportFile {
  name: string
  url: string
}

/** The files of a report, whose names and addresses come joined by commas. */
export function reportFiles(report: {
  fileName?: string | null
  fileUrl?: string | null
}): ReportFile[] {
  if (!report.fileName || !report.fileUrl) return []
  const urls = report.fileUrl.split(',').filter(Boolean)
  if (urls.length === 1) return [{ name: report.fileName, url: urls[0]! }]
  const names = report.fileName.split(',')
  // A comma within a name would give every later file a wrong one.
  const isPaired = names.length === urls.length
  return urls.map((url, at) => ({ url, name: (isPaired && names[at]) || `附件${at + 1}` }))
}

/** What opens a file, by the ending that its address names behind the server. */
export function fileKind(url: string): 'picture' | 'document' | undefined {
  const path = url.replace(/^\w+:\/\/[^/]*/, '')
  if (/\.(png|jpe?g)(?![a-z])/i.test(path)) return 'picture'
  return /\.(docx?|xlsx?|pptx?|pdf)(?![a-z])/i.test(path) ? 'document' : undefined
}

/** Tonnes typed by hand: more than nothing, to the kilogram. */
export function weightFault(weight: string | number): string {
  const text = String(weight)
  if (!text || !exact(text).gt(0)) return '废物重量必须大于零！'
  return /^\d+(\.\d{1,3})?$/.test(text) ? '' : '废物重量最长三位小数！'
}

export const blankItem = (): TestItem => ({
  testItems: '',
  testResult: '',
  unit: '',
  testedBy: '',
  verifier: '',
  remark: '',
})

/** What a report by hand takes over from its batch, and loses with it. */
export const batchFields = (batch?: ProducedBatch) => ({
  receiptId: batch?.id ?? '',
  cfCompanyId: batch?.companyId ?? '',
  cfCompanyName: batch?.cfCompanyName ?? '',
  wasteId: batch?.wasteId ?? '',
  wasteName: batch?.wasteName ?? '',
  wasteCode: batch?.wasteCode ?? '',
  wasteAliasName: batch?.wasteAliasName ?? '',
  weight: batch?.weight ?? '',
})

export const blankReport = (): InspectReport => ({
  type: '',
  generationCode: '',
  cfCompanyId: '',
  cfCompanyName: '',
  wasteId: '',
  wasteName: '',
  wasteCode: '',
  wasteAliasName: '',
  weight: '',
})

import type { InspectReport, ProducedBatch, TestItem } from '@/api/report/inspectReportApi'
import type { StatusStates } from '@/components/common/display/status'
import { exact } from '@/utils/decimal'
import { type Served, textOf } from '@/utils/serverData'
import { fitsDecimals } from '@/utils/typedNumber'

export const reportStates: StatusStates = { YQR: { text: '已确认', tone: 'theme' } }

export interface ReportFile {
  name: string
  url: string
}

/** Returns a report's files; the server joins their names and URLs with commas. */
export function reportFiles(report: {
  fileName?: string | null
  fileUrl?: string | null
}): ReportFile[] {
  if (!report.fileName || !report.fileUrl) return []
  const urls = report.fileUrl.split(',').filter(Boolean)
  if (urls.length === 1) return [{ name: report.fileName, url: urls[0]! }]
  const names = report.fileName.split(',')
  // A comma inside a name would shift the names of all later files.
  const isPaired = names.length === urls.length
  return urls.map((url, at) => ({ url, name: (isPaired && names[at]) || `附件${at + 1}` }))
}

/** Returns how to open a file, judged by the extension in its URL path. */
export function fileKind(url: string): 'picture' | 'document' | undefined {
  const path = url.replace(/^\w+:\/\/[^/]*/, '')
  if (/\.(png|jpe?g)(?![a-z])/i.test(path)) return 'picture'
  return /\.(docx?|xlsx?|pptx?|pdf)(?![a-z])/i.test(path) ? 'document' : undefined
}

/** Validates a typed weight in tonnes: above zero, at most three decimals. */
export function validateWeight(weight: string | number): string {
  const text = String(weight)
  if (!text || !exact(text).gt(0)) return '废物重量必须大于零！'
  return fitsDecimals(text, 3) ? '' : '废物重量最长三位小数！'
}

export const blankItem = (): TestItem => ({
  testItems: '',
  testResult: '',
  unit: '',
  testedBy: '',
  verifier: '',
  remark: '',
})

/** Returns the form fields that a batch fills; blank ones without a batch. */
export const batchFields = (batch?: Served<ProducedBatch>) => ({
  receiptId: textOf(batch?.id),
  cfCompanyId: textOf(batch?.companyId),
  cfCompanyName: textOf(batch?.cfCompanyName),
  wasteId: textOf(batch?.wasteId),
  wasteName: textOf(batch?.wasteName),
  wasteCode: textOf(batch?.wasteCode),
  wasteAliasName: textOf(batch?.wasteAliasName),
  weight: batch?.weight ?? '',
})

/** Returns the message for the first missing field; this order differs from the screen's. */
export function validateReport({ type, weight, generationCode }: InspectReport): string {
  if (!type) return '化验单类型不能为空！'
  if (weight === '') return '废物重量不能为空！'
  return generationCode.trim() ? '' : '产生批次编码不能为空！'
}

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

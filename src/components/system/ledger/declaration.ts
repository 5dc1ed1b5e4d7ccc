import type { LedgerRow } from '@/api/ledger/wasteLedgerApi'
import { dateText, quarterMonths } from '@/utils/dateParts'
import { type Column, detailLines, quantity, wasteColumns } from './ledger'

/** By the character that also names the period in the storage labels. */
export const periodTypes = {
  年: { type: 'year', picks: 'year' },
  季: { type: 'quarter', picks: 'year' },
  月: { type: 'month', picks: 'month' },
  日: { type: '', picks: 'day' },
} as const

export type DateType = keyof typeof periodTypes

export interface Period {
  dateType: DateType
  beginTime: string
  endTime: string
}

/** `quarter` runs from 1 to 4. */
export function quarterPeriod(year: string, quarter = 1): Period {
  const [beginTime, endTime] = quarterMonths(`${year}-Q${quarter}`)
  return { dateType: '季', beginTime, endTime }
}

/** Returns the current year, month or day; quarters start at the first of the year. */
export function defaultPeriod(dateType: DateType, now = new Date()): Period {
  const date = dateText(periodTypes[dateType].picks, now)
  return dateType === '季' ? quarterPeriod(date) : { dateType, beginTime: date, endTime: date }
}

/** Returns the groups of a row's detail page. */
export function declarationGroups(row: LedgerRow, dateType: DateType) {
  const unit: Column = ['计量单位', 'unit', { read: () => '吨' }]
  const weight = (label: string, field: string): Column[] => [[label, field, quantity], unit]
  const harmful: Column = ['有害成分', 'harmfulComponents']
  const groups: Record<string, Column[]> = {
    产生情况: [
      ...wasteColumns,
      harmful,
      ['形态', 'pattern'],
      ['危险特性', 'features'],
      ...weight('产生量', 'produceWeight'),
    ],
    '自行利用/处置情况': [
      ['利用/处置方式', 'selfDisposalType'],
      ...weight('利用/处置量', 'selfDisposalWeight'),
    ],
    '委外单位利用/处置情况': [
      ['省（市、区）', 'areaName'],
      ['单位名称', 'companyName'],
      ['危险废物许可证编号', 'licence'],
      harmful,
      ['利用/处置方式', 'outDisposalType'],
      ...weight('利用/处置量', 'outDisposalWeight'),
    ],
    储存情况: [
      ...weight(`上${dateType}底剩余贮存量`, 'storageLastWeight'),
      ...weight(`本${dateType}底剩余储存量`, 'storageThisWeight'),
    ],
  }
  return Object.entries(groups).map(([title, columns]) => ({
    title,
    children: detailLines(columns, row),
  }))
}

import type { CarStatistics, PersonStatistics, TransportVolume } from '@/api/home/transportHomeApi'
import { type PieData, wastePie } from '@/components/common/chart/pieSlices'
import type { Figure } from '@/components/common/display/FigureTiles.vue'
import { isMissing } from '@/utils/serverData'

/** One statistic as the home shows it; until it has loaded it has captions but no pie. */
export interface StatisticView {
  heading: string
  figures: Figure[]
  pie: PieData | undefined
}

type Count = [label: string, slice: string, value: number | null | undefined]

function countView(heading: string, currentIndex: 0 | 1, counts: Count[]): StatisticView {
  const unit = currentIndex === 0 ? '辆' : '人'
  const seriesData = counts.map(([, name, value]) => ({ name, value: Number(value ?? 0) }))
  const hasCounts = counts.some(([, , value]) => !isMissing(value))
  return {
    heading,
    figures: counts.map(([label, , value]) => ({ label, value, unit })),
    pie: hasCounts
      ? { currentIndex, legendData: seriesData.map(({ name }) => name), seriesData }
      : undefined,
  }
}

export const carView = (data: CarStatistics = {}) =>
  countView('车辆概览', 0, [
    ['运输车辆总数', '总数', data.totalCar],
    ['执行中车辆数', '执行中', data.inProgressCar],
    ['空闲中车辆数', '空闲中', data.idleCar],
    ['维护中车辆数', '维护中', data.maintenanceCar],
  ])

export const personView = (data: PersonStatistics = {}) =>
  countView('运输人员概览', 1, [
    ['运输人员总数', '总数', data.totalPerson],
    ['执行任务人员', '执行中', data.inProgressPerson],
    ['空闲运输人员', '空闲中', data.idlePerson],
  ])

export const volumeView = (data?: TransportVolume): StatisticView => ({
  heading: '运输量概览',
  figures: [
    { label: '运输完成总量', value: data?.totalComplete, unit: '吨' },
    { label: '运输中总量', value: data?.totalDuring, unit: '吨' },
    { label: '待运输总量', value: data?.totalToBeTransported, unit: '吨' },
  ],
  pie: data && wastePie(data.dataList),
})

import type { WasteShare } from '@/api/home/homeDashboardApi'

export interface PieSlice {
  name: string
  value: number
  /** Share in percent, as the server reports it. */
  percentage?: number | undefined
}

export interface PieData {
  /** What is counted: 0 vehicles, 1 people, 2 (or none) tonnes of waste. */
  currentIndex?: number
  legendData: (string | { name: string; icon?: string })[]
  seriesData: PieSlice[]
}

const units = ['辆', '人', '吨']

export const pieUnit = (data: PieData) => units[data.currentIndex ?? 2] ?? '吨'

/** Returns the legend entries with their figures; an entry without a slice counts as 0. */
export function pieSlices({ legendData, seriesData }: PieData): PieSlice[] {
  return legendData.map((entry, at) => {
    const name = typeof entry === 'string' ? entry : entry.name
    const own = seriesData[at]
    // Two wastes may share a name, so match by index first.
    return (
      (own?.name === name ? own : seriesData.find((one) => one.name === name)) ?? { name, value: 0 }
    )
  })
}

/** Builds pie data from statistics by waste. */
export function wastePie(list?: readonly WasteShare[] | null): PieData {
  const seriesData = (list ?? []).map(({ wasteName, weight, weightPercentage }, at) => ({
    name: wasteName || `无名称${at}`,
    value: Number(weight ?? 0),
    percentage: weightPercentage ?? undefined,
  }))
  return {
    currentIndex: 2,
    legendData: seriesData.map(({ name }) => ({ name, icon: 'circle' })),
    seriesData,
  }
}

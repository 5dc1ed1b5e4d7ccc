import type { StorageNode } from '@/api/waste/storageStatsApi'
import type { ChartOption } from '@/runtime/chart'
import { exact, minus } from '@/utils/decimal'

/** Returns the used and the free percentage. An overfull store has no free slice. */
export function ringShares({ usageRate }: StorageNode): [used: number, free: number] {
  const used = Math.max(0, exact(usageRate).toNumber())
  return [used, Math.max(0, minus(100, used))]
}

const colorStops = [
  { offset: 0, color: '#c3e7e8' },
  { offset: 1, color: '#54BCBD' },
]

export function ringOption(node: StorageNode): ChartOption {
  const [used, free] = ringShares(node)
  const rising = { type: 'linear' as const, x: 0, y: 1, x2: 0, y2: 0, colorStops }
  return {
    tooltip: { trigger: 'item', formatter: '{b}：{c}%' },
    series: {
      type: 'pie',
      radius: ['70%', '100%'],
      label: { show: false },
      emphasis: { disabled: true },
      data: [
        { name: '已用贮存量', value: used, itemStyle: { color: rising } },
        { name: '剩余贮存量', value: free, itemStyle: { color: '#d9d9d9' } },
      ],
    },
  }
}

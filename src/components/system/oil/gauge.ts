import type { GaugeSeriesOption } from 'echarts/charts'
import { type DisplayValue, showsAsDash } from '@/utils/format'

/** Returns the chart option for a fill level in percent. An unknown level reads "--". */
export function gaugeOption(level: DisplayValue): { series: [GaugeSeriesOption] } {
  const isKnown = !showsAsDash(level) && Number.isFinite(Number(level))
  const value = isKnown ? Number(level) : 0
  const isFull = value >= 100
  const color = isFull ? '#ff0000' : '#01C677'
  const filled = Math.min(1, Math.max(0, value / 100))
  const state = isFull ? '(已满)' : '(未满)'
  return {
    series: [
      {
        type: 'gauge',
        radius: '95%',
        axisLine: {
          lineStyle: {
            width: 10,
            color: [
              [filled, color],
              [1, 'rgba(216, 216, 216, 1)'],
            ],
          },
        },
        pointer: { show: false },
        splitLine: { show: false },
        axisLabel: { show: false },
        axisTick: { distance: 10, length: 4, lineStyle: { color: '#333', width: 1 } },
        detail: {
          valueAnimation: true,
          formatter: isKnown ? '{value} %' : '--',
          color,
          fontSize: 30,
          offsetCenter: [0, '-10%'],
        },
        title: { color, fontSize: 14, offsetCenter: [0, '24%'] },
        data: [{ value, name: `当前油量${isKnown ? state : ''}` }],
      },
    ],
  }
}

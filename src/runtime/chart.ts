import type { BarSeriesOption, LineSeriesOption } from 'echarts/charts'
import { GaugeChart, type GaugeSeriesOption, PieChart, type PieSeriesOption } from 'echarts/charts'
import type {
  GridComponentOption,
  LegendComponentOption,
  TooltipComponentOption,
} from 'echarts/components'
import { type ComposeOption, type ECharts, init, use } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'

use([PieChart, GaugeChart, SVGRenderer])

export type ChartOption = ComposeOption<
  | BarSeriesOption
  | GaugeSeriesOption
  | LineSeriesOption
  | PieSeriesOption
  | GridComponentOption
  | LegendComponentOption
  | TooltipComponentOption
>

/** Builds the chart theme from the app's tokens, so options hold little more than data. */
function themeOf(element: HTMLElement) {
  const style = getComputedStyle(element)
  const token = (name: string) => style.getPropertyValue(`--${name}`).trim()
  const text = { color: token('text-2'), fontSize: 12 }
  const axis = {
    axisLine: { lineStyle: { color: token('line') } },
    axisTick: { show: false },
    axisLabel: text,
    splitLine: { lineStyle: { color: token('line') } },
    nameTextStyle: text,
  }
  return {
    color: [1, 2, 3, 4, 5, 6].map((at) => token(`chart-${at}`)),
    textStyle: { ...text, fontFamily: style.fontFamily },
    animationDuration: matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : 300,
    categoryAxis: { ...axis, splitLine: { show: false } },
    valueAxis: { ...axis, axisLine: { show: false } },
    grid: { left: 4, right: 12, top: 36, bottom: 4, containLabel: true },
    legend: { top: 0, itemWidth: 10, itemHeight: 10, icon: 'circle', textStyle: text },
    tooltip: { confine: true, textStyle: { ...text, color: token('text') } },
    line: { smooth: true, symbolSize: 6, lineStyle: { width: 2 } },
    bar: { barMaxWidth: 20, itemStyle: { borderRadius: [4, 4, 0, 0] } },
  }
}

const hasAxes = (option: ChartOption) => ['xAxis', 'legend', 'tooltip'].some((key) => key in option)

export interface Chart {
  /** Replaces the previous option and redraws. */
  draw: (option: ChartOption) => Promise<void>
  end: () => void
}

/** Creates a chart that resizes with its element. */
export function openChart(element: HTMLElement): Chart {
  let chart: ECharts | undefined
  let newest: ChartOption | undefined
  let draws = 0
  let isOver = false

  function paint() {
    // A hidden or not yet laid out element has no size.
    if (!newest || isOver || !element.clientWidth || !element.clientHeight) return
    chart ??= init(element, themeOf(element))
    chart.setOption(newest, { notMerge: true })
  }

  const observer = new ResizeObserver(() => {
    if (!chart) paint()
    else if (element.clientWidth) chart.resize()
  })
  observer.observe(element)

  return {
    async draw(option) {
      const own = ++draws
      if (hasAxes(option)) await import('./chartAxes')
      if (own !== draws) return
      newest = option
      paint()
    },
    end() {
      isOver = true
      observer.disconnect()
      chart?.dispose()
    },
  }
}

import { shallowMount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import ChartView from './ChartView.vue'
import PieChartRender from './pieChartRender.vue'
import { wastePie } from './pieSlices'

test('wastes of one name stay apart, since the chart colours slices by name', () => {
  const pieData = wastePie(['废油', '废油', '废酸'].map((wasteName) => ({ wasteName, weight: 1 })))
  const view = shallowMount(PieChartRender, { props: { pieData } })
  const { data } = view.getComponent(ChartView).props('option').series as {
    data: { name: string }[]
  }
  expect(new Set(data.map(({ name }) => name)).size).toBe(3)
  expect(view.findAll('li span').map((name) => name.text())).toEqual(['废油', '废油', '废酸'])
})

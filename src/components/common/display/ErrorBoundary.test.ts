import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick, shallowRef } from 'vue'
import ErrorBoundary from './ErrorBoundary.vue'

test('replaces only the row that fails to render, and recovers with new data', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const rows = shallowRef<{ name: string | null }[]>([{ name: '甲' }, { name: null }])
  const host = document.createElement('div')
  createApp(() =>
    rows.value.map((row) => h(ErrorBoundary, { data: row }, () => h('p', row.name!.trim()))),
  ).mount(host)
  await nextTick()
  expect(host.textContent).toBe('甲数据异常，该内容无法显示')
  expect(logged).toHaveBeenCalledOnce()

  rows.value = [{ name: '乙' }, { name: '丙' }]
  await nextTick()
  expect(host.textContent).toBe('乙丙')
  logged.mockRestore()
})

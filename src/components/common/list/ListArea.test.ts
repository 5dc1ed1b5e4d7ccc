import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { h, nextTick, ref, shallowRef } from 'vue'
import type { PagedList } from '@/composables/usePagedList'
import ListArea from './ListArea.vue'

test('a record that two pages contained leaves the screen together with its row', async () => {
  const rows = shallowRef([...'abccd'].map((id) => ({ id })))
  const list = { rows, total: ref(5), state: ref('end') } as unknown as PagedList<{ id: string }>
  const view = mount(ListArea<{ id: string }>, {
    props: { list, rowKey: 'id' },
    slots: { default: ({ row }: { row: { id: string } }) => h('i', row.id) },
  })
  const shown = () => view.get('ul').text()
  expect(shown()).toBe('abccd')
  for (const next of ['xbc', 'xb']) {
    rows.value = [...next].map((id) => ({ id }))
    await nextTick()
    expect(shown()).toBe(next)
  }
})

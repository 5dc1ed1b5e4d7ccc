import { expect, test } from 'vitest'
import { createApp, ref, shallowRef } from 'vue'
import { recheckPages } from '@/runtime/refreshPages'
import type { ListState } from './usePagedList'
import { useSelection } from './useSelection'

const row = (id: string | number, weight = 1) => ({ id, weight })
const listOf = (...rows: ReturnType<typeof row>[]) => ({
  rows: shallowRef(rows),
  state: ref<ListState>('ready'),
})

test('holds the newest version of each row, in list order, and drops rows that left', () => {
  const list = listOf(row(1, 0.42), row(2, 0.1), row(3))
  const selection = createApp({}).runWithContext(() => useSelection(list))
  for (const one of list.rows.value.toReversed()) selection.toggle(one)

  list.rows.value = [row('1', 4.2), row('2', 0.1)]
  expect(selection.selected.value).toEqual(list.rows.value)
  expect(selection.total('weight')).toBe(4.3)
  recheckPages()
  expect(selection.selected.value).toEqual([])
})

test('with `keep`, a row stays selected until a completely loaded list lacks it', () => {
  const list = listOf(row(1), row(2))
  const selection = useSelection(list, { keep: true })
  selection.toggleAll()

  list.rows.value = []
  list.rows.value = [row(2, 5)]
  expect(selection.selected.value).toEqual([row(2, 5), row(1)])
  list.state.value = 'end'
  expect(selection.selected.value).toEqual([row(2, 5)])
})

import { computed, isRef, type Ref, shallowRef, watch } from 'vue'
import { isRechecking, onRefresh } from '@/runtime/refreshPages'
import { type Numeric, sum } from '@/utils/decimal'
import { isMissing } from '@/utils/serverData'
import type { PagedList } from './usePagedList'

type Source<T> = Pick<PagedList<T>, 'rows' | 'state'> | Readonly<Ref<readonly T[]>>

interface SelectionOptions<T> {
  /** The field that identifies a row. */
  key?: keyof T
  /** Keeps selected rows across a search or reload, until a completely loaded list lacks them. */
  keep?: boolean
  /** A selected row whose newest version fails this test leaves the selection. */
  isSelectable?: (row: T) => boolean
}

type Options<T> = 'id' extends keyof T
  ? [options?: SelectionOptions<T>]
  : [options: SelectionOptions<T> & { key: keyof T }]

export type Selection<T extends object> = ReturnType<typeof useSelection<T>>

/**
 * The selected rows of a list: unique by id, in list order, always the newest version of each. A
 * row that leaves the list leaves the selection.
 */
export function useSelection<T extends object>(source: Source<T>, ...[options]: Options<T>) {
  const { key = 'id' as keyof T, keep = false, isSelectable }: SelectionOptions<T> = options ?? {}
  const rows = isRef(source) ? source : source.rows
  const isComplete = () => isRef(source) || source.state.value === 'end'
  // Rows without an id must not all count as the same row.
  const idOf = (row: T): unknown => (isMissing(row[key]) ? row : String(row[key]))

  const listed = computed(() => new Map(rows.value.map((row) => [idOf(row), row])))
  const held = shallowRef<ReadonlyMap<unknown, T>>(new Map())

  function update(change: (next: Map<unknown, T>) => unknown) {
    const next = new Map(held.value)
    change(next)
    held.value = next
  }

  watch(
    [listed, isComplete],
    () =>
      update((next) => {
        for (const id of next.keys()) {
          const newest = listed.value.get(id)
          if (newest && isSelectable?.(newest) === false) next.delete(id)
          else if (newest) next.set(id, newest)
          else if (!keep || isComplete()) next.delete(id)
        }
      }),
    { flush: 'sync' },
  )

  const isSelected = (row: T) => held.value.has(idOf(row))
  const selected = computed(() => [
    ...[...listed.value.values()].filter(isSelected),
    ...[...held.value.values()].filter((row) => !listed.value.has(idOf(row))),
  ])
  const isAll = computed(() => rows.value.length > 0 && rows.value.every(isSelected))

  const clear = () => update((next) => next.clear())
  const selectAll = (all: readonly T[] = rows.value) =>
    update((next) => {
      // Rows ticked before are added again, so that the tick order becomes the list order.
      for (const row of all) next.delete(idOf(row))
      for (const row of all) next.set(idOf(row), row)
    })

  // Only the first page is loaded again, and the next tap would send a part of the ticks unnoticed.
  if (!keep && !isRef(source)) onRefresh(() => isRechecking() && clear())

  return {
    selected,
    /** The selected rows in the order in which they were ticked. */
    inTickOrder: computed(() => [...held.value.values()]),
    isSelected,
    /** Whether every loaded row is selected. */
    isAll,
    toggle: (row: T) => update((next) => next.delete(idOf(row)) || next.set(idOf(row), row)),
    toggleAll: () => (isAll.value ? clear() : selectAll()),
    selectAll,
    clear,
    /** The exact sum of a field over the selected rows. */
    total: (field: keyof T) => sum(selected.value.map((row) => row[field] as Numeric)),
  }
}

import { computed, shallowRef, watch, type Ref } from 'vue'
import { sum, type Numeric } from '@/utils/decimal'

type Id = string | number

/** Ticked rows: each once by its id, summed exactly, and gone when their list begins anew. */
export function useSelection<T extends { id: Id }>(rows?: Readonly<Ref<readonly T[]>>) {
  const chosen = shallowRef<ReadonlyMap<Id, T>>(new Map())
  const selected = computed(() => [...chosen.value.values()])

  function set(change: (map: Map<Id, T>) => void) {
    const next = new Map(chosen.value)
    change(next)
    chosen.value = next
  }

  const isSelected = (row: T) => chosen.value.has(row.id)

  if (rows) {
    watch(rows, (now) => {
      const ids = new Set(now.map((row) => row.id))
      if (selected.value.some((row) => !ids.has(row.id))) {
        set((map) => map.forEach((_, id) => ids.has(id) || map.delete(id)))
      }
    })
  }

  return {
    selected,
    isSelected,
    toggle: (row: T) => set((map) => (map.has(row.id) ? map.delete(row.id) : map.set(row.id, row))),
    selectAll: (all: readonly T[]) => set((map) => all.forEach((row) => map.set(row.id, row))),
    clear: () => set((map) => map.clear()),
    total: (field: keyof T) => sum(selected.value.map((row) => row[field] as Numeric)),
  }
}

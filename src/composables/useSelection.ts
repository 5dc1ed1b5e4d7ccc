import { computed, shallowRef, watch, type Ref } from 'vue'
import { sum, type Numeric } from '@/utils/decimal'

type Id = string | number

/**
 * Ticked rows: each once by its id, or another field that tells them apart, summed exactly, and gone
 * when their list begins anew.
 */
export function useSelection<T extends object>(
  rows?: Readonly<Ref<readonly T[]>>,
  key = 'id' as keyof T,
) {
  const idOf = (row: T) => row[key] as Id
  const chosen = shallowRef<ReadonlyMap<Id, T>>(new Map())
  const selected = computed(() => [...chosen.value.values()])

  function set(change: (map: Map<Id, T>) => void) {
    const next = new Map(chosen.value)
    change(next)
    chosen.value = next
  }

  const isSelected = (row: T) => chosen.value.has(idOf(row))

  if (rows) {
    watch(rows, (now) => {
      const ids = new Set(now.map(idOf))
      if (selected.value.some((row) => !ids.has(idOf(row)))) {
        set((map) => map.forEach((_, id) => ids.has(id) || map.delete(id)))
      }
    })
  }

  return {
    selected,
    isSelected,
    toggle: (row: T) => set((map) => map.delete(idOf(row)) || map.set(idOf(row), row)),
    selectAll: (all: readonly T[]) => set((map) => all.forEach((row) => map.set(idOf(row), row))),
    clear: () => set((map) => map.clear()),
    total: (field: keyof T) => sum(selected.value.map((row) => row[field] as Numeric)),
  }
}

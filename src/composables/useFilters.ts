import { computed, reactive, ref, shallowRef } from 'vue'

/**
 * The state of a filter drawer. Its fields edit `draft`; the list's query reads `applied`, which
 * changes only on "确定" and "重置". Bind it with `<searchDrawer v-bind="filters.drawer.value">`.
 */
export function useFilters<F extends object>(
  blank: () => F,
  /** `resetApplies: false` makes "重置" only empty the fields and leave the drawer open. */
  { resetApplies = true } = {},
) {
  const copy = (values: F) => JSON.parse(JSON.stringify(values)) as F
  const draft = reactive(blank()) as F
  const applied = shallowRef<F>(blank())
  const isOpen = ref(false)
  const isActive = computed(() => JSON.stringify(applied.value) !== JSON.stringify(blank()))

  /** Opens the drawer with the applied filters, discarding unconfirmed edits. */
  function open() {
    Object.assign(draft, blank(), copy(applied.value))
    isOpen.value = true
  }

  function apply() {
    applied.value = copy(draft)
    isOpen.value = false
  }

  /** Removes all filters. */
  function clear() {
    Object.assign(draft, blank())
    apply()
  }

  /** Changes the applied filters, for controls outside the drawer. */
  function set(values: Partial<F>) {
    applied.value = { ...applied.value, ...values }
  }

  const drawer = computed(() => ({
    isState: isOpen.value,
    isdefaultReset: false,
    'onUpdate:isState': (state: boolean) => (isOpen.value = state),
    onConfirmClick: apply,
    onResetClick: resetApplies ? clear : () => void Object.assign(draft, blank()),
  }))

  return { draft, applied, isOpen, isActive, open, apply, clear, set, drawer }
}

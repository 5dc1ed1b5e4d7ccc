import { computed, ref, shallowRef, watch } from 'vue'
import { type ListReply, type Params, silently } from '@/api/request'
import { type PagedList, usePagedList } from '@/composables/usePagedList'
import { useSearchDrafts } from '@/composables/useSearchDrafts'
import { type Selection, useSelection } from '@/composables/useSelection'
import { appStore } from '@/store/user'

const tabTexts = { DCL: '待处理', YCL: '已处理', YQR: '已处理', YFQ: '已发起' }

export interface ApprovalListSettings<T> {
  load: (params: Params) => Promise<ListReply<T>>
  /** The field that identifies a row. Defaults to `id`. */
  rowKey?: keyof T & string
  /** Defaults to "DCL" and "YCL". */
  tabs?: readonly (keyof typeof tabTexts)[]
  /** Query key of the tab. Defaults to `status`. */
  tabKey?: 'status' | 'states'
  /** Query key of the search text. Defaults to `query`. */
  searchKey?: string
  /** More query values; `role: undefined` leaves the acting role out. */
  params?: () => Params
  /** Rows of "待处理" can be ticked. */
  hasBatch?: boolean
  /** Reloads on every return to the page, not only after `refreshPages()`. */
  reloadsOnReturn?: boolean
  /** Keeps the search text through these reloads, which otherwise clear it. */
  keepsSearch?: boolean
  /** Another tab, a cleared search and `refreshPages()` clear the search and the selection. */
  resets?: boolean
}

export type Approvals<T extends object> = ReturnType<typeof useApprovalList<T>>

/** The first two characters of a name, or `fallback` when there is none. */
export const badgeOf = (name: string | null | undefined, fallback = '') =>
  [...(name ?? '')].slice(0, 2).join('') || fallback

/** The state of an approval list page; `ApprovalList` draws it. */
export function useApprovalList<T extends object>(settings: ApprovalListSettings<T>) {
  const { tabs = ['DCL', 'YCL'], tabKey = 'status', searchKey = 'query' } = settings
  const rowKey = settings.rowKey ?? ('id' as keyof T & string)
  const tab = ref<string>('DCL')
  const keyword = ref('')
  const drafts = useSearchDrafts()
  const isPending = computed(() => tab.value === 'DCL')

  function reset() {
    keyword.value = ''
    drafts.discard()
    if (settings.resets) selection.clear()
  }

  // The query of the displayed rows. `tab` and `keyword` change before the old rows are cleared.
  const requested = shallowRef({ isPending: true, isFiltered: false })

  const list = usePagedList({
    query: (): Params => ({
      [tabKey]: tab.value,
      [searchKey]: keyword.value,
      role: appStore.actingRole,
      ...settings.params?.(),
    }),
    load(params) {
      requested.value = { isPending: isPending.value, isFiltered: !!keyword.value }
      return settings.load(params)
    },
    restartsOnChange: true,
    reloadsOnReturn: !!settings.reloadsOnReturn,
    beforeRefresh: () => settings.keepsSearch || reset(),
  }) as PagedList<T>

  const selection = useBatchSelection(
    {
      rows: computed(() => (requested.value.isPending ? list.rows.value : [])),
      // Only the unfiltered "待处理" list can prove that a selected row is gone.
      state: computed(() =>
        requested.value.isPending && !requested.value.isFiltered ? list.state.value : 'ready',
      ),
    },
    rowKey,
  )
  const isBatching = computed(() => !!settings.hasBatch && isPending.value)

  /**
   * Reloads the list after a failed batch, which the server may have decided in part, and unticks
   * the rows that are gone. A row may have moved to a later page, so only the end proves that.
   */
  async function dropDecided() {
    drafts.discard()
    const before = list.rows.value
    const searched = keyword.value
    const isUnlisted = (row: T) =>
      !list.rows.value.some((one) => String(one[rowKey]) === String(row[rowKey]))
    const missing = () => before.filter(selection.isSelected).filter(isUnlisted)
    await silently(list.refresh)
    let count = 0
    while (list.state.value === 'ready' && list.rows.value.length > count && missing().length) {
      count = list.rows.value.length
      await silently(list.loadMore)
    }
    if (list.state.value !== 'end' || !isPending.value || keyword.value !== searched) return
    for (const row of missing()) selection.toggle(row)
  }

  return {
    list,
    rowKey,
    tabs: tabs.map((value) => ({ text: tabTexts[value], value: value as string })),
    tab,
    keyword,
    isPending,
    isBatching,
    selection,
    /** A card's `checked`: undefined where rows cannot be ticked. */
    tickOf: (row: T) => (isBatching.value ? selection.isSelected(row) : undefined),
    dropDecided,
    /** Closes the batch's dialog when a reload leaves nothing to decide. */
    onNoneSelected(close: () => unknown) {
      watch(selection.selected, (rows) => rows.length || close(), { flush: 'sync' })
    },
    clearSearch() {
      reset()
      void list.restart()
    },
    onTabPicked() {
      if (settings.resets) reset()
      void list.restart()
    },
  }
}

/** A selection that outlives reloads. "全选" stays on when a later page brings unticked rows. */
function useBatchSelection<T extends object>(
  source: Pick<PagedList<T>, 'rows' | 'state'>,
  key: keyof T,
): Selection<T> {
  const selection = useSelection<T>(source, { key, keep: true })
  const isAll = ref(false)
  watch(selection.selected, (rows) => (isAll.value &&= rows.length > 0), { flush: 'sync' })

  return {
    ...selection,
    selected: selection.inTickOrder,
    isAll: computed(() => isAll.value),
    toggle(row) {
      selection.toggle(row)
      isAll.value = selection.isAll.value
    },
    toggleAll() {
      const isOn = !isAll.value
      selection.clear()
      if (isOn) selection.selectAll()
      isAll.value = selection.isAll.value
    },
  }
}

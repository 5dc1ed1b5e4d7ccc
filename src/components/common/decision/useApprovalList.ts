import { ref, watch } from 'vue'
import type { ListReply, Params } from '@/api/request'
import { exposeToPages } from '@/runtime/pages'
import { appStore } from '@/store/user'
import { useDicts } from '@/composables/useDicts'
import { usePagedList } from '@/composables/usePagedList'

export const approvalTabs = [
  { text: '待处理', value: 'DCL' },
  { text: '已处理', value: 'YQR' },
]

/**
 * The papers of the stock flow that wait for the acting role, or that he has dealt with. A details
 * page that has decided calls `refresh` here: the list begins anew without its search text.
 */
export function useApprovalList<T extends { poundId: string }>(
  load: (params: Params) => Promise<ListReply<T>>,
  filters: () => Params = () => ({}),
) {
  const query = ref('')
  const status = ref('DCL')
  const { dicts } = useDicts('rk_js_status')

  const list = usePagedList<T & { id: string }>({
    load: async (page) => {
      const reply = await load({
        ...page,
        ...filters(),
        query: query.value,
        role: appStore.actingRole,
        status: status.value,
      })
      return { ...reply, rows: reply.rows?.map((row) => ({ ...row, id: row.poundId })) }
    },
  })
  watch([query, status], () => list.restart())

  function refresh() {
    if (query.value) query.value = ''
    else void list.restart()
  }
  exposeToPages({ refresh })

  return { query, status, list, labels: dicts, refresh }
}

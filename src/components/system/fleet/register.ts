import { computed } from 'vue'
import type { ListReply, Params } from '@/api/request'
import { send } from '@/composables/send'
import { useFilters } from '@/composables/useFilters'
import { usePagedList } from '@/composables/usePagedList'
import { useLeaveLater } from '@/composables/useSubmit'
import { showDialog } from '@/runtime/notices'
import { refreshPages } from '@/runtime/refreshPages'
import { wait } from '@/runtime/timers'
import { Role } from '@/utils/roles'
import { isMissing, sameId } from '@/utils/serverData'

export const stateOptions = [
  { text: '启用', value: '0' },
  { text: '停用', value: '1' },
]

/** The roles that see every city and may filter by it. */
export const cityRoles = [Role.chairman, Role.generalManager, Role.businessDirector]

export const submitting = '正在提交中...'

/** Staff and vehicles send 0 or nothing as `userId` while no account is bound. */
export const hasAccount = (record?: { userId?: unknown }) =>
  !isMissing(record?.userId) && !sameId(record?.userId, 0)

export const confirmed = async (text: string) => (await showDialog({ title: '提示', text })).confirm

/** A switch's model over a state code: on is "0", off is "1". */
export const enabledModel = <K extends string>(form: Record<NoInfer<K>, string>, key: K) =>
  computed({ get: () => form[key] === '0', set: (isOn) => (form[key] = isOn ? '0' : '1') })

/** Returns the save function of a register form. On success it resolves with true and goes back. */
export function useSave() {
  const leaveLater = useLeaveLater()

  return async (request: () => Promise<{ code: number }>, { stays = false } = {}) => {
    const options = { loading: submitting, done: '提交成功！', failed: '提交失败！' }
    if (!(await send(request, options))) return false
    if (!stays) return leaveLater()
    refreshPages()
    return true
  }
}

/** The list of staff, accounts or vehicles. Every refresh clears its filters. */
export function useRegister<T, F extends Record<string, string>>(
  blankFilters: () => F,
  load: (query: Params) => Promise<ListReply<T>>,
  fixedQuery: () => Params = () => ({}),
) {
  const filters = useFilters(blankFilters)
  const list = usePagedList({
    query: () => ({ ...fixedQuery(), ...filters.applied.value }),
    load,
    beforePullDown: filters.clear,
    beforeRefresh: filters.clear,
  })

  /** The model of a filter outside the drawer, which applies at once. */
  const quickFilter = (key: keyof F) =>
    computed<string>({
      get: () => filters.applied.value[key]!,
      set: (value) => filters.set({ [key]: value } as Partial<F>),
    })

  async function refresh(delay = 0) {
    await wait(delay)
    filters.clear()
    await list.refresh()
  }

  async function remove(question: string, request: () => Promise<{ code: number }>) {
    if (!(await confirmed(question))) return
    const options = { loading: submitting, done: '删除成功！', failed: '删除失败' }
    if (await send(request, options)) await refresh(1500)
  }

  return { filters, list, quickFilter, refresh, remove }
}

import { computed, readonly, ref, shallowRef } from 'vue'
import { logUnexpected } from '@/api/failures'
import {
  navigateBack,
  type PagePath,
  pageStack,
  replacePage,
  topPage,
  usePage,
} from '@/runtime/pages'
import type { QueryInput } from '@/runtime/query'
import { refreshPages } from '@/runtime/refreshPages'
import { useTimers, wait } from '@/runtime/timers'

/**
 * Runs `work` once however often it is tapped: locked from the first tap until `work` ends,
 * dialogs included. When `work` returns true the page is leaving, and the lock stays.
 */
export function useSubmit<A extends unknown[]>(work: (...args: A) => Promise<unknown>) {
  const isBusy = ref(false)

  async function submit(...args: A): Promise<void> {
    if (isBusy.value) return
    isBusy.value = true
    let isLeaving = false
    try {
      isLeaving = (await work(...args)) === true
    } catch (error) {
      logUnexpected(error)
    } finally {
      isBusy.value = isLeaving
    }
  }

  return { submit, isBusy: readonly(isBusy) }
}

/**
 * Waits for a reload, and at least half a second. Await it in `useSubmit` after an action whose
 * button moves or goes, so that a double tap cannot hit what takes its place.
 */
export const withPause = (reload: Promise<unknown> | undefined): Promise<unknown> =>
  Promise.all([reload, wait(500)])

/**
 * For a form that stays open after a save and may be changed and sent again. `records` returns
 * what the form holds; `isSaved` is true while any of it is the same as at the last save.
 */
export function useSaved(records: () => readonly unknown[]) {
  const keysOf = (list: readonly unknown[]) => list.map((record) => JSON.stringify(record))
  const savedKeys = shallowRef<string[]>([])
  const isSaved = computed(
    () =>
      savedKeys.value.length > 0 && keysOf(records()).some((key) => savedKeys.value.includes(key)),
  )

  /** Pass what was sent if the user could type while the request was running. */
  function markSaved(sent = records()) {
    savedKeys.value = keysOf(sent)
  }

  return { isSaved, markSaved }
}

/** Goes back after a change. The pages beneath reload when they are shown. */
export async function goBack(count = 1): Promise<void> {
  refreshPages(topPage.value)
  await navigateBack(count)
}

/**
 * Leaves a finished page for `path`: goes back to it and refreshes it if it is open beneath,
 * otherwise opens it in place of this page.
 */
export async function returnTo(path: PagePath, query?: QueryInput): Promise<void> {
  refreshPages(topPage.value)
  const at = pageStack.slice(0, -1).findLastIndex((page) => page.path === path)
  if (at < 0) replacePage(path, query)
  else await navigateBack(pageStack.length - 1 - at)
}

/**
 * Returns a function that leaves the page after a delay, so that a toast can be read. It does
 * nothing if the page is no longer on top by then; the pages beneath reload in any case. Return its
 * result from `useSubmit`'s work.
 */
export function useLeaveLater() {
  const page = usePage()
  const { after } = useTimers()

  return (ms = 1500, then: () => unknown = () => navigateBack()): true => {
    refreshPages(page)
    after(ms, () => {
      if (topPage.value === page) void then()
    })
    return true
  }
}

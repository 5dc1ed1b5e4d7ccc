import { readonly, ref } from 'vue'
import { emitEvent } from '@/runtime/events'
import {
  navigateBack,
  pageStack,
  replacePage,
  topPage,
  usePage,
  type PagePath,
} from '@/runtime/pages'
import { useTimers } from '@/runtime/timers'

/**
 * A submit that runs once however often it is tapped: locked from the first tap, questions and
 * gates included, until `work` has ended. Work that answers true has succeeded and is leaving the
 * page, so the lock stays.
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
      // A refused request has shown its notice already; only a fault of ours is news.
      if (error instanceof Error) console.warn(error)
    } finally {
      isBusy.value = isLeaving
    }
  }

  return { submit, isBusy: readonly(isBusy) }
}

async function goBack(): Promise<void> {
  const below = await navigateBack()
  if (below?.methods.has('refresh')) below.call('refresh')
  else emitEvent('refreshPage')
}

/** Leaves a finished page for a list: back to it where it stands beneath, else in place of the page. */
export async function returnTo(list: PagePath): Promise<void> {
  if (pageStack.at(-2)?.path === list) await goBack()
  else replacePage(list)
}

/**
 * Goes on in a while, so that a notice can be read: back one page, whose `refresh` is called, or
 * whatever `then` does. It lapses when the page is no longer on top by then.
 */
export function useLeaveLater() {
  const page = usePage()
  const { after } = useTimers()

  return (then: () => unknown = goBack, ms = 1500): true => {
    after(ms, () => {
      if (topPage.value === page) void then()
    })
    return true
  }
}

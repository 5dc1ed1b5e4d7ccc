import { returnTo } from '@/composables/useSubmit'
import { navigateBack, pageStack, replacePage } from '@/runtime/pages'

export const folder = '/pages/system/common/work/transferInformation'

export const transferTabs = { register: 0, waiting: 1, records: 2, tracks: 3 }

/** The storage key under which the selected loads are handed to the choice of a unit. */
export const selectedLoadsKey = 'generationIds'

/** Reopens the tab page, replacing the open one and the pages above it. */
export async function openTransferTab(tab: keyof typeof transferTabs): Promise<void> {
  const path = `${folder}/transferIndex` as const
  const at = pageStack.findLastIndex((page) => page.path === path)
  const above = at < 0 ? 0 : pageStack.length - 1 - at
  if (above) await navigateBack(above)
  replacePage(path, { current: transferTabs[tab] })
}

export const openTransferStart = () => returnTo(`${folder}/index`)

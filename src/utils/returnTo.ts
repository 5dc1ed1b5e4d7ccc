import { navigateBack, openPage, pageStack, type PagePath } from '@/runtime/pages'
import type { QueryInput } from '@/runtime/query'

/** Goes back to a page that is open beneath, and opens it only when it is not. */
export async function returnTo(path: PagePath, query?: QueryInput): Promise<void> {
  const at = pageStack.findLastIndex((page) => page.path === path)
  if (at < 0) openPage(path, query)
  else await navigateBack(pageStack.length - 1 - at)
}

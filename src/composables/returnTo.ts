import { navigateBack, pageStack, replacePage, type PagePath } from '@/runtime/pages'
import type { QueryInput } from '@/runtime/query'

/** Goes back to a page that is open beneath; where it is not, it takes the place of this one. */
export async function returnTo(path: PagePath, query?: QueryInput): Promise<void> {
  const at = pageStack.findLastIndex((page) => page.path === path)
  if (at < 0) replacePage(path, query)
  else await navigateBack(pageStack.length - 1 - at)
}

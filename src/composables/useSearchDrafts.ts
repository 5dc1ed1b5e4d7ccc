import { inject, onScopeDispose } from 'vue'
import { type Page, pageKey } from '@/runtime/pages'

interface SearchDraft {
  /** Makes the typed text the keyword. */
  apply: () => void
  /** Shows the keyword again in place of the typed text. */
  discard: () => void
}

const draftsByPage = new WeakMap<Page, Set<SearchDraft>>()

function pageDrafts(): Set<SearchDraft> {
  const page = inject(pageKey, undefined)
  if (!page) return new Set()
  if (!draftsByPage.has(page)) draftsByPage.set(page, new Set())
  return draftsByPage.get(page)!
}

/** Lets a search box take part in `useSearchDrafts`. */
export function registerSearchDraft(draft: SearchDraft): void {
  const drafts = pageDrafts()
  drafts.add(draft)
  onScopeDispose(() => drafts.delete(draft))
}

/**
 * The text typed into this page's search boxes and not yet confirmed. A paged list applies it
 * whenever it reloads. A page that clears its keyword discards it too.
 */
export function useSearchDrafts(): SearchDraft {
  const drafts = pageDrafts()
  return {
    apply: () => drafts.forEach((draft) => draft.apply()),
    discard: () => drafts.forEach((draft) => draft.discard()),
  }
}

import type { CatalogueWaste } from '@/api/wasteListApi'
import { searchKeyWordList } from './common'

/** Chinese words are looked for among the aliases, anything else among the codes. */
export function searchWastes(wastes: readonly CatalogueWaste[], keyword: string): CatalogueWaste[] {
  const text = keyword.trim()
  if (!text) return []
  return searchKeyWordList(wastes, text, /^[\u4e00-\u9fa5]+$/.test(text) ? 'aliasName' : 'code')
}

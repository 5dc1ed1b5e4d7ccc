import type { ListedWaste } from '@/api/wasteListApi'
import { searchKeyWordList } from '@/utils/common'

/** Chinese words are looked for among the aliases, anything else among the codes. */
export function searchWastes(wastes: readonly ListedWaste[], keyword: string): ListedWaste[] {
  const text = keyword.trim()
  if (!text) return []
  return searchKeyWordList(wastes, text, /^[\u4e00-\u9fa5]+$/.test(text) ? 'aliasName' : 'code')
}

import type { ListedWaste } from '@/api/knowledge/wasteListApi'
import { searchKeyWordList } from '@/utils/common'

/** Searches the aliases for a Chinese keyword, and the codes for any other. */
export function searchWastes(wastes: readonly ListedWaste[], keyword: string): ListedWaste[] {
  const text = keyword.trim()
  if (!text) return []
  return searchKeyWordList(wastes, text, /^[\u4e00-\u9fa5]+$/.test(text) ? 'aliasName' : 'code')
}

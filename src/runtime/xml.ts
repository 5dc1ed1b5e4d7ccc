/** Parses an XML list: each `item` child of the root becomes a flat record of strings. */
export function readXmlList(text: string, item: string): Record<string, string>[] | null {
  const parsed = new DOMParser().parseFromString(text.trim(), 'application/xml')
  if (parsed.querySelector('parsererror')) throw new Error('服务器返回的内容无法识别，请稍后再试。')
  const root = parsed.documentElement
  if (!root.children.length && !root.textContent?.trim()) return null
  return [...root.children]
    .filter((child) => child.tagName === item)
    .map((child) => {
      const record: Record<string, string> = {}
      for (const field of child.children) record[field.tagName] ??= field.textContent?.trim() ?? ''
      return record
    })
}

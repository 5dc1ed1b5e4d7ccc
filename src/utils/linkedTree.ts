import { looselyEqual } from './common'

/** An entry of linked levels; one without children ends its path. */
export interface TreeEntry {
  text: string
  value: string | number
  children?: readonly TreeEntry[] | undefined
}

type Raw = object
const read = (entry: Raw, key: string) => (entry as Record<string, unknown>)[key]

/** A server's tree as linked options; the entries keep their own fields. */
export function dealTree<T extends Raw>(
  entries: readonly T[] | null | undefined,
  textKey: string,
  valueKey: string,
  childrenKey = 'children',
): (T & TreeEntry)[] {
  return (entries ?? []).map((entry) => {
    const children = read(entry, childrenKey)
    return {
      ...entry,
      text: String(read(entry, textKey) ?? ''),
      value: read(entry, valueKey) as string,
      children: Array.isArray(children)
        ? dealTree(children as T[], textKey, valueKey, childrenKey)
        : undefined,
    }
  })
}

/** Puts an entry for the whole in front of the children of each first-level entry. */
export const withAll = (tree: readonly TreeEntry[], text = '全部', value: string | number = 0) =>
  tree.map((entry) =>
    entry.children?.length
      ? { ...entry, children: [{ text, value }, ...entry.children] }
      : { ...entry },
  )

/** The entries that a path of values names, as far as the tree knows them. */
export function entriesOf(tree: readonly TreeEntry[], values: readonly unknown[]): TreeEntry[] {
  const path: TreeEntry[] = []
  let level: readonly TreeEntry[] | undefined = tree
  for (const value of values) {
    const entry: TreeEntry | undefined = level?.find((one) => looselyEqual(one.value, value))
    if (!entry) break
    path.push(entry)
    level = entry.children
  }
  return path
}

/** The path of values to the first entry with this value, for records that keep only the last one. */
export function pathTo(tree: readonly TreeEntry[], value: unknown): TreeEntry['value'][] {
  for (const entry of tree) {
    if (looselyEqual(entry.value, value)) return [entry.value]
    const below = pathTo(entry.children ?? [], value)
    if (below.length) return [entry.value, ...below]
  }
  return []
}

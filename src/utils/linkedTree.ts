import { looselyEqual } from './common'

/** A node of a cascading picker; one without children is a leaf. */
export interface TreeEntry {
  text: string
  value: string | number
  children?: readonly TreeEntry[] | undefined
}

type Raw = object
const read = (entry: Raw, key: string) => (entry as Record<string, unknown>)[key]

/** Maps a server tree to picker nodes, keeping each entry's own fields. */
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

/** Prepends an "all" entry to the children of each first-level node. */
export const withAll = (tree: readonly TreeEntry[], text = '全部', value: string | number = 0) =>
  tree.map((entry) =>
    entry.children?.length
      ? { ...entry, children: [{ text, value }, ...entry.children] }
      : { ...entry },
  )

/** Returns the nodes along a path of values, as far as they exist. */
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

/**
 * Returns the path of values to the first entry with this value, for records that store only the
 * leaf.
 */
export function pathTo(tree: readonly TreeEntry[], value: unknown): TreeEntry['value'][] {
  for (const entry of tree) {
    if (looselyEqual(entry.value, value)) return [entry.value]
    const below = pathTo(entry.children ?? [], value)
    if (below.length) return [entry.value, ...below]
  }
  return []
}

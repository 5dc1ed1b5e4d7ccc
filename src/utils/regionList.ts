export interface Region {
  text: string
  /** The region code. */
  value: string
  children?: Region[]
}

let tree: Promise<Region[]> | undefined

/** Loads provinces with their cities and districts on demand, since the list is large. */
export function cityList(): Promise<Region[]> {
  tree ??= import('@vant/area-data')
    .then(({ useCascaderAreaData }) => useCascaderAreaData())
    .catch((error: unknown) => {
      tree = undefined
      throw error
    })
  return tree
}

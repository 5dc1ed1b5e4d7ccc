export interface Region {
  text: string
  /** The region code. */
  value: string
  children?: Region[]
}

let tree: Promise<Region[]> | undefined

/** The provinces with their cities and districts: a heavy list, so it comes when it is asked for. */
export function cityList(): Promise<Region[]> {
  tree ??= import('@vant/area-data')
    .then(({ useCascaderAreaData }) => useCascaderAreaData())
    .catch((error: unknown) => {
      tree = undefined
      throw error
    })
  return tree
}

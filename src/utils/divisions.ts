export interface Divisions {
  province: string
  city: string
  district: string
}

const alone = /^(?:(?:北京|天津|重庆|上海)市|(?:香港|澳门)特别行政区)/
const province = /^.+?(?:省|自治区)/
// Names such as 广州市, 沙市区 and 某某小区 contain the suffix of another level.
const cityAndDistrict =
  /^(.+?(?:市|州(?!市)|盟|地区|特别行政区))(.*?(?:[^小社]区|.县|.旗(?!区)|.市(?!区)))/

/**
 * Parses province, city and district from a full address; returns undefined if there is no match.
 */
export function divisionsOf(address: string): Divisions | undefined {
  const standsAlone = alone.exec(address)?.[0]
  const first = standsAlone ?? province.exec(address)?.[0]
  if (!first) return undefined
  const [, city, district] =
    cityAndDistrict.exec(standsAlone ? address : address.slice(first.length)) ?? []
  return city && district ? { province: first, city, district } : undefined
}

/** Joins the parts of an address. A municipality is both province and city, but is named once. */
export const addressText = (...parts: readonly (string | null | undefined)[]): string =>
  parts.filter((part, at) => part !== parts[at - 1]).join('')

import type { UnitFormData } from '@/api/oil/oilUnitApi'
import { divisionsOf } from '@/utils/divisions'
import type { Region } from '@/utils/regionList'
import { textOf } from '@/utils/serverData'
import { withRegionCodes } from './oilLists'

export const blankUnitForm = () => ({
  companyName: '',
  companyUser: '',
  companyPhone: '',
  agent: '',
  routeid: '',
  companyLng: '',
  companyLat: '',
  region: [] as string[],
  address: '',
  companyData: '',
  gatePhotos: [] as string[],
  drumPhotos: [] as string[],
})
export type UnitForm = ReturnType<typeof blankUnitForm>

export const mostDrumPhotos = 5

/** The server's mark of an empty picture slot. */
const noPhoto = '/mobile/images/pho.png'
export const realPhotos = (paths: readonly string[] | null | undefined) =>
  (paths ?? []).filter((path) => path && path !== noPhoto)

const isBetween = (value: string, low: number, high: number) =>
  Number(value) >= low && Number(value) <= high

/**
 * The server swaps the coordinates. China's coordinate ranges reveal a response that is not
 * swapped.
 */
function coordinatesOf(data: UnitFormData) {
  const [lng, lat] = [textOf(data.companyLat), textOf(data.companyLng)]
  const isSwapped = isBetween(lng, 3, 54) && isBetween(lat, 73, 136)
  return isSwapped ? { companyLng: lat, companyLat: lng } : { companyLng: lng, companyLat: lat }
}

export const unitFormOf = (data: UnitFormData): UnitForm => ({
  companyName: textOf(data.companyName),
  companyUser: textOf(data.contactName),
  companyPhone: textOf(data.contactPhone),
  agent: textOf(data.agent),
  routeid: textOf(data.areaPath),
  ...coordinatesOf(data),
  region: [data.provinceId, data.cityId, data.areaId].map(textOf),
  address: textOf(data.address),
  companyData: textOf(data.companyData),
  gatePhotos: realPhotos(data.gatePhotos).slice(0, 1),
  drumPhotos: realPhotos(data.phoneImgs),
})

/** Returns the message for the first required field that is empty. */
export function validateUnit(form: UnitForm): string | undefined {
  const required = [
    ['单位名称', form.companyName],
    ['联系人', form.companyUser],
    ['联系电话', form.companyPhone],
    ['代理商', form.agent],
    ...[0, 1, 2].map((level) => ['所在地区', form.region[level]]),
    ['所在地址', form.address],
  ]
  const label = required.find(([, value]) => !value?.trim())?.[0]
  return label && `请先填写${label}!`
}

/** Builds the request body. `fileNames` holds, by path, the names of the pictures just uploaded. */
export function unitBody(dataid: string, form: UnitForm, fileNames: ReadonlyMap<string, string>) {
  const {
    gatePhotos: [companyPhoto = ''],
    drumPhotos,
    ...fields
  } = withRegionCodes(form)
  const slots: Record<string, string> = {}
  for (let slot = 1; slot <= mostDrumPhotos; slot++) {
    const path = drumPhotos[slot - 1] ?? ''
    slots[`CompanyImgList${slot}`] = path
    slots[`uploadImg1${slot}`] = fileNames.get(path) ?? ''
  }
  return {
    dataid,
    ...fields,
    ...slots,
    companyPhoto,
    uploadImg21: fileNames.get(companyPhoto) ?? '',
  }
}

/** Returns the codes of the levels found in an address, or undefined when it names no region. */
export function regionOfAddress(address: string, tree: readonly Region[]): string[] | undefined {
  const names = divisionsOf(address)
  if (!names) return undefined
  const codes: string[] = []
  let level = tree
  for (const name of [names.province, names.city, names.district]) {
    const found = level.find(({ text }) => text === name)
    if (!found) break
    codes.push(found.value)
    level = found.children ?? []
  }
  return codes
}

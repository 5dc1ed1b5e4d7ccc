import { type RecyclerRegistration, tenantCode } from '@/api/market/jointRecycleApi'
import { isMobile } from '@/utils/phoneNumbers'

export const newRecycler = (): RecyclerRegistration => ({
  name: '',
  phoneId: '',
  plateNum: '',
  plateType: '',
  wareHouseIds: [],
  wasteIds: [],
  cityCode: '',
  cityName: '',
  address: '',
  platePhoto: '',
  avatar: '',
  tenantCode,
})

const province = '[京津沪渝冀豫云辽黑湘皖鲁新苏浙赣鄂桂甘晋蒙陕吉闽贵粤青藏川宁琼港澳台]'
/** An ordinary plate, or a new-energy one with its letter before or after the five characters. */
const plate = new RegExp(`^${province}[A-Z]([DF]?[A-HJ-NP-Z\\d]{5}|[A-HJ-NP-Z\\d]{5}[DF])$`)

export const isPlate = (text: string) => plate.test(text)

/** Returns the first error message of an application. */
export function validateRecycler(form: RecyclerRegistration): string | undefined {
  const { name, phoneId, plateNum, wareHouseIds, wasteIds, cityCode } = form
  if ([name, phoneId, plateNum, wareHouseIds, wasteIds, cityCode].some((one) => !one.length)) {
    return '必填项不能为空！'
  }
  if (!isMobile(phoneId)) return '请输入正确的手机号！'
  if (!isPlate(plateNum)) return '请输入正确的车牌号！'
  return undefined
}

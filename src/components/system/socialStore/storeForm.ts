import type { SocialStore, StoreKind, StoreOil } from '@/api/socialStore/socialStoreApi'
import { identityCard } from '@/components/system/account/registration'
import { isMobile } from '@/utils/phoneNumbers'
import { fillForm, type Id, isOneOf, pickFields, type Served, textOf } from '@/utils/serverData'

export const storeKinds: readonly { text: string; value: StoreKind }[] = [
  { text: '废铅蓄电池', value: 'DC' },
  { text: '废矿物油', value: 'FY' },
  { text: '废铅蓄电池和废矿物油', value: 'FYDC' },
]

const wasteCodes: Record<StoreKind, readonly string[]> = {
  DC: ['243-001-31'],
  FY: ['900-214-08'],
  FYDC: ['243-001-31', '900-214-08'],
}

export const emptyDrum = (): StoreOil => ({
  oilId: '',
  oilIemi: '',
  iccid: '',
  oilSn: '',
  oilCapacity: '',
  oilCapacityLabel: '',
  oilHight: '',
  oilQuantityType: '',
  oilQuantityTypeLabel: '',
  agent: '',
  agentLabel: '',
  status: '',
  statusLabel: '',
  oilPositionList: [],
  remark: '',
})

const emptyStore = {
  companyName: '',
  cardType: 'YYZZ' as SocialStore['cardType'],
  licenseNumber: '',
  legalCard: '',
  nickName: '',
  phonenumber: '',
  province: '',
  city: '',
  district: '',
  businessAddress: '',
  longitude: '' as string | number,
  latitude: '' as string | number,
  gatePhoto: '',
  socialType: '01',
  accountType: 'DC' as StoreKind,
  wasteCode: '',
  wasteRelationId: '',
  oilList: [] as StoreOil[],
}

export type StoreForm = typeof emptyStore

/** Returns the form for a stored or a new store. The drums of a stored one are edited elsewhere. */
export const storeForm = (store?: Served<SocialStore>): StoreForm => ({
  ...fillForm(emptyStore, store),
  ...pickFields(store, ['latitude', 'longitude']),
  socialType: '01',
  oilList: [],
})

export type HeldCode = Served<{ id: Id; wasteCode: string }>

/** Returns the company's waste codes that fit the store's kind. */
export const codesFor = <T extends HeldCode>(kind: StoreKind, held: readonly T[]): T[] =>
  held.filter((one) => isOneOf(one.wasteCode, wasteCodes[kind] ?? []))

/** Returns the store's code fields: one code per kind of waste, joined by commas. */
export function chosenCodes(kind: StoreKind, held: readonly HeldCode[]) {
  const fits = codesFor(kind, held)
  const chosen = kind === 'FYDC' ? fits : fits.slice(0, 1)
  return {
    wasteRelationId: chosen.map((one) => one.id).join(','),
    wasteCode: chosen.map((one) => one.wasteCode).join(','),
  }
}

/** A new identity number must be valid; the one of a `stored` store may have any format. */
export const validateIdentity = (
  { cardType, legalCard }: StoreForm,
  stored?: Served<SocialStore>,
): string => {
  const isTyped = !!legalCard && legalCard !== textOf(stored?.legalCard)
  return cardType === 'SFZ' && isTyped && !identityCard.test(legalCard)
    ? '请输入正确的身份证号！'
    : ''
}

/** Returns the first validation message, or "". */
export function validateStore(form: StoreForm, stored?: Served<SocialStore>): string {
  const { companyName, businessAddress, accountType, wasteRelationId, phonenumber } = form
  if (!companyName.trim() || !businessAddress || !accountType || !wasteRelationId) {
    return '单位信息必填项不能为空！'
  }
  if (!form.gatePhoto) return '门头照片不能为空！！'
  const hasTypedPhone = !!phonenumber && phonenumber !== textOf(stored?.phonenumber)
  if (hasTypedPhone && !isMobile(phonenumber)) return '请输入正确的联系人电话号码！'
  const isComplete = form.oilList.every((drum) => drum.oilIemi && drum.oilSn)
  return validateIdentity(form, stored) || (isComplete ? '' : '请选择SN或者IMEI！')
}

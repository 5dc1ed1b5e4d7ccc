import type { SocialStore, StoreKind, StoreOil } from '@/api/socialStoreApi'
import { identityCard, mobile } from '@/components/system/account/registration'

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

/** What the form edits, of a store or for a new one. Its drums are changed elsewhere. */
export function storeForm(store: Partial<SocialStore> = {}): StoreForm {
  const fields = Object.entries(emptyStore).map(([key, empty]) => [
    key,
    store[key as keyof StoreForm] ?? empty,
  ])
  return { ...(Object.fromEntries(fields) as StoreForm), socialType: '01', oilList: [] }
}

export interface HeldCode {
  id: string
  wasteCode: string
}

/** Those of the company's waste codes that fit what the store hands over. */
export const codesFor = <T extends HeldCode>(kind: StoreKind, held: readonly T[]): T[] =>
  held.filter((one) => wasteCodes[kind].includes(one.wasteCode))

/** The codes as the store's record names them; a store with one kind of waste has one. */
export function chosenCodes(kind: StoreKind, held: readonly HeldCode[]) {
  const fits = codesFor(kind, held)
  const chosen = kind === 'FYDC' ? fits : fits.slice(0, 1)
  return {
    wasteRelationId: chosen.map((one) => one.id).join(','),
    wasteCode: chosen.map((one) => one.wasteCode).join(','),
  }
}

/** The first thing that keeps the store from being saved. */
export function storeFault(form: StoreForm): string {
  const { companyName, businessAddress, accountType, wasteRelationId } = form
  if (!companyName.trim() || !businessAddress || !accountType || !wasteRelationId) {
    return '单位信息必填项不能为空！'
  }
  if (!form.gatePhoto) return '门头照片不能为空！！'
  if (form.phonenumber && !mobile.test(form.phonenumber)) return '请输入正确的联系人电话号码！'
  if (form.cardType === 'SFZ' && form.legalCard && !identityCard.test(form.legalCard)) {
    return '请输入正确的身份证号！'
  }
  const isComplete = form.oilList.every((drum) => drum.oilIemi && drum.oilSn)
  return isComplete ? '' : '请选择SN或者IMEI！'
}

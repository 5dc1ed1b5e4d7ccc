import { Role } from '../../../src/utils/roles'
import { forbid } from '../core/access'
import { refuse } from '../core/engine'
import { type Account, accounts, companies, type Company } from './accounts'

/** A company that stores waste: a producer or a plant. */
export interface Site extends Company {
  licenseNumber: string
  city: string
  district: string
  street: string
  /** City, district and street together. */
  address: string
  lat: number
  lng: number
  contact: string
  contactPhone: string
}

export interface Receiver extends Site {
  /** Number of the hazardous-waste operating permit. */
  permit: string
  /** Tonnes per contract, by the waste categories that the permit covers ("49" for HW49). */
  limits: Record<string, number>
  branches: { id: string; name: string; address: string; latitude: number; longitude: number }[]
}

type Place = [city: string, district: string, street: string, lat: number, lng: number]

function site(company: Company, place: Place, contact: string, contactPhone: string): Site {
  const [city, district, street, lat, lng] = place
  const { companyId } = company
  return {
    ...company,
    licenseNumber: `911101${companyId}MA0CF${companyId}X`,
    city,
    district,
    street,
    address: city + district + street,
    lat,
    lng,
    contact,
    contactPhone,
  }
}

const unit = (companyId: string, companyName: string, companyType = 'CF') => ({
  companyId,
  companyName,
  companyType,
})

/** Only 201 and 202 have accounts. 203 and 204 lie on the same latitude. */
// prettier-ignore
export const producers: Site[] = [
  site(companies.producer, ['北京市', '大兴区', '机电路8号', 39.762, 116.345], '何建平', '13800000021'),
  site(companies.secondProducer, ['北京市', '大兴区', '荣华南路15号', 39.789, 116.517], '吕倩', '13800000022'),
  site(unit('203', '永泰电源科技有限公司'), ['北京市', '通州区', '张家湾工业区6号', 39.85, 116.705], '郭永强', '13900002203'),
  site(unit('204', '瑞康检测技术有限公司'), ['北京市', '丰台区', '海鹰路9号', 39.85, 116.292], '苏婉', '13900002204'),
  site(unit('205', '广西邕江汽车配件有限公司'), ['南宁市', '江南区', '星光大道68号', 22.781, 108.312], '韦志明', '13900002205'),
  site(unit('206', '崇左左江糖机有限公司'), ['崇左市', '江州区', '工业大道21号', 22.405, 107.365], '农海燕', ''),
]

// prettier-ignore
export const receivers: Receiver[] = [
  {
    ...site(companies.disposal, ['北京市', '大兴区', '环保园3号', 39.668, 116.421], '严俊', '13800000042'),
    permit: 'BJ110112402',
    limits: { '08': 60, '09': 60, '12': 20, '17': 20, '31': 200, '34': 5, '49': 60 },
    branches: [
      { id: '40201', name: '清源一号暂存点', address: '北京市大兴区环保园3号东门', latitude: 39.669, longitude: 116.425 },
      { id: '40202', name: '清源房山分厂', address: '北京市房山区循环产业园2号', latitude: 39.651, longitude: 116.083 },
    ],
  },
  {
    ...site(companies.recycler, ['北京市', '通州区', '再生路12号', 39.772, 116.668], '曹阳', '13800000041'),
    permit: 'BJ110111401',
    limits: { '08': 80, '17': 25, '31': 400, '49': 25 },
    branches: [
      { id: '40101', name: '中再通州收集点', address: '北京市通州区再生路12号北院', latitude: 39.775, longitude: 116.669 },
    ],
  },
  {
    ...site(unit('403', '燕山固废安全填埋有限公司', 'CZ'), ['北京市', '房山区', '窦店镇亚新路33号', 39.655, 116.071], '段志刚', '13900004403'),
    permit: 'BJ110111403',
    limits: { '18': 300, '31': 100, '49': 100 },
    branches: [],
  },
]

/** Represents any carrier outside the platform; the dispatcher types its details. */
export const outsideCarrierId = '399'

// prettier-ignore
export const carriers = [
  { id: '301', name: companies.transport.companyName, contact: '施大勇', mobile: '13800000031', address: '北京市通州区物流园东路18号', lat: 39.868, lng: 116.672 },
  { id: '302', name: '京运特种物流有限公司', contact: '段鹏', mobile: '13900003302', address: '北京市大兴区黄村镇兴业路6号', lat: 39.741, lng: 116.331 },
  { id: outsideCarrierId, name: '其他运输单位', contact: '', mobile: '', address: '', lat: null, lng: null },
]

export const sites: Site[] = [...producers, ...receivers]

export const siteOf = (companyId: unknown) =>
  sites.find((one) => one.companyId === String(companyId)) ?? refuse('单位不存在')

export const receiverOf = (companyId: unknown) =>
  receivers.find((one) => one.companyId === String(companyId))

/** Returns the tonnes of a waste that a receiver's contract allows; undefined if it may not take it. */
export const contractWeightOf = (receiver: Receiver, wasteCode: string) =>
  receiver.limits[wasteCode.slice(-2)]

export const mayTake = (receiver: Receiver, wastes: readonly { wasteCode: string }[]) =>
  wastes.every(({ wasteCode }) => contractWeightOf(receiver, wasteCode))

export const contractCodeOf = (producerId: string, receiver: Receiver) =>
  `HT-${receiver.companyId}-${producerId}`

/** Whoever performs a step: an account, or the contact person of a company without one. */
export type Actor = Pick<Account, 'id' | 'nickName' | 'phonenumber' | 'roles' | 'company'>

export const hasAccounts = (companyId: string) =>
  accounts.rows.some((one) => one.company.companyId === companyId)

export function contactOf(companyId: string): Actor {
  const company = siteOf(companyId)
  return {
    id: '',
    nickName: company.contact,
    phonenumber: company.contactPhone,
    roles: [`${company.companyType.toLowerCase()}_admin`],
    company,
  }
}

/** Refuses unless the actor's acting role is one of these. */
export function requireRole({ roles }: Actor, ...allowed: string[]): void {
  if (!allowed.includes(roles[0] ?? '')) forbid()
}

export const plantRoles = [Role.recyclingPlant, Role.disposalPlant]

import { table, today } from '../core/engine'
import { type Account, accounts, companies } from './accounts'
import { cities, documentPicture, isDriver, staff, staffOf } from './staff'

/** Who can own a collection vehicle: a private person (`contract` 0) or a company (1). */
export const vehicleOwners = [
  {
    companyId: '-1',
    companyName: '个人车辆',
    contract: 0,
    businessRegistrationAddress: '',
    licenseNumber: '',
    contactPerson: '',
    contactPhone: '',
    roadTransportLicenseNumber: '',
  },
  {
    companyId: companies.transport.companyId,
    companyName: companies.transport.companyName,
    contract: 1,
    businessRegistrationAddress: '北京市通州区物流园东路18号',
    licenseNumber: '91110112MA01AS7K2D',
    contactPerson: '施大勇',
    contactPhone: '13800000031',
    roadTransportLicenseNumber: '京交运管许可货字110112004567',
  },
]

export interface Vehicle {
  id: string
  /** Whose register holds the vehicle: the collection business's or the transport company's. */
  companyId: string
  carNum: string
  /** Trailer plate. */
  carNumHang: string
  carModel: string
  /** "PHC" ordinary goods, "WHC" hazardous goods. */
  approvedDriveModel: string
  /** Tonnes. */
  carLoadCapacity: string
  insuranceValidityStart: string
  insuranceValidityEnd: string
  annualReviewTime: string
  /** "0" enabled, "1" disabled. */
  carState: string
  isInRepair: boolean
  imageDriving: string
  imageOperation: string
  /** The owner, an entry of `vehicleOwners`. */
  transportCompanyId: string
  contract: number
  companyName: string
  address: string
  licenseNumber: string
  roadTransportLicenseNumber: string
  /** The private owner, or the owning company's contact. */
  driver: string
  driverIdCard: string
  driverPhone: string
  cityCode: string
  /** Staff ids of a transport company's crew. Collectors are bound through `Account.carNum`. */
  crewIds: string[]
}

export const ownerFields = (owner: (typeof vehicleOwners)[number]) => ({
  transportCompanyId: owner.companyId,
  contract: owner.contract,
  companyName: owner.companyName,
  address: owner.businessRegistrationAddress,
  licenseNumber: owner.licenseNumber,
  roadTransportLicenseNumber: owner.roadTransportLicenseNumber,
  driver: owner.contactPerson,
  driverIdCard: '',
  driverPhone: owner.contactPhone,
})

type Seed = [id: string, carNum: string, type: 'PHC' | 'WHC', more?: Partial<Vehicle>]

const crewed = (...crewIds: string[]) => ({ companyId: companies.transport.companyId, crewIds })

function ownedBy(staffId: string) {
  const { driver, driverPhone, driverIdCard } = staff.get(staffId)
  return { ...ownerFields(vehicleOwners[0]!), driver, driverPhone, driverIdCard }
}

const seeds = (): Seed[] => [
  ['7101', '京A5D821', 'PHC', { insuranceValidityEnd: today(17) }],
  ['7102', '京A5D822', 'WHC'],
  ['7103', '京A5D823', 'WHC'],
  ['7104', '京A5D891', 'PHC'],
  ['7105', '京A5D895', 'PHC'],
  ['7106', '京A5D896', 'WHC'],
  ['7107', '京A5D892', 'PHC'],
  ['7108', '京N3K217', 'PHC', { ...ownedBy('6021'), cityCode: '131000' }],
  ['7109', '京A5D899', 'PHC', { carState: '1', cityCode: '120000' }],
  ['7201', '京B7F301', 'WHC', { ...crewed('6033', '6035', '6041'), annualReviewTime: today(14) }],
  ['7202', '京B7F302', 'WHC', { ...crewed('6034', '6035', '6042'), carNumHang: '京B2302挂' }],
  ['7203', '京B7F303', 'WHC', crewed('6035', '6037', '6042', '6043')],
  ['7204', '京B7F304', 'WHC', { ...crewed('6034', '6043'), isInRepair: true }],
]

const seedVehicle = ([id, carNum, approvedDriveModel, more]: Seed, at: number): Vehicle => ({
  id,
  companyId: companies.platform.companyId,
  carNum,
  carNumHang: '',
  carModel: approvedDriveModel === 'WHC' ? '重型厢式货车' : '轻型厢式货车',
  approvedDriveModel,
  carLoadCapacity: approvedDriveModel === 'WHC' ? '18' : '4.5',
  insuranceValidityStart: today(-200),
  insuranceValidityEnd: today(165),
  annualReviewTime: today(120 + at * 9),
  carState: '0',
  isInRepair: false,
  imageDriving: documentPicture('行驶证'),
  imageOperation: documentPicture('营运证'),
  ...ownerFields(vehicleOwners[1]!),
  cityCode: cities[0]!.areaCode,
  crewIds: [],
  ...more,
})

export const vehicles = table<Vehicle>(() => seeds().map(seedVehicle))

export const vehicleOf = (carNum: unknown) => vehicles.rows.find((one) => one.carNum === carNum)

export const vehiclesOfCompany = (companyId: string) =>
  vehicles.rows.filter((one) => one.companyId === companyId)

export const collectionVehicles = () => vehiclesOfCompany(companies.platform.companyId)

/** Enabled collection vehicles for a kind: only batteries may travel in an ordinary goods vehicle. */
export function vehiclesFor(accountType: unknown): Vehicle[] {
  const isBattery = String(accountType).toUpperCase() === 'DC'
  return collectionVehicles().filter(
    (one) => one.carState === '0' && (isBattery || one.approvedDriveModel === 'WHC'),
  )
}

export const accountsOn = (vehicle: Vehicle) =>
  accounts.rows.filter((user) => user.carNum === vehicle.carNum)

/** The vehicles that an account may drive: the one it is bound to and those whose crew it is in. */
export function vehiclesOf(user: Account): Vehicle[] {
  const staffId = staffOf(user)?.id ?? ''
  return vehicles.rows.filter((one) => one.carNum === user.carNum || one.crewIds.includes(staffId))
}

export function crewOf(vehicle: Vehicle) {
  const crew = vehicle.crewIds.flatMap((id) => staff.find(id) ?? [])
  return { drivers: crew.filter(isDriver), escorts: crew.filter((one) => !isDriver(one)) }
}

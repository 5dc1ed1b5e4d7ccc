/*
 * Holds the staff registers of the collection business and the transport company in one table, and
 * answers who manages which city and who may use the office functions. Short seeds are expanded
 * into full records by seedStaff, then employedBy stamps the employer on them. A person is linked
 * to a log-in account by phone number when the record is built, and by userId afterwards. Office
 * checks and business managers are derived from accounts, not from the staff table.
 */
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import { refuse, table, today, when } from '../core/engine'
import { seedFile } from '../core/files'
import { type Account, accountOf, accounts, companies } from './accounts'

/** The cities by which staff and vehicles are managed; only the first has stores. */
export const cities = [
  { areaCode: '110000', areaName: '北京市' },
  { areaCode: '120000', areaName: '天津市' },
  { areaCode: '131000', areaName: '廊坊市' },
]

/**
 * Staff takes its fields from this object, so a field added here becomes part of every record,
 * with this value unless the seed step sets it.
 */
export const blankStaff = {
  /** "0" internal, "1" external. */
  type: '0',
  /** Codes of the dictionary "personnel_type", joined by commas. */
  personnelType: '5',
  driver: '',
  driverPhone: '',
  driverIdCard: '',
  /** "0" enabled, "1" disabled. */
  state: '0',
  isCreateContract: 'N',
  licenseValidityImg: '',
  licenseValidityPeriodStart: '',
  licenseValidityPeriod: '',
  riskImg: '',
  professionalValidityPeriodImg: '',
  professionalValidityPeriodStart: '',
  professionalValidityPeriod: '',
  bothImg: '',
  bankCard: '',
  bankName: '',
  address: '',
  idCardFront: '',
  idCardBack: '',
  bankCardFront: '',
}

export type Staff = typeof blankStaff & {
  id: string
  /** Whose register holds the person: the collection business's or the transport company's. */
  companyId: string
  companyName: string
  /** Id of the person's log-in account; "" for none. */
  userId: string
  cityCode: string
  createTime: string
}

/** A sample photo of a document. */
export const documentPicture = (caption: string) => seedFile(`${caption}.png`).url

/**
 * The last element overrides whatever seedStaff works out, but not the employer, which is added
 * afterwards.
 */
type Seed = [id: string, phone: string, name: string, personnelType: string, more?: Partial<Staff>]

const expiresIn = (days: number) => ({ licenseValidityPeriod: today(days) })
const external = { type: '1' }

/**
 * A function, so that the expiry dates are counted from the day the table is filled and not from
 * the moment the module loads.
 */
const collectionSeeds = (): Seed[] => [
  ['6001', '13800000001', '王志强', '5', expiresIn(5)],
  ['6002', '13800000002', '刘建军', '4', expiresIn(12)],
  ['6003', '13800000003', '赵海波', '3', expiresIn(26)],
  ['6004', '13800000091', '谢全能', '4'],
  ['6005', '13800000092', '邹新', '5', { bankCard: '', bankName: '', bankCardFront: '' }],
  ['6006', '13800000093', '石磊', '4'],
  ['6007', '13800000094', '常顺', '5', { state: '1' }],
  ['6011', '13700000011', '马建国', '2'],
  ['6012', '13700000012', '高磊', '2'],
  ['6013', '13700000013', '田野', '2'],
  ['6014', '13700000014', '董军', '3'],
  ['6015', '13700000015', '袁涛', '1,3'],
  ['6016', '13700000016', '罗成', '1'],
  ['6017', '13700000017', '范永康', '5'],
  ['6021', '13700000021', '彭大海', '5', external],
  ['6022', '13700000022', '任小军', '5', external],
]

/**
 * Two people here share a name, so look people up by id or phone and not by name.
 */
const carrierSeeds = (): Seed[] => [
  ['6033', '13800000033', '孔令军', '4', expiresIn(20)],
  ['6034', '13800000034', '吴长江', '4'],
  ['6035', '13800000035', '李伟', '4'],
  ['6036', '13800000036', '钱小虎', '4'],
  ['6037', '13800000037', '李伟', '4'],
  ['6041', '13700000041', '宋国平', '1'],
  ['6042', '13700000042', '唐亮', '1'],
  ['6043', '13700000043', '贺春生', '1'],
]

/**
 * The order of the spreads matters: blanks first, then computed values, then the seed's own. The
 * first collection seed would get a licence valid for 400 days, but its override cuts that to 5.
 */
function seedStaff([id, driverPhone, driver, personnelType, more]: Seed, at: number) {
  // People without an account get made-up card numbers and are spread over the cities by position:
  // position 7 gives 7 % 3 = 1, the second city. Those with an account are placed in the first.
  const user = accountOf(driverPhone)
  const isInternal = more?.type !== '1'
  // External people get no licence or certificate data, whatever their types. An internal "1,3"
  // gets all three sets, "5" only the driving licence and "2" none.
  const has = (...types: string[]) =>
    isInternal && personnelType.split(',').some((type) => types.includes(type))
  return {
    ...blankStaff,
    id,
    driver,
    driverPhone,
    personnelType,
    driverIdCard: user?.cardNum ?? `11010519880312${id}`,
    bankCard: user?.bankCard ?? `622202100123457${id}`,
    bankName: user?.openBank ?? '中国工商银行朝阳支行',
    address: `北京市朝阳区金盏乡长店村${at + 11}号`,
    idCardFront: documentPicture('身份证人像面'),
    idCardBack: documentPicture('身份证国徽面'),
    bankCardFront: documentPicture('银行卡'),
    ...(has('3', '4', '5') && {
      licenseValidityImg: documentPicture('驾驶证'),
      licenseValidityPeriodStart: today(-1800),
      licenseValidityPeriod: today(400 + at * 30),
    }),
    ...(has('3', '4') && { riskImg: documentPicture('危货驾驶证') }),
    ...(has('1', '3', '4') && {
      professionalValidityPeriodImg: documentPicture('押运证'),
      professionalValidityPeriodStart: today(-700),
      professionalValidityPeriod: today(300 + at * 20),
    }),
    userId: user?.id ?? '',
    cityCode: cities[user ? 0 : at % cities.length]!.areaCode,
    createTime: when(-200 - at),
    ...more,
  }
}

/**
 * Positions restart at 0 for each list, so the dates and cities derived from them repeat between
 * the two employers.
 */
const employedBy = (seeds: Seed[], { companyId, companyName }: typeof companies.platform) =>
  seeds.map((seed, at): Staff => ({ ...seedStaff(seed, at), companyId, companyName }))

export const staff = table<Staff>(() => [
  ...employedBy(collectionSeeds(), companies.platform),
  ...employedBy(carrierSeeds(), companies.transport),
])

export const collectionStaff = () =>
  staff.rows.filter((one) => one.companyId === companies.platform.companyId)

/**
 * Gives undefined for an account that has no staff record.
 */
export const staffOf = (user: Account) => staff.rows.find((one) => one.userId === user.id)

/** Types 3 to 5 hold a driving licence; the others only ride along. */
export const isDriver = (person: Staff) => /[345]/.test(person.personnelType)

export const cityNameOf = (code: string) => cities.find((one) => one.areaCode === code)?.areaName

/** The collection kinds that an account can have, as role keys. */
export const collectorRoles = [Role.batteryCollector, Role.oilCollector, Role.mixedCollector]

/** Refuses everyone but the collection business's office; with `roles`, everyone but those and admin. */
export function checkOffice(user: Account, roles?: readonly string[]): void {
  const role = user.roles[0] ?? ''
  // Without roles, only collectors are turned away by role, so an account with no role passes this
  // line. With roles, admin is let in even if it is not listed.
  const isAllowed = roles ? isOneOf(role, [...roles, Role.admin]) : !isOneOf(role, collectorRoles)
  // The company must match in either case, for admin too.
  if (!isAllowed || user.company.companyId !== companies.platform.companyId) {
    refuse('当前操作没有权限', 403)
  }
}

/** The business managers, each in charge of one city. */
export const businessManagers = () =>
  accounts.rows
    .filter((user) => user.roles[0] === Role.businessManager)
    .map((user) => ({
      userId: user.id,
      nickName: user.nickName,
      companyName: user.company.companyName,
      city: user.city,
      cityCode: cityCodeOf(user),
    }))

/**
 * Ids are compared as text, and an id that belongs to an account with another first role is
 * refused like an unknown one.
 */
export const managerOf = (userId: unknown) =>
  businessManagers().find((one) => one.userId === String(userId)) ?? refuse('业务经理不存在')

/**
 * An account whose city is missing from the list counts as belonging to the first city.
 */
export const cityCodeOf = (user: Account) =>
  (cities.find((one) => one.areaName === user.city) ?? cities[0]!).areaCode

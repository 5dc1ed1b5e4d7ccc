/*
 * Seeds the waste oil units, their drums and the collections made there, and derives what is asked
 * about them. The tables refer to each other by id: a drum names its unit, a collection its unit,
 * drums and collector, and a unit its assigned collector. Unit ids come from the position in
 * `unitSeeds`, so reordering that list moves drums and collections to other units. The helpers
 * after the tables read the rows at the time of the call and keep no state.
 */
import { areaList } from '@vant/area-data'
import { round, type Row, table, when } from '../core/engine'
import { seedFile } from '../core/files'
import { oilPicturePath } from '../core/legacyServers'
import { type Account, accountOf, accounts } from './accounts'

export const oilAgents = [
  { AgentId: '11', AgentName: '京东润滑油回收站' },
  { AgentId: '12', AgentName: '京南再生油服务部' },
]

export const oilRoutes = [
  { RouteId: '21', RouteName: '东线' },
  { RouteId: '22', RouteName: '南线' },
]

export interface OilUnit extends Row {
  companyName: string
  companyUser: string
  companyPhone: string
  agent: string
  routeid: string
  companyLng: string
  companyLat: string
  /** Region codes. */
  provinceid: string
  cityid: string
  areaid: string
  address: string
  companyData: string
  companyPhoto: string
  drumPhotos: string[]
  /** Distance from the point that "nearby" is measured from. */
  km: number
  /** Account id of the assigned collector; "" for none. */
  operator: string
}

export interface OilDrum extends Row {
  /** "" for a drum in stock. */
  unitId: string
  /** `iemi`, `sn` and `iccid` are "" for a drum without a sensor. */
  iemi: string
  sn: string
  iccid: string
  /** Fill level in tenths. */
  level: number
  volts: number
  isRepair: boolean
  /** 0 in stock, 1 in use, 2 handed out, 3 void. */
  status: string
  tonnes: number
  logs: { type: string; text: string }[]
}

/**
 * Counts and prices are kept as text. While `pay_status` is "0", the payer, the payment time and
 * the voucher picture are "".
 */
export interface OilCollection extends Row {
  unitId: string
  drumIds: string[]
  userId: string
  create_time: string
  barrels: string
  price_oil: string
  licenseplate: string
  singlecopy: string
  payimg_qrcode: string
  pay_status: string
  pay_create_username: string
  pay_create_time: string
  payimg_img22d: string
}

export const oilPicture = (name: string) => oilPicturePath(seedFile(`${name}.png`))

/** `levels` are those of the sensor drums, `plain` those of the drums without a sensor. */
const unitSeeds: [name: string, contact: string, km: number, levels: number[], plain?: number[]][] =
  [
    ['顺达汽车修理厂', '马建国', 0.4, [10, 9, 4]],
    ['永盛汽车养护中心', '高峰', 0.6, [10, 6]],
    ['金桥工程机械维修部', '罗志刚', 0.8, [5]],
    ['老周摩托车行', '周德福', 0.9, [], [10, 3]],
    ['远航汽车服务有限公司', '梁艳', 2.4, [10, 10], [9]],
    ['众鑫货车维修站', '宋立新', 2.8, [9, 7]],
    ['宝利轮胎快修', '唐军', 4.5, [10, 2]],
    ['东郊公交保养场', '韩冬', 8, [10, 10, 9]],
    ['宏运叉车租赁', '曹丽', 9, [8], [10]],
    ['南苑汽车检测站', '邓超群', 22, [10]],
    ['佳驰汽车美容', '彭宇', 41, [0]],
    ['京郊农机合作社', '田有粮', 76, [9, 1]],
  ]

/**
 * Position 0 is "5001". `oilDrums` and `oilCollections` compute the same ids to point at their
 * units.
 */
const unitId = (at: number) => String(5001 + at)
/**
 * Throws for a phone number without an account.
 */
const accountId = (phone: string) => accountOf(phone)!.id
const firstDriver = '13800000033'

/**
 * Coordinates and area code follow `km`: 8 gives longitude 116.49, latitude 39.893333 and area
 * "110106". Agents and routes alternate, and only the second and the fifth unit have a collector.
 */
export const oilUnits = table<OilUnit>(() =>
  unitSeeds.map(([companyName, companyUser, km], at) => ({
    id: unitId(at),
    companyName,
    companyUser,
    companyPhone: String(13910005001 + at),
    agent: oilAgents[at % 2]!.AgentId,
    routeid: oilRoutes[at % 2]!.RouteId,
    companyLng: (116.45 + km / 200).toFixed(6),
    companyLat: (39.92 - km / 300).toFixed(6),
    provinceid: '110000',
    cityid: '110100',
    areaid: km < 5 ? '110105' : km < 30 ? '110106' : '110115',
    address: `汽配路${8 + at * 11}号`,
    companyData: at % 3 ? '' : '油桶在后院，进门前请先电话联系。',
    companyPhoto: at % 3 ? '' : oilPicture('单位门头'),
    drumPhotos: at % 3 ? [] : [oilPicture('单位油桶')],
    km,
    operator: at === 1 || at === 4 ? accountId(firstDriver) : '',
  })),
)

export const oilDrums = table<OilDrum>(() => {
  // Puts a unit's sensor drums before its plain ones, so that `index` tells them apart: the fifth
  // unit has sensors on its first two drums and none on the third.
  const placed = unitSeeds.flatMap(([, , , levels, plain = []], at) =>
    [...levels, ...plain].map((level, index) => ({
      unitId: unitId(at),
      level,
      hasSensor: index < levels.length,
      status: '1',
    })),
  )
  // One drum without a unit for each status that `placed` does not use.
  const spare = ['0', '2', '3'].map((status) => ({ unitId: '', level: 0, hasSensor: true, status }))
  // Takes `hasSensor` out of the row, as it only decides the board's fields. Ids run on from
  // "6001" across all units, and the position also varies the voltage between 3.7 and 3.2.
  return [...placed, ...spare].map(({ hasSensor, ...drum }, at) => ({
    ...drum,
    id: String(6001 + at),
    iemi: hasSensor ? String(861234050006001 + at) : '',
    sn: hasSensor ? `FY${6001 + at}` : '',
    iccid: hasSensor ? `8986041234567000${6001 + at}` : '',
    volts: round(3.7 - (at % 6) / 10, 1),
    isRepair: hasSensor && at % 5 === 4,
    tonnes: drum.unitId ? round(0.18 * (at % 7), 2) : 0,
    logs: [],
  }))
})

/**
 * The first collection, nine days old, is unpaid; the others were paid a day after they were made.
 * The second has 2 barrels, a price of 620 and dates from 15 days ago. Each takes the first drum
 * of its unit, so the first three units need at least one.
 */
export const oilCollections = table<OilCollection>(() =>
  [0, 1, 2].map((at) => ({
    id: String(9001 + at),
    unitId: unitId(at),
    drumIds: [oilDrums.rows.find((drum) => drum.unitId === unitId(at))!.id],
    userId: accountId(firstDriver),
    create_time: when(-9 - at * 6),
    barrels: String(at + 1),
    price_oil: String((at + 1) * 310),
    licenseplate: '京B7F301',
    singlecopy: '',
    payimg_qrcode: oilPicture('收款码'),
    pay_status: at ? '1' : '0',
    pay_create_username: at ? '陈芳' : '',
    pay_create_time: at ? when(-8 - at * 6) : '',
    payimg_img22d: at ? oilPicture('付款凭证') : '',
  })),
)

/**
 * Needs both the "FY" module and status "0"; an account that has only one of them is left out of
 * `collectors`.
 */
export const isCollector = (user: Account) => user.sonModules.includes('FY') && user.status === '0'
export const collectors = () => accounts.rows.filter(isCollector)
/**
 * The level is in tenths, so a drum counts as full from 90 percent.
 */
export const isFull = (drum: OilDrum) => drum.level >= 9
/**
 * "1" asks for drums without a sensor; another value, like the default, asks for those with one.
 */
export const isOfKind = (drum: OilDrum, isxuni = '0') => !drum.iemi === (isxuni === '1')
/**
 * The test of `unitId` makes "" give an empty list. Without it, "" would match the drums that
 * belong to no unit.
 */
export const drumsOf = (unitId: string) =>
  oilDrums.rows.filter((drum) => unitId && drum.unitId === unitId)
export const tasksOf = (user: Account) => oilUnits.rows.filter((unit) => unit.operator === user.id)
export const unpaidOf = (user: Account) =>
  oilCollections.rows.filter((one) => one.userId === user.id && one.pay_status === '0')
export const agentName = (unit?: OilUnit) =>
  oilAgents.find(({ AgentId }) => AgentId === unit?.agent)?.AgentName ?? ''

/**
 * A missing unit or an unknown code gives empty names, not undefined.
 */
export const regionNames = (unit?: OilUnit) => ({
  provinceid: areaList.province_list[unit?.provinceid ?? ''] ?? '',
  cityid: areaList.city_list[unit?.cityid ?? ''] ?? '',
  areaid: areaList.county_list[unit?.areaid ?? ''] ?? '',
})

export function regionText(unit?: OilUnit): string {
  // The set drops a repeated name: for Beijing, province and city are both "北京市", which then
  // appears once.
  return [...new Set(Object.values(regionNames(unit)))].join('')
}

/** Two readings a day, rising to the drum's level. Even ids have boards that report a percentage. */
export function readingsOf(drum: OilDrum) {
  const isPercent = Number(drum.id) % 2 === 0
  // Fourteen readings cover a week, newest first. A drum without a sensor or without a unit has
  // none.
  return Array.from({ length: drum.iemi && drum.unitId ? 14 : 0 }, (_, at) => {
    // Loses 6 percent per step back: level 4 gives 40 for the newest reading and 22 three readings
    // earlier. A drum with an even id reports these numbers, one with an odd id how many of the
    // four marks are reached, here 2 and 1.
    const percent = Math.max(0, drum.level * 10 - at * 6)
    // A drum in repair shows it in the newest reading only, through `isrepair` 1 and
    // `judge_status` 2.
    return {
      create_time: when(0, -12 * at),
      oil_usr: isPercent ? 2 : 1,
      monitor_status: isPercent
        ? percent
        : [20, 40, 70, 90].filter((step) => percent >= step).length,
      isrepair: Number(drum.isRepair && at === 0),
      buoy_status: 1,
      collect_oil: drum.volts,
      judge_status: drum.isRepair && at === 0 ? 2 : 1,
    }
  })
}

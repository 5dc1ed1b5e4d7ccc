/*
 * Keeps the in-app messages of the accounts and lets other code send or close them. On seeding, an
 * account's first role picks a list of short tuples, and each tuple becomes a full row with a
 * recipient, a date and an open status. Messages sent later go through the same conversion, so
 * both kinds of row have one shape. Rows that carry a business id can be closed together by it,
 * whoever received them.
 */
import type { MessageKind, WarnInfoFields } from '../../../src/api/home/warnInfoApi'
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import { newId, table, today, when } from '../core/engine'
import { type Account, accounts } from './accounts'
import { salesRoles } from './clients'
import { staffOf } from './staff'

interface Message extends WarnInfoFields {
  userId: string
  /** For a plant's messages: "ZCWF" its own waste, "WLWF" outside waste. */
  wasteSource?: string
}

/**
 * The order of the elements is also the parameter order of `notify`, which takes the tuple as its
 * rest arguments.
 */
type Seed = [
  bigType: MessageKind,
  type: string,
  title: string,
  details: string,
  businessId?: string,
  wasteSource?: string,
]

const announcement: Seed = [
  'GG',
  'TZGG',
  '关于冬季危险废物运输安全的通知',
  '请各收集司机出车前检查灭火器与防滑链，确保证件随车。',
  '1001',
]

/** Reminds drivers when the licence in their staff record expires within 30 days. */
function licence(user: Account): Seed[] {
  const own = staffOf(user)
  // Compares the dates as text, which needs year-month-day with leading zeros on both sides. There
  // is no lower bound, so a licence that has already run out is reported too.
  if (!own?.licenseValidityPeriod || own.licenseValidityPeriod > today(30)) return []
  const details = `您的驾驶证将于 ${own.licenseValidityPeriod} 到期，请及时更新。`
  return [['TZ', 'RYZJLQ', '驾驶证即将到期', details, own.id]]
}

/** These refer to tickets in the stock flow; there are enough for a second page. */
function collectorSeeds(user: Account): Seed[] {
  // For a login name ending in 01 this is 0, so `ticket(1, '09')` gives BD, yesterday's date and
  // 009.
  const own = Number(user.userName.slice(-2)) - 1
  const ticket = (daysAgo: number, serial: string) =>
    `BD${today(-daysAgo).replaceAll('-', '')}${own}${serial}`
  const seed = (type: string, name: string, id: string): Seed => [
    'DB',
    type,
    `${name}待确认`,
    `${name} ${id} 等待您确认。`,
    id,
  ]
  return [
    seed('RKGBD', '磅单', ticket(1, '09')),
    seed('JSD', '结算单', ticket(2, '31')),
    ...licence(user),
    ...Array.from({ length: 11 }, (_, at) => seed('RKGBD', '磅单', ticket(3 + at, '04'))),
  ]
}

const manager = (): Seed[] => [
  ['DB', 'RYZJLQ', '驾驶员证件临期', `王志强的驾驶证将于 ${today(5)} 到期。`, '6001'],
  ['DB', 'CLZJLQ', '车辆证件临期', `京A5D821 的保险将于 ${today(17)} 到期。`, '7101'],
  ['DB', 'CLWH', '车辆维护提醒', '京A5D822 已到保养里程。', '7102'],
  ['DB', 'FXKP', '风险评估待处理', '收到一份风险评估，请处理。'],
]

const sales: Seed[] = [
  ['TZ', 'HTGJ', '合同即将到期', '科达仪器厂的处置合同还有 20 天到期。'],
  ['TZ', 'HKYQ', '回款逾期', '仁和医院检验中心有 1 笔逾期回款。'],
  ['TZ', 'KHLS', '客户可能流失', '华东理化实验室已有 60 天没有订单。', '4003'],
]

const producer: Seed[] = [
  ['DB', 'rkqr', '危废待入库', '有 3 批危险废物等待入库确认。'],
  ['DB', 'ckqr', '危废待出库', '有 4 批危险废物等待扫码出库。'],
  ['TZ', 'CQZC', '超期贮存告警', '废乳化液已贮存 350 天，请尽快转移。'],
  ['TZ', 'CQZC', '超期贮存告警', '废油漆桶已贮存 341 天，请尽快转移。'],
  ['TZ', 'CLZC', '超量贮存告警', '1 号危废间已用 92%，请尽快转移。'],
]

/**
 * Where a row names a `wasteSource` but no record, the fifth element only holds the place of
 * `businessId`.
 */
const plant: Seed[] = [
  ['DB', 'CQJG', '联单待签收', '有 1 份联单等待签收入库。'],
  ['TZ', 'CLZC', '超量贮存告警', '2 号暂存库已用 91%，请尽快处置。', '', 'WLWF'],
  ['TZ', 'CQZC', '超期贮存告警', '一批自产废活性炭已贮存 350 天，请尽快处置。', '', 'ZCWF'],
  ['TZ', 'ZLPY', '质量偏移异常告警', '外来废矿物油磅单与联单相差 6%。', '', 'WLWF'],
]

const carrier: Seed[] = [
  ['DB', 'CQWPC', '超期未派车', '订单 YD20261220003 已超过 24 小时未派车。', 'YD20261220003'],
  ['TZ', 'CLZJLQ', '车辆证件临期', '京B7F301 的道路运输证即将到期。', '7201'],
]

const marketplace: Seed[] = [
  ['TZ', 'TZGG', '回收报价调整说明', '自下周一起执行新的回收价格，请留意首页报价。', '1002'],
  ['TZ', 'TZGG', 'APP 版本更新说明', '优化了弱网环境下的提交与图片上传，请及时更新。', '1006'],
]

const drums: Seed[] = [
  ['DB', 'YTZT', '油桶满量', '鑫达电动车行的油桶已满，请安排收油。', '7001'],
  ['DB', 'YTZT', '油桶离线', '便民摩托修理店的油桶已离线 6 小时，请检查电板。', '7006'],
]

function seedsOf(user: Account): Seed[] {
  // Only the first role counts, and the first match wins. The exact test for the transport driver
  // must stay above the `ys_` prefix test, which would otherwise catch a driver role with that
  // prefix.
  const role = user.roles[0] ?? ''
  if (role === Role.batteryCollector || role === Role.oilCollector) return collectorSeeds(user)
  if (role === Role.mixedCollector) return licence(user)
  if (role.includes('cf_')) return producer
  if (role === Role.transportDriver) return licence(user)
  if (role.startsWith('ys_')) return carrier
  if (role.startsWith('df')) return marketplace
  if (role === Role.drumMaintainer) return drums
  if (isOneOf(role, [Role.recyclingPlant, Role.disposalPlant, Role.plantSalesperson])) return plant
  return isOneOf(role, salesRoles) ? [...manager(), ...sales] : manager()
}

/**
 * Accounts may share a seed tuple but not a row, so one user's handled status does not touch
 * another's.
 */
export const messages = table<Message>(() =>
  accounts.rows.flatMap((user) =>
    [announcement, ...seedsOf(user)].map((seed, at) => message(user, seed, at)),
  ),
)

function message(
  user: Account,
  [bigType, type, title, details, businessId, wasteSource]: Seed,
  at = 0,
): Message {
  // `at` is the position in the account's list. The first offset falls by one after three
  // messages, so position 7 gives `when(-2, -7)`.
  const createTime = when(-Math.floor(at / 3), -at)
  return {
    id: newId(),
    userId: user.id,
    bigType,
    type,
    title,
    name: title,
    details,
    ...(businessId && { businessId }),
    ...(wasteSource && { wasteSource }),
    readStatus: '0',
    dealStatus: 0,
    createTime,
    dealTime: createTime,
  }
}

/** Sends a message to a user. */
export const notify = (user: Account, ...seed: Seed) => void messages.add(message(user, seed))

/** Marks the messages about this record as handled. */
export function settle(businessId: string): void {
  for (const row of messages.rows) if (row.businessId === businessId) row.dealStatus = 1
}

import type { StatisticsRole } from '../../../src/api/statistics/statisticsRoleApi'
import { round, when } from '../core/engine'
import { type Account, accounts, isOfficeStaff } from './accounts'
import { messages } from './messages'
import { orders } from './orders'

/** Home page alarms by code, with their labels and the message types that they count. */
export const alarms: Record<string, { labels: string[]; types?: string[] }> = {
  CLZC: { labels: ['超量贮存告警'] },
  CQZC: { labels: ['超期贮存告警'] },
  ZLPY: { labels: ['质量偏移异常告警'] },
  HKYQ: { labels: ['付款超期告警', '回款逾期告警'] },
  LCYC: { labels: ['流程异常告警'] },
  QTYC: { labels: ['其他告警'] },
  HTDQ: { labels: ['合同到期告警'], types: ['HTDQ', 'HTGJ'] },
  KHLS: { labels: ['客户流失预警'] },
  DDCS: { labels: ['业务员跑单预警'] },
  YTMY: { labels: ['油桶满量告警'] },
  ZJGJ: { labels: ['证件到期告警'], types: ['RYZJLQ', 'RYZJCQ', 'CLZJLQ', 'CLZJCQ'] },
  personalTax: { labels: ['个税累计预警'] },
}

/** Yuan that a driver may be paid before the tax warning. */
const taxLimit = 10_000

export const cardsOverTaxLimit = () =>
  accounts.rows
    .map(({ id, nickName: driver, bankCard }): StatisticsRole => {
      const own = orders.rows.filter((one) => one.driverId === id && one.status === 'YRK')
      const paid = own.reduce((sum, one) => sum + Number(one.totalMoney), 0)
      return { bankCard, driver, total: round(paid, 2) }
    })
    .filter((one) => one.bankCard && Number(one.total) > taxLimit)

/** These follow the payments, so they are not stored as messages. */
const taxAlarms = () =>
  cardsOverTaxLimit().map(({ bankCard, driver, total }) => ({
    id: String(bankCard),
    type: 'personalTax',
    title: '个税累计预警',
    name: '个税累计预警',
    details: `${driver}的银行卡累计收款 ${total} 元，已超过 ${taxLimit} 元。`,
    createTime: when(),
  }))

/** Returns a user's open messages for an alarm. */
export function alarmsOf(user: Account, code: string) {
  if (code === 'personalTax')
    return isOfficeStaff({ user, role: user.roles[0] ?? '' }) ? taxAlarms() : []
  const types = alarms[code]?.types ?? [code]
  return messages.rows.filter(
    (row) => row.userId === user.id && types.includes(row.type) && row.dealStatus !== 1,
  )
}

export const alarmCounts = (user: Account) =>
  Object.fromEntries(Object.keys(alarms).map((code) => [code, alarmsOf(user, code).length]))

import type { Account } from './accounts'
import { messages } from './messages'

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

/** Returns a user's open messages for an alarm. */
export function alarmsOf(user: Account, code: string) {
  const types = alarms[code]?.types ?? [code]
  return messages.rows.filter(
    (row) => row.userId === user.id && types.includes(row.type) && row.dealStatus !== 1,
  )
}

export const alarmCounts = (user: Account) =>
  Object.fromEntries(Object.keys(alarms).map((code) => [code, alarmsOf(user, code).length]))

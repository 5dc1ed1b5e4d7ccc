import type { Account } from '../accounts'
import type { Api } from '../api'
import { page } from '../engine'
import { messages } from './messages'

/** The alarms of the homes by code: what they are called there, and which messages they count. */
const alarms: Record<string, { labels: string[]; types?: string[] }> = {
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

function alarmsOf(user: Account, code: string) {
  const types = alarms[code]?.types ?? [code]
  return messages.rows.filter(
    (row) => row.userId === user.id && types.includes(row.type) && row.dealStatus !== 1,
  )
}

const alarmCounts = (user: Account) =>
  Object.fromEntries(Object.keys(alarms).map((code) => [code, alarmsOf(user, code).length]))

/** What the homes of the roles count and sum up, from the records that the pages change. */
export default function dashboardArea(api: Api): void {
  api.get('/biz/app/homePage/getAbnormalAlarm', ({ user }) => {
    const counts = alarmCounts(user)
    return {
      ...counts,
      excessiveStorage: counts['CLZC'],
      extendedStorage: counts['CQZC'],
      abnormalQuality: counts['ZLPY'],
      processException: counts['LCYC'],
    }
  })
  api.get('/bizpc/homePage/getSCBWarnCount', ({ user }) => alarmCounts(user))
  api.get('/biz/app/homePage/getAbnormalAlarmNew', ({ user }) =>
    Object.entries(alarms).flatMap(([code, { labels }]) => {
      const infos = alarmsOf(user, code)
      return infos.length ? labels.map((typeName) => ({ typeName, num: infos.length, infos })) : []
    }),
  )
  api.get('/biz/warnInfo/getPageList', ({ query, user }) => {
    const code = String(query['type'] ?? '')
    return page(
      code ? alarmsOf(user, code) : messages.rows.filter((row) => row.userId === user.id),
      query,
    )
  })
}

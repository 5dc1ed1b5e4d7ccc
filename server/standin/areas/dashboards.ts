import { accountOf, type Account } from '../accounts'
import type { Api } from '../api'
import type { Desk } from '../desk'
import { alarmCounts, alarms, alarmsOf } from '../alarms'
import { page, pick, refuse, round, table, today, type Row } from '../engine'
import { movements, shares, total, within, type Movement } from '../movements'
import { orders, type Line } from '../orders'
import { messages } from './messages'

/** Contracts of the salespeople; the customer pages keep them. */
interface Contract extends Row {
  salesmanName: string
  money: number
  signDay: string
  /** Money that came in, and when. */
  paid: number
  paidDay: string
}

const salespeople = ['孙晓明', '高洁', '罗天宇', '梁静怡', '宋文博', '唐敏', '邵一凡']

export const contracts = table<Contract>(() =>
  salespeople.flatMap((salesmanName, at) =>
    Array.from({ length: 9 - at }, (_, nth) => ({
      id: `C${at}${nth}`,
      salesmanName,
      money: 48000 + at * 3500 + nth * 12000,
      signDay: today(-nth * 17 - at),
      paid: 12000 + nth * 2500,
      paidDay: today(-nth * 9 - at),
    })),
  ),
)

/** The alarms that the plant homes call by names of their own. */
const plantAlarms = {
  excessiveStorage: 'CLZC',
  extendedStorage: 'CQZC',
  abnormalQuality: 'ZLPY',
  processException: 'LCYC',
}

const kindNames = { DC: '废铅蓄电池', FY: '废矿物油', ZHWF: '综合危废' }

/** The lines that the warehouse has taken in; after three days they leave with the next lorry. */
const received = () =>
  orders.rows
    .filter((order) => order.status === 'YRK')
    .flatMap((order) => {
      const day = (order.receiptTime ?? order.createTime).slice(0, 10)
      const outDay = new Date(Date.parse(day) + 3 * 86400000).toISOString().slice(0, 10)
      return order.lines.map((line) => ({ ...line, day, outDay }))
    })
const hasLeft = (line: { outDay: string }) => line.outDay <= today()

const varietyOf = (line: Line) =>
  line.cellType || line.wasteAliasName || line.wasteName || kindNames[line.ylRegisterType]

const perPeriod = (rows: readonly { day: string; weight: number }[]) => ({
  day: total(within(rows, 'day')),
  month: total(within(rows, 'month')),
  year: total(within(rows, 'year')),
})

/** What the homes of the roles count and sum up, from the records that the pages change. */
export default function dashboardArea(api: Api, desk: Desk): void {
  api.get('/biz/app/homePage/getAbnormalAlarm', ({ user }) => {
    const lists = Object.entries(plantAlarms).flatMap(([name, code]) => {
      const rows = alarmsOf(user, code)
      return [[name, rows.length] as const, [`${name}List`, rows] as const]
    })
    return { ...alarmCounts(user), ...Object.fromEntries(lists) }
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

  api.get('/biz/app/homePage/getAgencyMattersList', ({ user }) =>
    messages.rows
      .filter((row) => row.userId === user.id && row.bigType === 'DB' && row.dealStatus !== 1)
      .map(({ title, details, createTime }) => ({
        typeName: title,
        title: details,
        dateTime: createTime,
      })),
  )

  // What a company's storage has taken in and given away.
  const own = (user: Account, kind: 'in' | 'out', wasteSource?: unknown) =>
    movements.rows.filter(
      (row) =>
        row.companyId === user.company.companyId &&
        row.kind === kind &&
        (!wasteSource || row.wasteSource === wasteSource),
    )

  // Waste comes into a company's storage today, or leaves it.
  desk.post('movements', (body) => {
    const { company } = accountOf(String(body['userName'])) ?? refuse('没有这个账号')
    movements.add({
      kind: 'in',
      wasteSource: 'ZCWF',
      wasteName: '废乳化液',
      weight: 1,
      ...pick<Movement, 'kind' | 'wasteSource' | 'wasteName' | 'weight'>(body, [
        'kind',
        'wasteSource',
        'wasteName',
        'weight',
      ]),
      companyId: company.companyId,
      day: today(),
    })
  })

  const waste =
    (kind: 'in' | 'out') => (call: { user: Account; query: Record<string, unknown> }) => {
      const rows = own(call.user, kind, 'ZCWF')
      return { ...perPeriod(rows), dataList: shares(within(rows, call.query['type'])) }
    }
  api.get('/biz/app/homePage/getWasteProduction', waste('in'))
  api.get('/biz/app/homePage/getTransferQuantity', waste('out'))

  api.get('/biz/app/homePage/getStorageStatistics', ({ user }) => {
    const usedWarehouse = round(total(own(user, 'in')) - total(own(user, 'out')))
    const totalWarehouse = user.company.companyType === 'CF' ? 20 : 400
    return {
      totalWarehouse,
      usedWarehouse,
      availableWarehouse: Math.max(0, round(totalWarehouse - usedWarehouse)),
      loadWarehouse: round(totalWarehouse * 0.9),
    }
  })

  api.get('/biz/app/homePage/sumWeightByWaste', ({ user, query }) => {
    const rows = [...own(user, 'in'), ...own(user, 'out')]
    const of = (name: string, kind: string) =>
      total(rows.filter((row) => row.wasteName === name && row.kind === kind))
    return [...new Set(rows.map((row) => row.wasteName))]
      .filter((name) => name.includes(String(query['wasteName'] ?? '')))
      .map((wasteName) => {
        const receiptWeight = of(wasteName, 'in')
        const transitWeight = of(wasteName, 'out')
        return {
          wasteName,
          receiptWeight,
          transitWeight,
          surplusWeight: round(receiptWeight - transitWeight),
        }
      })
  })

  api.get('/biz/app/homePage/getCollectWaste', ({ user, query }) => {
    const rows = own(user, 'in', query['wasteSource'])
    const { day, month, year } = perPeriod(rows)
    return {
      dayCollect: day,
      monthCollect: month,
      yearCollect: year,
      dataList: shares(within(rows, query['type'])),
    }
  })
  api.get('/biz/app/homePage/getInspectStatistics', ({ user, query }) => {
    // Every tenth delivery is sampled, and every fifth sample fails.
    const samples = within(own(user, 'in', 'WLWF'), query['type']).filter((_, at) => at % 10 === 0)
    const failed = samples.filter((_, at) => at % 5 === 4)
    return {
      totalInspect: total(samples),
      qualifiedInspect: round(total(samples) - total(failed)),
      unqualifiedInspect: total(failed),
      dataList: shares(samples),
    }
  })
  api.get('/biz/app/homePage/getAgencyMatters', ({ user }) => {
    const newest = (source: string) => within(own(user, 'in', source), 'day').length
    return {
      confirmInputWarehouse: newest('ZCWF'),
      confirmOutWarehouse: newest('WLWF'),
      transitOrder: within(own(user, 'out'), 'day').length,
    }
  })

  // The collecting company's warehouses, contracts and labels.
  api.get('/biz/warehouse/getCount', ({ query }) => {
    const [from, to] = [String(query['startTime'] ?? ''), String(query['endTime'] ?? '9')]
    const rows = received()
    return {
      realCount: total(rows.filter((line) => !hasLeft(line))),
      rkCount: total(rows.filter(({ day }) => day >= from && day <= to)),
      ckCount: total(
        rows.filter((line) => hasLeft(line) && line.outDay >= from && line.outDay <= to),
      ),
    }
  })
  api.get('/biz/app/homePage/hsSumWeightByWaste1', ({ query }) => {
    const rows = received().filter((line) => line.ylRegisterType === query['type'])
    return [...new Set(rows.map(varietyOf))].map((cellType) => {
      const lines = rows.filter((line) => varietyOf(line) === cellType)
      const stock = lines.filter((line) => !hasLeft(line))
      return {
        cellType,
        receiptWeight: total(lines),
        outWeight: total(lines.filter(hasLeft)),
        surplusWeight: total(stock),
        totalMoney: round(
          stock.reduce((sum, line) => sum + Number(line.totalMoney || 0), 0),
          2,
        ),
      }
    })
  })
  api.post('/crm/contract/getContractCount', () => ({
    contractTotal: contracts.rows.length,
    contractAddTotal: contracts.rows.filter((row) => row.signDay === today()).length,
    receivablesAmount: contracts.rows
      .filter((row) => row.paidDay === today())
      .reduce((sum, row) => sum + row.paid, 0),
  }))
  api.get('/crmApp/contract/getPerformanceRank', () => {
    const signed = contracts.rows.filter((row) => row.signDay.slice(0, 4) === today().slice(0, 4))
    return [...new Set(signed.map((row) => row.salesmanName))]
      .map((salesmanName) => {
        const rows = signed.filter((row) => row.salesmanName === salesmanName)
        return {
          salesmanName,
          count: rows.length,
          money: rows.reduce((sum, row) => sum + row.money, 0),
        }
      })
      .sort((a, b) => b.money - a.money)
  })
  api.get('/biz/figureCodeLabel/wasteCodeSum', () => {
    const lines = orders.rows.flatMap((order) => order.lines)
    const sums = [...new Set(lines.map((line) => line.wasteCode ?? ''))]
      .map((wasteCode) => ({
        wasteCode,
        weight: total(lines.filter((line) => line.wasteCode === wasteCode)),
      }))
      .sort((a, b) => b.weight - a.weight)
    return { defaultList: sums.slice(0, 6), spreadList: sums.slice(6) }
  })
}

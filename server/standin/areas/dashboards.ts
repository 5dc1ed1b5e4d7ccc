/*
 * Computes home page figures on request from the shared alarm, message, stock, contract and order
 * records, and stores nothing itself. Plant figures start from the caller's company: storage
 * movements are filtered by waste source, cut to a period, then totalled or split into shares. The
 * routes registered through collector are limited to collecting staff and work on warehouse
 * bookings, approved contracts and order lines. Because each call reads the records anew, a change
 * made elsewhere shows up in the next response.
 */
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import { filter, page, round, today } from '../core/engine'
import { shares, total, within } from '../core/sums'
import { type Account, isCollectorStaff } from '../records/accounts'
import { alarmCounts, alarms, alarmsOf } from '../records/alarms'
import { approvedContracts } from '../records/customerContracts'
import { messages } from '../records/messages'
import { orders } from '../records/orders'
import { batches, flowOf, stockOf as packagesInStore } from '../records/producers'
import { receiptsOf } from '../records/receipts'
import { bookings, stockOf, varietiesOf } from '../records/stock'
import { storagePlacesOf } from '../records/storagePlaces'
import { isManagedBy, transitOrders } from '../records/transfers'

/** Alarms that have their own names on the plant home pages. */
const plantAlarms = {
  excessiveStorage: 'CLZC',
  extendedStorage: 'CQZC',
  abnormalQuality: 'ZLPY',
  processException: 'LCYC',
}

/**
 * The three sums overlap rather than add up: a movement made today also counts towards the month
 * and the year.
 */
const perPeriod = (rows: readonly { day: string; weight: number }[]) => ({
  day: total(within(rows, 'day')),
  month: total(within(rows, 'month')),
  year: total(within(rows, 'year')),
})

/** Home page statistics for each role, computed from the live records. */
export default function dashboardArea(api: Api): void {
  api.get('/biz/app/homePage/getAbnormalAlarm', ({ user }) => {
    // Each alarm kind yields two entries, a count and its rows. Two CLZC alarms become
    // excessiveStorage: 2 plus an excessiveStorageList holding both.
    const lists = Object.entries(plantAlarms).flatMap(([name, code]) => {
      const rows = alarmsOf(user, code)
      return [[name, rows.length] as const, [`${name}List`, rows] as const]
    })
    // The named entries are spread last, so they win if alarmCounts returns the same key.
    return { ...alarmCounts(user), ...Object.fromEntries(lists) }
  })
  api.get('/bizpc/homePage/getSCBWarnCount', ({ user }) => alarmCounts(user))
  api.get('/biz/app/homePage/getAbnormalAlarmNew', ({ user }) =>
    Object.entries(alarms).flatMap(([code, { labels }]) => {
      const infos = alarmsOf(user, code)
      // A kind with several labels produces one entry per label, each carrying the same rows and
      // count, so adding up num across entries would count those alarms repeatedly. Kinds without
      // alarms are left out.
      return infos.length ? labels.map((typeName) => ({ typeName, num: infos.length, infos })) : []
    }),
  )
  api.get('/biz/warnInfo/getPageList', ({ query, user }) => {
    const code = String(query['type'] ?? '')
    // Without a type the list falls back to the caller's own messages, so the rows differ in shape
    // from those of an alarm code.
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

  // A company's inbound or outbound storage movements.
  const own = ({ company }: Account, kind: 'in' | 'out', wasteSource?: unknown) =>
    filter(flowOf(company.companyId, kind), { wasteSource }, { wasteSource: 'is' })

  // Builds the handler for one direction of movement. The day, month and year totals ignore the
  // type in the query, which only selects the period for dataList.
  const waste =
    (kind: 'made' | 'out') => (call: { user: Account; query: Record<string, unknown> }) => {
      const rows = flowOf(call.user.company.companyId, kind)
      return { ...perPeriod(rows), dataList: shares(within(rows, call.query['type'])) }
    }
  api.get('/biz/app/homePage/getWasteProduction', waste('made'))
  api.get('/biz/app/homePage/getTransferQuantity', waste('out'))

  api.get('/biz/app/homePage/getStorageStatistics', ({ user }) => {
    const { companyId } = user.company
    const usedWarehouse = total(packagesInStore(companyId))
    const totalWarehouse = storagePlacesOf(companyId).reduce((sum, one) => sum + one.capacity, 0)
    // Free space is held at zero when the store is overfull, and the load figure is 90% of
    // capacity. With a capacity of 50 and 60 in store, available is 0 and load is 45. Rounding to
    // six places removes floating-point residue from the subtraction.
    return {
      totalWarehouse,
      usedWarehouse,
      availableWarehouse: Math.max(0, round(totalWarehouse - usedWarehouse, 6)),
      loadWarehouse: round(totalWarehouse * 0.9),
    }
  })

  api.get('/biz/app/homePage/sumWeightByWaste', ({ user, query }) => {
    const [received, gone] = [own(user, 'in'), own(user, 'out')]
    // The surplus is summed from the packages actually in store, not worked out as received minus
    // gone.
    const stock = packagesInStore(user.company.companyId)
    const of = (rows: { wasteName: string; weight: number }[], name: string) =>
      total(rows.filter((row) => row.wasteName === name))
    // Names come from the movements alone, so a waste that is in store but has no movement gets no
    // row. An empty wasteName in the query matches every name.
    return [...new Set([...received, ...gone].map((row) => row.wasteName))]
      .filter((name) => name.includes(String(query['wasteName'] ?? '')))
      .map((wasteName) => ({
        wasteName,
        receiptWeight: of(received, wasteName),
        transitWeight: of(gone, wasteName),
        surplusWeight: of(stock, wasteName),
      }))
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
    // These are weights, not numbers of samples, and the qualified part is the remainder, so the
    // two parts add up to the total.
    return {
      totalInspect: total(samples),
      qualifiedInspect: round(total(samples) - total(failed), 6),
      unqualifiedInspect: total(failed),
      dataList: shares(samples),
    }
  })
  api.get('/biz/app/homePage/getAgencyMatters', ({ user }) => {
    const { companyId } = user.company
    // Unlike most figures here these are counts of rows waiting for action, not weights.
    return {
      confirmInputWarehouse: batches.rows.filter(
        (row) => row.companyId === companyId && row.status === 'DRK' && row.disposition === 'WFRC',
      ).length,
      confirmOutWarehouse: receiptsOf(companyId).filter((row) => row.status === 'DRK').length,
      transitOrder: transitOrders.rows.filter(
        (row) => row.transferStatus === 'DZY' && isManagedBy(user, row),
      ).length,
    }
  })

  // The collecting company's warehouses, contracts and labels.
  const collector = restricted(api, isCollectorStaff)
  collector.get('/biz/warehouse/getCount', ({ query }) => {
    const rows = bookings()
    const during = filter(rows, query, { startTime: ['day', 'from'], endTime: ['day', 'to'] })
    const of = (kind: string) => total(during.filter((row) => row.kind === kind))
    // The real stock uses all bookings, because a balance depends on everything booked so far;
    // only the in and out sums respect the date range.
    return { realCount: stockOf(rows), rkCount: of('in'), ckCount: of('out') }
  })
  collector.get('/biz/app/homePage/hsSumWeightByWaste1', ({ query }) =>
    varietiesOf(filter(bookings(), query, { type: ['ylRegisterType', 'is'] })),
  )
  collector.post('/crm/contract/getContractCount', () => ({
    contractTotal: approvedContracts().length,
    contractAddTotal: approvedContracts().filter((row) => row.createTime.startsWith(today()))
      .length,
    receivablesAmount: approvedContracts()
      .filter((row) => row.paidDay === today())
      .reduce((sum, row) => sum + row.paid, 0),
  }))
  collector.get('/crmApp/contract/getPerformanceRank', () => {
    // The first four characters of today's date are the year, so the ranking starts afresh each
    // January.
    const signed = approvedContracts().filter((row) => row.signDate.startsWith(today().slice(0, 4)))
    return [...new Set(signed.map((row) => row.salesmanName))]
      .map((salesmanName) => {
        const rows = signed.filter((row) => row.salesmanName === salesmanName)
        // A contract without an amount adds to the count but contributes 0 to the money, and the
        // money alone decides the rank.
        return {
          salesmanName,
          count: rows.length,
          money: round(
            rows.reduce((sum, row) => sum + Number(row.contractMoney ?? 0), 0),
            2,
          ),
        }
      })
      .sort((a, b) => b.money - a.money)
  })
  collector.get('/biz/figureCodeLabel/wasteCodeSum', () => {
    const lines = orders.rows.flatMap((order) => order.lines)
    const sums = [...new Set(lines.map((line) => line.wasteCode ?? ''))]
      .map((wasteCode) => ({
        wasteCode,
        weight: total(lines.filter((line) => line.wasteCode === wasteCode)),
      }))
      .sort((a, b) => b.weight - a.weight)
    // Relies on the descending sort above: with eight codes, the six heaviest go to defaultList
    // and the other two to spreadList.
    return { defaultList: sums.slice(0, 6), spreadList: sums.slice(6) }
  })
}

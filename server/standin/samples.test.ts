// @vitest-environment node
import Fastify from 'fastify'
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest'
import { resetWorld, tables, today, when } from './core/engine'
import { openSession } from './core/session'
import { startStandin } from './index'
import { accountOf } from './records/accounts'
import { staff } from './records/staff'

let main = ''
beforeAll(async () => void ({ main } = await startStandin(Fastify())))
afterAll(() => void (vi.useRealTimers(), vi.unstubAllEnvs()))

const home = 'GET /biz/app/homePage'

/** An account's last two digits, its request, and the figures of the reply. DAY is today. */
const figures = [
  ...['01', '02', '03'].flatMap((driver) => [
    [driver, 'GET /biz/socialSource/getBusinessStatistics', 'data.orderCount'],
    [driver, 'GET /biz/socialSource/getDeliveryStatistics?beginTime=DAY', 'data.totalWeight'],
  ]),
  ['04', 'GET /biz/warehouse/getCount?startTime=DAY', 'data.rkCount', 'data.ckCount'],
  ['04', 'POST /crm/contract/getContractCount', 'data.contractAddTotal', 'data.receivablesAmount'],
  ['05', 'GET /biz/storageStock/getStorageStock?startTime=DAY', 'data.revenueData.revenue'],
  ['05', 'GET /biz/storageStock/getUserPageReceiptList?type=DC&startTime=DAY', 'total'],
  ['08', 'GET /crmApp/contract/getPerformanceRank', 'data.2.money'],
  ...['21', '22'].flatMap((producer) => [
    [producer, `${home}/getWasteProduction`, 'data.day', 'data.month', 'data.year'],
    [producer, `${home}/getTransferQuantity`, 'data.day', 'data.month', 'data.year'],
  ]),
  ['31', `${home}/getTransportVolume?type=day`, 'data.totalComplete', 'data.totalDuring'],
  ...['41', '42'].map((plant) => [plant, `${home}/getCollectWaste`, 'data.dayCollect']),
] as [account: string, request: string, ...fields: string[]][]

/** Appointments, which may lie ahead. */
const planned = ['transitTime', 'visitDate']

/** Returns "field: time" for each time of day in `value` that has not come yet. */
function futureTimes(value: unknown, field = '', seen = new Set<unknown>()): string[] {
  if (typeof value === 'string') {
    const isAhead = /^\d{4}-\d\d-\d\d \d\d:/.test(value) && value > when()
    return isAhead && !planned.includes(field) ? [`${field}: ${value}`] : []
  }
  if (!value || typeof value !== 'object' || seen.has(value)) return []
  seen.add(value)
  return Object.entries(value).flatMap(([key, inner]) => futureTimes(inner, key, seen))
}

describe.each([
  ['Asia/Shanghai', '2027-01-01T00:00:30', '2026-12-31'],
  ['Asia/Shanghai', '2028-02-29T23:59:30', '2028-02-28'],
  ['UTC', '2031-03-31T09:30:00', '2031-03-30'],
  // The day before had 23 hours.
  ['America/Los_Angeles', '2027-03-15T00:30:00', '2027-03-14'],
])('the samples in %s at %s', (zone, now, yesterday) => {
  beforeAll(() => {
    vi.stubEnv('TZ', zone)
    vi.setSystemTime(new Date(now))
    resetWorld()
  })

  test('count days by the calendar', () => expect(today(-1)).toBe(yesterday))

  test('are dated from the reset, not from the start of the server', () =>
    expect(staff.get('6001').licenseValidityPeriod).toBe(today(5)))

  test('record nothing that has not happened yet', () =>
    expect(futureTimes(tables.map(({ rows }) => rows))).toEqual([]))

  test('give the homes and statistics figures for today', async () => {
    for (const [account, request, ...fields] of figures) {
      const [method, path] = request.replace('DAY', today()).split(' ')
      const { access_token } = openSession(accountOf(`138000000${account}`)!)
      const headers = { Authorization: `Bearer ${access_token}` }
      const reply = await (await fetch(`${main}/prod-api${path}`, { method, headers })).json()
      for (const field of fields) {
        const figure = field.split('.').reduce((part, key) => part?.[key], reply)
        expect.soft(Number(figure), `${account} ${request} ${field}`).toBeGreaterThan(0)
      }
    }
  })
})

import Fastify from 'fastify'
import { beforeAll, expect, test, vi } from 'vitest'
import { getData } from '../../../src/api/request'
import { appStore } from '../../../src/store/user'
import { accountOf } from '../records/accounts'
import { bridgeWeights, oil, serveOil, serveWeighing } from './legacyServers'
import { openSession } from './session'

beforeAll(() => {
  const host = Fastify()
  serveOil(host)
  serveWeighing(host)
  vi.stubGlobal('fetch', async (url: string, { headers }: { headers: Record<string, string> }) => {
    const path = url.replace(/^.*?\/(oil|weighing)-server/, '')
    const cookie = headers['X-Session-Cookie'] ?? ''
    const reply = await host.inject({ url: path, headers: { cookie } })
    return new Response(reply.body, { status: reply.statusCode })
  })
  oil('/mobileoil!getFullList.do', ({ query, user }) =>
    query['name'] === '无' ? [] : [{ name: query['name'] ?? '', user: user.nickName }],
  )
  oil('/oilinfo!gucollection.do', () => '1')
})

test('the oil server identifies the user by cookie and decodes the query twice', async () => {
  appStore.openSession(openSession(accountOf('13800000002')!), '13800000002')
  const name = '朝阳汽修 A&B 5#+50%'
  await expect(getData('/mobileoil!getFullList.do', { name })).resolves.toEqual([
    { name, user: '刘建军' },
  ])
  await expect(getData('/mobileoil!getFullList.do', { name: '无' })).resolves.toBeNull()
  await expect(getData('/oilinfo!gucollection.do')).resolves.toBe('1')
  appStore.openSession(openSession(accountOf('13800000001')!), '13800000001')
  await expect(getData('/oilinfo!gucollection.do')).resolves.toBe('')
})

test("the weighbridge returns a vehicle's load, or the weight set on the desk", async () => {
  const weigh = async (chepai: string) =>
    (await getData('/autoWeight/weigh/sendWeighByCP', { chepai })) as unknown as {
      oilcount: number
    }
  expect((await weigh('京A5D821')).oilcount).toBeGreaterThan(0)
  expect(await weigh('京A00000')).toEqual({ oilcount: 0 })
  bridgeWeights.set('京A5D821', 12.36)
  expect(await weigh('京A5D821')).toEqual({ oilcount: 12.36 })
})

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { appConfig } from '@/appConfig'
import { mask, openDialogs, showLoading, toast } from '@/runtime/notices'
import { getStored, setStored } from '@/runtime/storage'
import { removeToken, setClientId, setToken } from '@/store/authStorage'
import { isRefusal } from './failures'
import { writeOil } from './oilServer'
import {
  getData,
  isOk,
  post,
  readByPost,
  remove,
  serverRequest,
  silently,
  tansParams,
  withQuery,
  writeByGet,
} from './request'
import { serverUpload } from './upload'

const server = vi.fn<(url: string, request: RequestInit) => Promise<Response>>()
const answers = (body: unknown, status = 200) =>
  server.mockImplementation(() =>
    Promise.resolve(
      new Response(typeof body === 'string' ? body : JSON.stringify(body), { status }),
    ),
  )
const sent = () => {
  const [url, { headers }] = server.mock.calls.at(-1)!
  return { url, headers: headers as Record<string, string> }
}

beforeEach(() => {
  vi.stubGlobal('fetch', server)
  setToken('T1')
  toast.value = undefined
})
afterEach(() => vi.clearAllMocks())

test('a query omits empty values and keeps 0 and false', () => {
  const params = { pageNum: 1, name: '', status: null, zero: 0, no: false, text: 'A&B 中' }
  expect(tansParams(params)).toBe('pageNum=1&zero=0&no=false&text=A%26B%20%E4%B8%AD&')
  expect(tansParams({ params: { beginTime: '2026', endTime: '' } })).toBe(
    'params%5BbeginTime%5D=2026&',
  )
  expect(withQuery('/a', { name: '' })).toBe('/a')
  expect(withQuery('/a?b=1', { c: 2 })).toBe('/a?b=1&c=2')
})

test('each path is routed to its server with the right headers', async () => {
  answers({ code: 0 })
  expect(isOk(await getData('/system/user/getInfo'))).toBe(true)
  expect(sent().url).toMatch(/\/prod-api\/system\/user\/getInfo$/)
  expect(sent().headers).toMatchObject({ Authorization: 'Bearer T1' })

  await getData('/autoWeight/weigh/sendWeighByCP', { chepai: '京A1' })
  expect(sent().url).toMatch(/\/weighing-server\/weigh\/sendWeighByCP\?chepai=%E4%BA%ACA1$/)
  expect(sent().headers).toMatchObject({ Authorization: 'Bearer T1' })

  setStored('userCookies', { userRoleName: '收油员', JSESSIONID: 'X 1' })
  answers('1')
  await expect(getData('/mobileoil!save.do', { name: '中' })).resolves.toBe('1')
  expect(sent().url).toMatch(/\/oil-server\/mobileoil!save\.do\?name=%25E4%25B8%25AD&rad=\d{9}$/)
  expect(sent().headers).not.toHaveProperty('Authorization')
  expect(sent().headers['X-Session-Cookie']).toBe(
    'userRoleName=%E6%94%B6%E6%B2%B9%E5%91%98; JSESSIONID=X%201',
  )

  answers({ code: 200 })
  await serverRequest({ url: '/auth/applogin', method: 'post', headers: { isToken: false } })
  expect(sent().headers).not.toHaveProperty('Authorization')
})

test('each write has an id of its own, also when it is a GET', async () => {
  answers({ code: 200 })
  for (const send of [post, post, remove, writeByGet, getData]) await send('/biz/a')
  await writeOil('/oillog!add.do', {})
  const ids = server.mock.calls.map(([, { headers }]) => new Headers(headers).get('X-Write-Id'))
  expect(ids.map(Boolean)).toEqual([true, true, true, true, false, true])
  expect(new Set(ids).size).toBe(6)
})

test('a write that the user sends again after a lost reply keeps its id and address', async () => {
  const add = (oil: string) => () => writeOil('/oillog!add.do', { oil })
  async function repeats(first: () => Promise<unknown>, ...next: (() => Promise<unknown>)[]) {
    server.mockRejectedValueOnce(new TypeError('Failed to fetch'))
    await first().catch(() => {})
    const lost = sent()
    for (const send of next) await send()
    return sent().url === lost.url && sent().headers['X-Write-Id'] === lost.headers['X-Write-Id']
  }
  answers('1')
  expect(await repeats(add('1'), add('1'))).toBe(true)
  expect(await repeats(add('1'), add('1'), add('1'))).toBe(false)
  expect(await repeats(add('1'), add('2'), add('1'))).toBe(false)
  const pay = () => serverRequest({ url: '/pay', method: 'post', allowLostReply: true })
  answers({ code: 200 })
  expect(await repeats(pay, pay)).toBe(false)
  const list = () => readByPost('/list', {})
  expect(await repeats(list, list)).toBe(false)
})

test('an upload sends the configured client id, not one stored by an earlier log-in', async () => {
  setClientId('older')
  answers({ code: 200 })
  await serverUpload({ url: '/upload', file: new File(['a'], 'a.png') })
  expect(sent().headers['clientid']).toBe(appConfig.appClientId)
})

test('a silent request shows no toast and closes no mask', async () => {
  answers({ code: 500, msg: '数据库繁忙' })
  showLoading('提交中')
  await expect(silently(() => getData('/biz/a'))).rejects.toBe('500')
  expect(toast.value).toBeUndefined()
  expect(mask.value).toBeDefined()
  await expect(getData('/biz/a')).rejects.toBe('500')
  expect(toast.value?.text).toBe('数据库繁忙')
})

test.each<[text: string, list: unknown]>([
  ['<dblist></dblist>', null],
  ['<?xml version="1.0"?><DBLIST/>', null],
  [
    '<dblist><MapList><name> A&amp;B </name><id>1</id><id>2</id></MapList></dblist>',
    [{ name: 'A&B', id: '1' }],
  ],
  ['1\n', '1'],
])('parses the oil server response %s', async (text, list) => {
  answers(text)
  await expect(getData('/oillog!list.do')).resolves.toEqual(list)
})

test.each<[reply: unknown, status: number, rejection: unknown, notice: string]>([
  [{ code: 500, msg: '重量超出' }, 200, '500', '重量超出'],
  [{ code: 403, msg: 'denied' }, 200, 403, '当前操作没有权限'],
  [{ code: 'E7', msg: '签名无效' }, 200, NaN, '签名无效'],
  ['<h1>502</h1>', 502, 502, '服务器开小差啦，请稍后再重试或联系运维管理员进行处理'],
  ['<h1>ok</h1>', 200, expect.any(Error), '服务器返回的内容无法识别，请稍后再试。'],
])(
  '%o with status %i shows one toast and closes the mask',
  async (reply, status, rejection, notice) => {
    showLoading()
    answers(reply, status)
    await expect(getData('/biz/order')).rejects.toEqual(rejection)
    expect(toast.value?.text).toBe(notice)
    expect(mask.value).toBeUndefined()
  },
)

test.each<[reply: unknown, status: number]>([
  [{ code: 502 }, 502],
  [{ code: 504, msg: 'Gateway Timeout' }, 200],
  ['<h1>504</h1>', 504],
  ['<h1>error</h1>', 500],
  ['{"code":2', 200],
])('%o with status %i is a lost reply, not a refusal', async (reply, status) => {
  answers(reply, status)
  await expect(serverRequest({ url: '/biz/pay', allowLostReply: true })).resolves.toBeUndefined()
  expect(toast.value).toBeUndefined()
})

test("a gateway's code is no refusal", () =>
  expect(['500', 403, 601, 502, 504, '超时'].filter(isRefusal)).toEqual(['500', 403, 601]))

test('a 401 from the oil server drops its session and asks for one log-in only', async () => {
  setStored('userCookies', { JSESSIONID: 'X' })
  answers('', 401)
  await getData('/oillog!list.do')
  expect(getStored('userCookies')).toBeUndefined()
  expect(openDialogs).toHaveLength(1)
  openDialogs[0]!.answer({ confirm: false, cancel: false })

  await expect(getData('/oillog!list.do')).resolves.toBe('')
  expect(openDialogs).toHaveLength(0)
})

test('a JSON error in place of a file is treated as an error', async () => {
  answers({ code: 500, msg: '没有可导出的数据' })
  await expect(serverRequest({ url: '/biz/export', responseType: 'arraybuffer' })).rejects.toBe(
    '500',
  )
  expect(toast.value?.text).toBe('没有可导出的数据')
})

test('a captive portal page is not treated as a file', async () => {
  const headers = { 'content-type': 'text/html; charset=utf-8' }
  server.mockResolvedValue(new Response('<html>请先登录无线网络</html>', { headers }))
  await expect(serverRequest({ url: '/biz/export', responseType: 'arraybuffer' })).rejects.toBe(
    '500',
  )
  expect(toast.value?.text).toBe('服务器返回的内容无法识别，请稍后再试。')
})

test('an expired log-in resolves and shows one dialog, and none for an older session', async () => {
  answers({ code: 401 })
  const replies = await Promise.all([getData('/a'), getData('/b'), getData('/c')])
  expect(replies.some(isOk)).toBe(false)
  expect(openDialogs).toHaveLength(1)
  openDialogs[0]!.answer({ confirm: false, cancel: false })

  const late = getData('/d')
  removeToken()
  await late
  expect(openDialogs).toHaveLength(0)
})

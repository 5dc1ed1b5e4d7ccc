import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { postInvoiceApply } from '@/api/approval/invoiceApplyApi'
import { writeOil } from '@/api/oil/oilServer'
import { addPoundList } from '@/api/stockFlow/poundListApi'
import { addReceiptBatch } from '@/api/warehouse/selfReceiptOrderApi'
import { appConfig } from '@/appConfig'
import { mask, openDialogs, showLoading, toast } from '@/runtime/notices'
import { getStored, setStored } from '@/runtime/storage'
import { removeToken, setClientId, setToken } from '@/store/authStorage'
import { isRefusal } from './failures'
import { forgetLostChanges } from './lostWrites'
import {
  create,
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
afterEach(() => (vi.clearAllMocks(), vi.useRealTimers()))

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

/** Responds like the host, which names the write in its reply. */
const hostAnswers = (body: unknown, status = 200) =>
  server.mockImplementation((_, { headers }) =>
    Promise.resolve(
      new Response(typeof body === 'string' ? body : JSON.stringify(body), {
        status,
        headers: { 'x-write-id': new Headers(headers).get('X-Write-Id') ?? '' },
      }),
    ),
  )

test('each write has an id of its own, also when it is a GET', async () => {
  hostAnswers({ code: 200 })
  for (const send of [post, create, remove, writeByGet, getData]) await send('/biz/a', {})
  await readByPost('/biz/a', {})
  await writeOil('/oillog!add.do', {})
  const ids = server.mock.calls.map(([, { headers }]) => new Headers(headers).get('X-Write-Id'))
  expect(ids.map(Boolean)).toEqual([true, true, true, true, false, false, true])
  expect(new Set(ids).size).toBe(6)
})

/** A time-out, as WebKit reports it. */
const lose = () => server.mockRejectedValueOnce(new DOMException('', 'AbortError'))
const cut = () => server.mockRejectedValueOnce(new TypeError('Failed to fetch'))
const intercept =
  (body: string, status = 200) =>
  () =>
    server.mockResolvedValueOnce(new Response(body, { status }))
const portal = intercept('<html>请先登录无线网络</html>')
const refuse = () => hostAnswers({ code: 500, msg: '重量超出' })
const busy = () => hostAnswers({ code: 503 })
const crash = () => hostAnswers('<h1>Whitelabel Error Page</h1>', 500)

const add = (name: string) => () => create('/biz/add', { name })
const oil = (name: string) => () => writeOil('/oillog!add.do', { name }, 'create')
const change = (state: string) => () => post('/biz/state', { state })
const approve = () => postInvoiceApply({ list: [], status: 'YQR', remark: '同意', staff: '周' })
const confirmTicket = () =>
  addPoundList({ poundId: ['1'], status: 'YQR', signature: '', remark: '同意' })
const receive = () => addReceiptBatch({ ids: ['1', '2'] })
const text = () => writeByGet('/sms', { phone: 1 }, 'always')
const pay = () =>
  serverRequest({ url: '/pay', method: 'post', kind: 'create', allowLostReply: true })
const reload = () => Promise.resolve(forgetLostChanges())
const anHour = () => Promise.resolve(vi.setSystemTime(Date.now() + 3600_000))
type Step = () => Promise<unknown>

test.each<[isRepeat: boolean, outcomes: (() => unknown)[], steps: Step[]]>([
  [true, [lose], [add('1'), add('1')]],
  [true, [lose], [oil('1'), oil('1')]],
  [true, [lose, portal, intercept('', 504)], [add('1'), add('1'), add('1'), add('1')]],
  [true, [lose, portal], [oil('1'), oil('1'), oil('1')]],
  [true, [lose], [add('1'), add('2'), change('on'), add('1')]],
  [true, [lose], [add('1'), reload, add('1')]],
  [true, [lose], [approve, reload, approve]],
  [true, [lose], [confirmTicket, reload, confirmTicket]],
  [true, [lose], [receive, reload, receive]],
  [false, [lose], [approve, anHour, reload, approve]],
  [false, [lose], [add('1'), change('deleted'), reload, add('1')]],
  [true, [lose], [change('off'), add('1'), change('off')]],
  [false, [lose], [change('off'), reload, change('off')]],
  [false, [lose], [change('off'), change('on'), change('off')]],
  [false, [lose], [add('1'), add('1'), add('1')]],
  [false, [refuse], [add('1'), add('1')]],
  [false, [crash], [add('1'), add('1')]],
  [false, [lose], [text, text]],
  [true, [crash], [pay, pay]],
  [false, [busy], [pay, pay]],
])('case %#: the last write is the first one again: %s', async (isRepeat, outcomes, steps) => {
  hostAnswers('1')
  const ids: unknown[] = []
  for (const step of steps) {
    outcomes.shift()?.()
    await step().catch(() => {})
    ids.push(`${sent().url} ${sent().headers['x-write-id']}`)
  }
  expect(ids.at(-1) === ids[0]).toBe(isRepeat)
})

test('a write whose connection breaks is sent again with its id, but not for long', async () => {
  vi.useFakeTimers()
  for (const [breaks, isSaved] of [
    [2, true],
    [3, false],
  ] as const) {
    server.mockClear()
    hostAnswers({ code: 200 })
    for (let at = 0; at < breaks; at++) cut()
    const saving = add('1')().then(isOk, () => false)
    await vi.advanceTimersByTimeAsync(3000)
    expect(await saving).toBe(isSaved)
    const ids = server.mock.calls.map(([, { headers }]) => new Headers(headers).get('X-Write-Id'))
    expect([ids.length, new Set(ids).size]).toEqual([3, 1])
  }
  vi.useRealTimers()
})

test('after a gateway has given up, the user is told to look before saving again', async () => {
  for (const [send, dialogs] of [
    [change('on'), 0],
    [add('1'), 1],
  ] as const) {
    hostAnswers('<h1>504</h1>', 504)
    await expect(send()).rejects.toBe(504)
    expect(openDialogs).toHaveLength(dialogs)
  }
  openDialogs[0]!.answer({ confirm: true, cancel: false })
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

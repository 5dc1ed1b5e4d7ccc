import { appConfig } from '@/appConfig'
import { type HttpRequest, type HttpResponse, sendHttp } from '@/runtime/network'
import { hideLoading, showDialog, showToast } from '@/runtime/notices'
import { wait } from '@/runtime/timers'
import { readXmlList } from '@/runtime/xml'
import { getToken } from '@/store/authStorage'
import { isMissing } from '@/utils/serverData'
import { isGatewayCode, markReported } from './failures'
import { isAnswerTo, keepLost, recheck, startWrite, type WriteKind } from './lostWrites'
import { endOilSession, oilHeaders, reportExpiry, sessionHeaders } from './session'

export interface DataReply<T = unknown> {
  code: number
  msg?: string
  data?: T
}

export interface ListReply<T = unknown> {
  code: number
  msg?: string
  rows?: T[]
  total?: number
}

export type Params = Record<string, unknown>

export interface RequestOptions {
  url: string
  method?: 'get' | 'post' | 'put' | 'delete'
  /** What the request does. Default: `read` for GET, otherwise `change`. */
  kind?: 'read' | WriteKind
  params?: Params | undefined
  data?: unknown
  header?: Record<string, string>
  /** `isToken: false` sends no session headers. */
  headers?: { isToken?: boolean }
  timeout?: number
  responseType?: 'arraybuffer'
  /** Which notices to show: failure toasts, the expiry dialog, both or neither. */
  notices?: 'all' | 'failures' | 'expiry' | 'none'
  /**
   * Resolves with undefined, without a toast, when the server's own reply does not arrive. For a
   * payment, which keeps its id until then, so that it can be sent again.
   */
  allowLostReply?: boolean
}

export const errorCodeTexts: Record<string, string> = {
  401: '认证失败，无法访问系统资源',
  403: '当前操作没有权限',
  404: '访问资源不存在',
  default: '服务器开小差啦，请稍后再重试或联系运维管理员进行处理',
}

const noResponseText = '服务器开小差啦，请稍后再重试或联系运维管理员进行处理。'
const unsettledText = '服务器没有及时答复，可能已经保存。请先查看记录，确认没有保存再重新提交。'
const unreadableText = '服务器返回的内容无法识别，请稍后再试。'
export const networkErrorText = '网络服务开小差了呢，请检测网络环境后重试或联系运维管理员进行处理。'

/** Returns true for a successful reply. Needed because an expired log-in also resolves. */
export function isOk(reply: { code?: number | string } | null | undefined): boolean {
  const code = Number(reply?.code)
  return code === 200 || code === 0
}

/** Builds a query string, omitting empty values. */
export function tansParams(params: Params): string {
  let text = ''
  for (const [name, value] of Object.entries(params)) {
    if (isMissing(value)) continue
    if (typeof value !== 'object') {
      text += `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}&`
      continue
    }
    for (const [inner, innerValue] of Object.entries(value as Params)) {
      if (isMissing(innerValue)) continue
      text += `${encodeURIComponent(`${name}[${inner}]`)}=${encodeURIComponent(String(innerValue))}&`
    }
  }
  return text
}

export function withQuery(url: string, params?: Params): string {
  const query = params ? tansParams(params).slice(0, -1) : ''
  if (!query) return url
  return `${url}${url.includes('?') ? '&' : '?'}${query}`
}

const oilPaths =
  /\/(mobileoil|commonagent|oillog|commoncompany|commonroute|commonvehicle|oilcollect|oilinfo|commonaccountdata)/

interface Target {
  url: string
  headers: Record<string, string>
  isOil: boolean
}

function chooseServer(options: RequestOptions): Target {
  const address = withQuery(options.url, options.params)
  if (!address.includes('/autoWeight') && oilPaths.test(address)) {
    const random = 100000000 + Math.floor(Math.random() * 900000000)
    return {
      // The legacy server decodes its query twice.
      url: appConfig.baseFyUrl + encodeURI(withQuery(address, { rad: random })).replace(/^\//, ''),
      headers: {
        'Content-Type': 'application/x-www-form-urlencoded',
        ...oilHeaders(),
      },
      isOil: true,
    }
  }
  const session = options.headers?.isToken === false ? {} : sessionHeaders()
  const isJson = 'Authorization' in session || options.data !== undefined
  return {
    url: address.includes('/autoWeight')
      ? appConfig.weighUrl + address.replace('/autoWeight', '')
      : appConfig.baseUrl + address,
    headers: {
      ...options.header,
      ...session,
      ...(isJson && { 'Content-Type': 'application/json' }),
    },
    isOil: false,
  }
}

/** Shows a failure toast, which also closes the mask. */
function fail(options: Pick<RequestOptions, 'notices'>, text: string): void {
  if ((options.notices ?? 'all') !== 'all' && options.notices !== 'failures') return
  showToast(text, { ms: 3000 })
}

let isSilent = false

/**
 * Suppresses the failure toasts of requests that `work` starts synchronously. For background loads,
 * such as a dashboard refresh.
 */
export function silently<T>(work: () => T): T {
  isSilent = true
  try {
    return work()
  } finally {
    isSilent = false
  }
}

export function messageOf(code: number, body: unknown): string {
  const msg = (body as { msg?: unknown } | null | undefined)?.msg
  return errorCodeTexts[code] ?? ((typeof msg === 'string' && msg) || errorCodeTexts['default']!)
}

/** The reply code, or the HTTP status when the body has none; 0 counts as 200. */
export function codeOf(body: unknown, status: number): number {
  const code = Number((body as { code?: unknown } | null | undefined)?.code ?? status)
  return code === 0 ? 200 : code
}

/**
 * Handles a reply code: a failure is shown and thrown; an expired log-in opens its dialog and
 * returns.
 */
export function checkCode(
  options: Pick<RequestOptions, 'notices'>,
  code: number,
  body: unknown,
  sentToken: string,
): void {
  if (code === 200) return
  if (code === 401) {
    // Ignore an expiry that belongs to an earlier session.
    if (sentToken !== getToken() || options.notices === 'none') return
    hideLoading()
    if (options.notices !== 'failures') void reportExpiry()
    return
  }
  fail(options, messageOf(code, body))
  throw code === 500 ? '500' : code
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/**
 * Tells the server's own reply from that of a gateway or a captive portal. The oil server's reply to
 * a write is a bare number.
 */
function isOwnReply(body: DataReply | number | undefined, status: number): boolean {
  const code = typeof body === 'number' ? body : body?.code
  return !isMissing(code) && !isGatewayCode(status) && !isGatewayCode(Number(code))
}

/**
 * Detects a JSON error where a file was expected, or the HTML page of a captive portal.
 */
export function refusalIn({ headers, data }: HttpResponse<ArrayBuffer>): DataReply | undefined {
  if (headers['content-type']?.startsWith('text/html')) return { code: 500, msg: unreadableText }
  const reply = replyIn(data)
  return isOk(reply) ? undefined : reply
}

/** Returns the JSON reply that a server sent in place of a file. */
export function replyIn(data: ArrayBuffer): DataReply | undefined {
  if (data.byteLength > 100_000) return undefined
  const body = parseJson(new TextDecoder().decode(data))
  return body && typeof body === 'object' && 'code' in body ? (body as DataReply) : undefined
}

/** Parses a legacy reply: a list of flat text records, null for an empty list, or a bare code. */
function readOil(text: string): unknown {
  const start = text.search(/<dblist[\s/>]/i)
  return start < 0 ? text.trim() : readXmlList(text.slice(start), 'MapList')
}

/**
 * Sends a write again when its connection breaks: often only the reply was lost, and thanks to the
 * id the host then returns it. The user is waiting, so not for long, and not after a time-out.
 */
async function sendPatiently(request: HttpRequest): Promise<HttpResponse> {
  for (const ms of request.writeId ? [1000, 2000] : []) {
    try {
      return await sendHttp(request)
    } catch (error) {
      if ((error as Error).message === 'timeout') throw error
    }
    await wait(ms)
  }
  return sendHttp(request)
}

/** A successful reply is a whole `T`. That of an expired log-in has only its `code` and `msg`. */
export type Reply<T> = Partial<T> & { code: number }

/**
 * Sends a request to the server that its path belongs to. Resolves with the body on code 200 and on
 * an expired log-in, so check it with `isOk` or use `send`. Rejects after showing any other failure.
 */
export function serverRequest<T = DataReply>(
  request: RequestOptions & { allowLostReply: true },
): Promise<Reply<T> | undefined>
export function serverRequest<T = DataReply>(request: RequestOptions): Promise<Reply<T>>
export async function serverRequest(request: RequestOptions): Promise<unknown> {
  const options = isSilent ? { notices: 'expiry' as const, ...request } : request
  const target = chooseServer(options)
  const { method = 'get', kind = method === 'get' ? 'read' : 'change' } = options
  const write =
    kind === 'read'
      ? undefined
      : startWrite(kind, `${method} ${options.url}`, [options.params, options.data], target.url)
  const sentToken = getToken()
  let response: HttpResponse
  try {
    // With `allowLostReply` the caller sends it again.
    response = await (options.allowLostReply ? sendHttp : sendPatiently)({
      url: write?.url ?? target.url,
      method,
      headers: target.headers,
      writeId: write?.id,
      timeout: options.timeout ?? 30000,
      ...(options.data !== undefined && {
        body: target.isOil ? tansParams(options.data as Params) : JSON.stringify(options.data),
      }),
      ...(options.responseType && { responseType: options.responseType }),
    })
  } catch {
    if (write) keepLost(write)
    if (options.allowLostReply) return undefined
    fail(options, noResponseText)
    throw noResponseText
  }

  if (options.responseType) {
    const refusal =
      response.status === 200 ? refusalIn(response as HttpResponse<ArrayBuffer>) : undefined
    const code = codeOf(refusal, response.status)
    checkCode(options, code, refusal, sentToken)
    return { ...response, status: code }
  }

  const body = parseJson(response.data as string) as DataReply | undefined
  const code = target.isOil ? response.status : codeOf(body, response.status)
  const isLost = code !== 401 && !isOwnReply(body, response.status)
  const isFinal = write && isAnswerTo(write, response)
  // After a 503 in the body the next try needs a new id: the host would answer the old one with it.
  const isKept = !isFinal || (options.allowLostReply && code !== 503)
  if (write && isLost && isKept) keepLost(write)
  if (isLost && options.allowLostReply) return undefined
  const isOnce = write?.kind === 'create' || write?.kind === 'step'
  if (isFinal && isOnce && isGatewayCode(code) && code !== 503) {
    // A gateway has given up on the server, which may still finish. Only the user can find out, and
    // another tap is a new record. Its own page may be the list to look at.
    hideLoading()
    const seen = showDialog({ text: unsettledText, showCancel: false }).then(() => recheck(write))
    // An approval stays locked, and its list then drops what was decided all the same.
    if (write.kind === 'step') await seen
    throw code
  }

  if (target.isOil) {
    if (response.status === 401 && !endOilSession(target.headers['Cookie'])) return ''
    checkCode(options, code, undefined, sentToken)
    if (code !== 200) return response
    try {
      return readOil(response.data as string)
    } catch (error) {
      fail(options, errorText(error))
      throw markReported(error as Error)
    }
  }

  checkCode(options, code, body, sentToken)
  if (body === undefined && code === 200) {
    const error = new Error(unreadableText)
    fail(options, errorText(error))
    throw markReported(error)
  }
  return body ?? { code }
}

export function errorText(error: unknown): string {
  const text = error instanceof Error ? error.message : String(error)
  if (text === 'Network Error') return networkErrorText
  if (/timeout|Request failed with status code/.test(text)) return noResponseText
  return text
}

// Shorthands for the API modules.

export const getData = <T>(url: string, params?: Params) =>
  serverRequest<DataReply<T>>({ url, params })

export const getRows = <T>(url: string, params?: Params) =>
  serverRequest<ListReply<T>>({ url, params })

/** For an endpoint that takes its write as a GET. */
export const writeByGet = <T = unknown>(url: string, params?: Params, kind: WriteKind = 'change') =>
  serverRequest<DataReply<T>>({ url, params, kind })

/** Posts a new record. Sent again after a lost reply, it is still recorded once. */
export const create = <T = unknown>(url: string, data: unknown) =>
  serverRequest<DataReply<T>>({ url, method: 'post', kind: 'create', data })

/** Posts an approval. It must count once, or it also counts for the next approver. */
export const decide = (url: string, data: unknown) =>
  serverRequest({ url, method: 'post', kind: 'step', data })

export const post = <T = unknown>(url: string, data: unknown = {}) =>
  serverRequest<DataReply<T>>({ url, method: 'post', data })

/** For an endpoint that takes its query as a POST. */
export const readByPost = <T = unknown>(url: string, data: unknown) =>
  serverRequest<DataReply<T>>({ url, method: 'post', kind: 'read', data })

export const put = <T = unknown>(url: string, data: unknown = {}) =>
  serverRequest<DataReply<T>>({ url, method: 'put', data })

export const remove = <T = unknown>(url: string, params?: Params) =>
  serverRequest<DataReply<T>>({ url, method: 'delete', params })

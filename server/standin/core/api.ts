import type {} from '@fastify/multipart'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { Account } from '../records/accounts'
import { FileReply, Redirect, Refusal, Reply, type Values } from './engine'
import { origins } from './origins'
import { accountOfToken } from './session'
import { fromWire, toWire } from './wire'

export interface UploadedPart {
  /** Name of the form field. */
  field: string
  name: string
  type: string
  data: Buffer
}

export interface Call {
  query: Values
  body: Values
  params: Record<string, string>
  headers: Record<string, string | undefined>
  /** The logged-in user. */
  user: Account
  /** The user's acting role. */
  role: string
  token: string
  /** The uploaded file of a multipart call. */
  file: () => Promise<UploadedPart>
  /** The file store's origin. */
  origin: string
}

export type Handler = (call: Call) => unknown

interface Options {
  /** Needs no log-in. */
  isOpen?: boolean
}

type Define = (path: string, handler: Handler, options?: Options) => void

/** Defines endpoints: `api.get('/biz/order/list', (call) => page(orders.rows, call.query))`. */
export interface Api {
  get: Define
  post: Define
  put: Define
  delete: Define
}

export function callOf(request: FastifyRequest): Omit<Call, 'user' | 'role'> {
  const token = String(request.headers.authorization ?? '').replace(/^Bearer /, '')
  return {
    query: (request.query ?? {}) as Values,
    body: fromWire(request.body ?? {}) as Values,
    params: request.params as Record<string, string>,
    headers: request.headers as Record<string, string | undefined>,
    token,
    origin: origins.files,
    file: async () => {
      const part = await request.file()
      if (!part) throw new Refusal('请选择文件')
      const { fieldname: field, filename: name, mimetype: type } = part
      return { field, name, type, data: await part.toBuffer() }
    },
  }
}

export async function send(reply: FastifyReply, work: () => unknown): Promise<unknown> {
  try {
    const result = await work()
    if (result instanceof Redirect) return await reply.redirect(result.address)
    if (result instanceof FileReply) return await reply.type(result.type).send(result.data)
    if (result instanceof Reply) return { code: 200, msg: '操作成功', ...result.body }
    return { code: 200, msg: '操作成功', ...(result !== undefined && { data: result }) }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, msg: error.message }
    throw error
  }
}

/** Endpoints in the main server's style: JSON under `prefix`, a Bearer token, and a code in every reply. */
export function jsonApi(app: FastifyInstance, prefix: string): Api {
  const define =
    (method: 'GET' | 'POST' | 'PUT' | 'DELETE'): Define =>
    (path, handler, options = {}) => {
      app.route({
        method,
        url: prefix + path,
        preSerialization: async (_request, _reply, body) => toWire(body),
        handler: (request, reply) =>
          send(reply, () => {
            const call = callOf(request)
            const user = accountOfToken(call.token)
            if (!user && !options.isOpen) throw new Refusal('认证失败，无法访问系统资源', 401)
            return handler({ ...call, user: user!, role: user?.roles[0] ?? '' })
          }),
      })
    }
  return { get: define('GET'), post: define('POST'), put: define('PUT'), delete: define('DELETE') }
}

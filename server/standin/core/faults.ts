import type { FastifyInstance } from 'fastify'
import { onReset } from './engine'

export type FaultKind =
  '401' | '403' | '404' | '500' | 'http500' | 'zero' | 'garbage' | 'silent' | 'slow'

export interface Fault {
  /** Part of the request path; empty for every request. */
  path: string
  kind: FaultKind
  /** How many requests it affects; all of them when absent. */
  times?: number
  ms?: number
  msg?: string
}

export let faults: Fault[] = []
onReset(() => (faults = []))

export const addFault = (fault: Fault) => void faults.unshift(fault)
export const clearFaults = () => (faults = [])

function takeFault(url: string): Fault | undefined {
  const fault = faults.find((one) => url.includes(one.path))
  if (fault?.times && --fault.times === 0) faults.splice(faults.indexOf(fault), 1)
  return fault
}

const codes: Partial<Record<FaultKind, number>> = {
  401: 401,
  403: 403,
  404: 404,
  500: 500,
  zero: 0,
}

/**
 * Makes a server respond late, wrongly or never, as set on the desk. `prefix` is the path under
 * which the app reaches the server, so that a fault can name it.
 */
export function serveFaults(app: FastifyInstance, prefix = ''): void {
  app.addHook('preHandler', async (request, reply) => {
    const fault = takeFault(prefix + request.url)
    if (!fault) return
    if (fault.kind === 'slow') {
      await new Promise((resolve) => setTimeout(resolve, fault.ms ?? 3000))
      return
    }
    if (fault.kind === 'silent') {
      reply.hijack()
      request.raw.socket.destroy()
      return
    }
    if (fault.kind === 'http500') return reply.code(500).type('text/html').send('<h1>502</h1>')
    if (fault.kind === 'garbage') return reply.type('text/html').send('<html>not json</html>')
    return reply.send({ code: codes[fault.kind], msg: fault.msg ?? '服务器处理失败（演练）' })
  })
}

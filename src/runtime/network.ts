/** HTTP as the phone does it. Rejects only when no answer came; every status code is an answer. */

export interface HttpRequest {
  url: string
  method?: string
  headers?: Record<string, string>
  body?: string | FormData
  timeout?: number
  responseType?: 'text' | 'arraybuffer'
}

export interface HttpAnswer<T = unknown> {
  status: number
  headers: Record<string, string>
  data: T
}

export class NoAnswer extends Error {
  override name = 'NoAnswer'
}

const defaultTimeout = 60000

export async function sendHttp(request: HttpRequest): Promise<HttpAnswer> {
  const { Cookie: cookie, ...headers } = request.headers ?? {}
  // A browser sends no Cookie header of a script's making; the host puts this one in its place.
  if (cookie) headers['X-Session-Cookie'] = cookie
  try {
    const reply = await fetch(request.url, {
      method: (request.method ?? 'get').toUpperCase(),
      headers,
      body: request.body ?? null,
      signal: AbortSignal.timeout(request.timeout ?? defaultTimeout),
    })
    return {
      status: reply.status,
      headers: Object.fromEntries(reply.headers),
      data: request.responseType === 'arraybuffer' ? await reply.arrayBuffer() : await reply.text(),
    }
  } catch (error) {
    const isLate = error instanceof DOMException && error.name === 'TimeoutError'
    throw new NoAnswer(isLate ? 'timeout' : 'Network Error', { cause: error })
  }
}

/** HTTP client. Requests reject only on a network failure or timeout, never on a status code. */

export interface HttpRequest {
  url: string
  method?: string
  headers?: Record<string, string>
  body?: string | FormData
  /** Names a write, so that the host forwards it once. */
  writeId?: string | undefined
  timeout?: number
  responseType?: 'text' | 'arraybuffer'
}

export interface HttpResponse<T = unknown> {
  status: number
  headers: Record<string, string>
  data: T
}

export class NoResponse extends Error {
  override name = 'NoResponse'
}

const defaultTimeout = 60000

/** The host repeats it in its response; what comes without it was sent by something in between. */
export const writeIdHeader = 'x-write-id'

// `randomUUID` exists on secure pages only.
export const newWriteId = () => crypto.getRandomValues(new Uint32Array(4)).join('-')

/**
 * The browser repeats a request by itself when its connection breaks without a response, and only
 * the id of a write tells the host. Scripts cannot set the Cookie header, so the host restores it
 * from a substitute header.
 */
function headersOf(headers: Record<string, string> = {}, writeId: string | undefined) {
  const { Cookie: cookie, ...rest } = headers
  return {
    ...rest,
    ...(cookie && { 'X-Session-Cookie': cookie }),
    ...(writeId && { [writeIdHeader]: writeId }),
  }
}

export async function sendHttp(request: HttpRequest): Promise<HttpResponse> {
  try {
    const response = await fetch(request.url, {
      method: (request.method ?? 'get').toUpperCase(),
      headers: headersOf(request.headers, request.writeId),
      body: request.body ?? null,
      // A write by GET must not be answered from the browser's cache.
      cache: request.writeId ? 'no-store' : 'default',
      signal: AbortSignal.timeout(request.timeout ?? defaultTimeout),
    })
    return {
      status: response.status,
      headers: Object.fromEntries(response.headers),
      data:
        request.responseType === 'arraybuffer'
          ? await response.arrayBuffer()
          : await response.text(),
    }
  } catch (error) {
    // WebKit calls a time-out an AbortError.
    const isLate = error instanceof DOMException
    throw new NoResponse(isLate ? 'timeout' : 'Network Error', { cause: error })
  }
}

/**
 * Posts a form and reports upload progress from 0 to 1. A photo can take minutes on a weak
 * connection, so it aborts only after `timeout` without progress.
 */
export function sendForm(
  request: Omit<HttpRequest, 'method' | 'writeId' | 'responseType'>,
  onProgress: (part: number) => void,
  signal?: AbortSignal,
): Promise<HttpResponse<string>> {
  return new Promise((resolve, reject) => {
    const call = new XMLHttpRequest()
    let timer: ReturnType<typeof setTimeout>
    const wait = () => {
      clearTimeout(timer)
      timer = setTimeout(() => call.abort(), request.timeout ?? defaultTimeout)
    }
    call.upload.onprogress = ({ loaded, total }) => {
      wait()
      onProgress(total ? loaded / total : 0)
    }
    call.onload = () => resolve({ status: call.status, headers: {}, data: call.responseText })
    call.onerror = () => reject(new NoResponse('Network Error'))
    call.onabort = () => reject(new NoResponse('timeout'))
    call.onloadend = () => clearTimeout(timer)
    signal?.addEventListener('abort', () => call.abort())
    call.open('POST', request.url)
    for (const [name, value] of Object.entries(headersOf(request.headers, newWriteId()))) {
      call.setRequestHeader(name, value)
    }
    wait()
    call.send(request.body ?? null)
  })
}

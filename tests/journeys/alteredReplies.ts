/**
 * - `nulls`: every value except ids is null; nested lists and records keep their shape.
 * - `hollow`: nested lists and records are null too.
 * - `empty`: lists have no rows.
 * - `bare`: successful replies without `data` and `rows`.
 * - `long`: Chinese texts are followed by markup and a very long tail, and times have a zone.
 * - `failing`: HTTP 500.
 */
export type ReplyMode = 'good' | 'nulls' | 'hollow' | 'empty' | 'bare' | 'long' | 'failing'

interface Traffic {
  mode: ReplyMode
  pending: number
  /** Requests since the counters were last reset. */
  sent: number
  /** Whether a record had nested lists or records, so that `hollow` differs from `nulls`. */
  hasNested: boolean
}

declare global {
  interface Window {
    traffic: Traffic
  }
}

/** Runs in the browser as an init script: counts the app's requests and alters their replies. */
export function alterReplies(mode: ReplyMode): void {
  const traffic: Traffic = (window.traffic = { mode, pending: 0, sent: 0, hasNested: false })
  const realFetch = window.fetch.bind(window)
  const isObject = (value: unknown): value is object => !!value && typeof value === 'object'

  function blank(value: unknown, isNested = false): unknown {
    if (!isObject(value)) return isNested ? null : value
    if (isNested && Object.keys(value).length) traffic.hasNested = true
    if (isNested && traffic.mode === 'hollow') return null
    if (Array.isArray(value)) return value.map((row) => blank(row))
    const fields = Object.entries(value)
    return Object.fromEntries(
      fields.map(([name, inner]) => [name, /(^id|Id)$/.test(name) ? inner : blank(inner, true)]),
    )
  }

  const tail = `<b class="injected">粗</b>${'W1'.repeat(30)}${'很长的名字'.repeat(14)}`

  /** Units, addresses and embedded JSON or HTML keep their value. */
  function lengthen(name: string, value: unknown) {
    if (typeof value !== 'string') return value
    if (/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(value))
      return `${value.replace(' ', 'T')}.000+08:00`
    const isProse = /^(?![[{<]|http).*\p{Script=Han}/u.test(value)
    return isProse && !/unit/i.test(name) ? value + tail : value
  }

  function alter(body: Record<string, unknown>) {
    if (traffic.mode === 'long') return JSON.stringify(body, lengthen)
    if (traffic.mode === 'bare') return JSON.stringify({ code: body['code'], msg: body['msg'] })
    const fields = Object.entries(body).map(([name, value]) => {
      if (name === 'code' || name === 'msg') return [name, value]
      if (traffic.mode === 'empty')
        return [name, name === 'total' ? 0 : Array.isArray(value) ? [] : value]
      return [name, name === 'total' ? value : blank(value, name !== 'rows' && name !== 'data')]
    })
    return JSON.stringify(Object.fromEntries(fields))
  }

  /** The legacy server sends XML, in which an unset field is an empty element. */
  function alterXml(text: string) {
    if (traffic.mode === 'empty') return text.replace(/<MapList>.*<\/MapList>/s, '')
    if (traffic.mode === 'long')
      return text.replace(/\p{Script=Han}(?=<\/)/gu, `$&${tail.replaceAll('<', '&lt;')}`)
    return text.replace(/<(\w+)>[^<]+<\/\1>/g, (all, tag: string) =>
      /id$/i.test(tag) ? all : `<${tag}/>`,
    )
  }

  window.fetch = async (input, init) => {
    const url = String(input)
    const isServer = /\/(prod-api|oil-server|weighing-server|map-server)\//.test(url)
    // Without its session the app would not get as far as the page.
    if (!isServer || /\/user\/getInfo|\/getRouters/.test(url)) return realFetch(input, init)
    traffic.sent++
    if (traffic.mode === 'failing') return new Response('<h1>502</h1>', { status: 500 })
    traffic.pending++
    try {
      const reply = await realFetch(input, init)
      const type = reply.headers.get('content-type') ?? ''
      const text = await reply.clone().text()
      if (traffic.mode === 'good' || /\/dict\/data\/|\/map-server\//.test(url)) return reply
      if (type.includes('json')) return new Response(alter(JSON.parse(text) as never), reply)
      return url.includes('/oil-server/') ? new Response(alterXml(text), reply) : reply
    } finally {
      traffic.pending--
    }
  }
}

/** Text rewrites of the national relay. Bodies are read as latin1, so any charset survives. */

export const scriptPath = '/__app/report.js'

/** Replaces every address of the origin `from` in a text by the same address at `to`. */
export function swapOrigin(text: string, from: string, to: string): string {
  const [source, target] = [new URL(from), new URL(to)]
  // Pages write their own origin in many ways: JSON-escaped, without scheme, with the default port.
  const host = source.hostname.replace(/[.[\]]/g, '\\$&')
  const port = source.port ? `:${source.port}` : '(?::80|:443)?'
  const address = new RegExp(`(https?:)?(//|\\\\/\\\\/)${host}${port}(?![\\w.:@-])`, 'gi')
  return text.replace(
    address,
    (_, scheme: string | undefined, slashes: string) =>
      (scheme ? target.protocol : '') + slashes + target.host,
  )
}

const upToHead =
  /^(?:\xef\xbb\xbf)?(?:\s|<!--[^]*?-->|<[!?][^>]*>|<html(?:\s[^>]*)?>)*(?:<head(?:\s[^>]*)?>)?/i

/**
 * Puts the reporting script first in a document's head. It is a short tag and not inline code,
 * because a charset declaration counts only within the first 1024 bytes.
 */
export function injectScript(html: string): string {
  // Some servers label JSON as HTML.
  if (/^(?:\xef\xbb\xbf)?\s*[{[]/.test(html)) return html
  return html.replace(upToHead, (start) => `${start}<script src="${scriptPath}"></script>`)
}

/** Binds a cookie to the relay. Over plain HTTP a browser would refuse a secure one. */
export function relayCookie(cookie: string, isSecure: boolean): string {
  const dropped = isSecure ? /^\s*domain\s*=/i : /^\s*(domain\s*=|secure\s*$|samesite\s*=\s*none)/i
  return cookie
    .split(';')
    .filter((part, index) => index === 0 || !dropped.test(part))
    .join(';')
}

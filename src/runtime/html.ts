import type { Config } from 'dompurify'

const allowed: Config = {
  ALLOWED_TAGS:
    'a abbr b blockquote br caption code col colgroup dd del div dl dt em figcaption figure font h1 h2 h3 h4 h5 h6 hr i img ins li mark ol p pre s section small span strike strong sub sup table tbody td tfoot th thead tr u ul'.split(
      ' ',
    ),
  ALLOWED_ATTR: 'align alt color colspan height href rowspan src start style title width'.split(
    ' ',
  ),
  ALLOW_DATA_ATTR: false,
  ALLOW_ARIA_ATTR: false,
}

/** Inline styles that cannot move content or load a file. */
const plainStyle =
  /^(color|background-color|font-(weight|style|size)|text-(align|indent|decoration)|line-height|(max-)?width|list-style-type)\s*:/i

function keepPlainStyles(element: Element): void {
  const style = element.getAttribute?.('style')
  if (!style) return
  const kept = style.split(';').filter((rule) => plainStyle.test(rule.trim()))
  element.setAttribute('style', kept.join(';'))
}

let hasHook = false

/** Sanitises server HTML against an allow-list of text elements and attributes. */
export async function cleanHtml(html: string): Promise<string> {
  const { default: purify } = await import('dompurify')
  if (!hasHook) purify.addHook('afterSanitizeAttributes', keepPlainStyles)
  hasHook = true
  return purify.sanitize(html, allowed)
}

/** Returns the address of the tapped link, if any. */
export function tappedLink(event: Event): string | undefined {
  const link = (event.target as Element | null)?.closest('a[href]') as HTMLAnchorElement | null
  return link?.href
}

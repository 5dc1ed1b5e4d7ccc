import { showToast } from '@/runtime/notices'
import { openPage } from '@/runtime/pages'
import { encodeQuery } from '@/runtime/query'
import { webAddress } from '@/runtime/webView'

/**
 * Opens a web page inside the app. The given record is added to the query, and its
 * `title` names the page. The address may come from outside, so only web addresses are opened.
 */
export function openWebViewWithParams(url: string, params: Record<string, unknown> = {}): void {
  const address = webAddress(url)
  if (!address) return showToast('网页地址无效')
  const query = encodeQuery({ ...params, url: undefined })
  const [path = '', hash] = address.split(/(?=#)/, 2)
  const full = query ? `${path}${path.includes('?') ? '&' : '?'}${query}${hash ?? ''}` : address
  openPage('/runtime/webPage', { url: full, title: params['title'] })
}

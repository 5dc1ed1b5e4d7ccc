import { type HttpResponse, newWriteId, writeIdHeader } from '@/runtime/network'
import { type Page, pageStack, topPage } from '@/runtime/pages'
import { recheckPages, refreshPages } from '@/runtime/refreshPages'

/**
 * Recognises a save that the user sends again because its response was lost.
 *
 * Such a save may have been recorded, and the user is told to try again. The host forwards each id
 * once and answers a repeat with the first response, so the same save from the same page keeps its
 * id until the host has answered it. The host names the write in every answer; what comes without
 * that name, such as a WiFi log-in page or a proxy's error, says nothing about the save.
 */

/**
 * - `create` adds a record. The tap counts as new once the user has sent a change, which may have
 *   removed the record, and the page has loaded its content again.
 * - `step` moves a record one step on, as an approval does. For a while a reload proves nothing,
 *   since a slow server may still be working; then the step may be due again.
 * - `change` sets something that the page shows. Somebody may have changed it back by now, so the
 *   tap counts as new once the page has loaded its content again, or has sent another value to the
 *   same address.
 * - `always` is carried out every time, such as a text message.
 */
export type WriteKind = 'create' | 'step' | 'change' | 'always'

export interface Write {
  kind: WriteKind
  page: Page
  /** The address of a change, since only the last one counts; the whole content of a new record. */
  key: string
  content: string
  /** As sent first; an oil server's address has a random part. */
  url: string
  id: string
  /** How many changes were sent before it. */
  changes: number
  sentAt: number
}

/** As long as the host waits for a server. */
const stepMs = 600_000

/** Kept only as long as their page. */
const lostWrites = new WeakMap<Page, Map<string, Write>>()
const noPage = {} as Page
const currentPage = () => topPage.value ?? noPage
let changes = 0

export function startWrite(kind: WriteKind, address: string, body: unknown, url: string): Write {
  const page = currentPage()
  const content = JSON.stringify([address, body])
  const key = kind === 'change' ? address : content
  const earlier = lostWrites.get(page)?.get(key)
  lostWrites.get(page)?.delete(key)
  if (earlier?.content === content) return earlier
  if (kind === 'change') changes++
  return { kind, page, key, content, url, id: newWriteId(), changes, sentAt: Date.now() }
}

/** Returns true when the host itself sent this response to the write. */
export const isAnswerTo = (write: Write, { headers }: HttpResponse): boolean =>
  headers[writeIdHeader] === write.id

export function keepLost(write: Write): void {
  if (write.kind === 'always') return
  const lost = lostWrites.get(write.page) ?? new Map<string, Write>()
  lostWrites.set(write.page, lost.set(write.key, write))
  refreshPages(write.page, ...openedSince(write))
}

/**
 * Returns true when sending `body` from the page repeats a save whose reply was lost. It must go out
 * unchanged, so ask the server for nothing that would change or refuse it.
 */
export function repeatsLostWrite(page: Page, body: unknown): boolean {
  const sent = JSON.stringify(body)
  return [...(lostWrites.get(page)?.values() ?? [])].some(({ content }) => content.includes(sent))
}

/** The pages that cannot show the write yet. */
const openedSince = ({ page }: Write) => pageStack.filter(({ id }) => id > page.id)

/** Reloads the pages that may show the write, its own included. */
export const recheck = (write: Write): void => recheckPages(...openedSince(write))

/** Call it when a page has loaded its content again. */
export function forgetLostChanges(page: Page = noPage): void {
  const lost = lostWrites.get(page)
  for (const write of lost?.values() ?? []) {
    const isOver = write.kind === 'step' && Date.now() - write.sentAt > stepMs
    if (write.kind === 'change' || isOver || write.changes < changes) lost!.delete(write.key)
  }
}

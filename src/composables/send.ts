import { isReported, logUnexpected } from '@/api/failures'
import { isOk } from '@/api/request'
import { showLoading, showToast } from '@/runtime/notices'

export interface SendOptions {
  /** Text of the mask that blocks the screen until the reply. No mask without it. */
  loading?: string
  /** Toast after a success. */
  done?: string
  /** Toast after a failure that the request layer has not explained already. */
  failed?: string
}

/**
 * Sends a request with its mask and toasts. Resolves with the reply on success and with undefined
 * on any failure; it never rejects. Build the body inside `request`, so that an error there also
 * releases the mask.
 */
export async function send<R extends { code?: number | string }>(
  request: () => Promise<R>,
  { loading, done, failed }: SendOptions = {},
): Promise<R | undefined> {
  const closeMask = loading ? showLoading(loading) : undefined
  try {
    const reply = await request()
    if (isOk(reply)) {
      if (done) showToast(done, { icon: 'success' })
      return reply
    }
    if (failed) showToast(failed)
  } catch (error) {
    logUnexpected(error)
    if (!isReported(error)) showToast(failed ?? '操作失败，请稍后再试')
  } finally {
    closeMask?.()
  }
  return undefined
}

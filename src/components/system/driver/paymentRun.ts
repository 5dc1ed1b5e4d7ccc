import { type DataReply, isOk } from '@/api/request'

export type PaymentOutcome = 'paid' | 'pending' | 'failed'

/** Milliseconds before each query. */
const pauses = [5000, 2000, 2000, 2000, 2000, 2000]

/**
 * Polls a transfer, one query at a time. Only state 3 is a failure: reporting any other as failed
 * could make the driver pay twice. After a lost reply, the transfer has also failed when the server
 * still knows no pay order at the last query: the request never arrived.
 */
export async function followPayment(
  queryState: () => Promise<DataReply>,
  pause: (ms: number) => Promise<unknown>,
  { isReplyLost = false } = {},
): Promise<PaymentOutcome> {
  let isAccepted = !isReplyLost
  for (const [at, ms] of pauses.entries()) {
    await pause(ms)
    const reply = await queryState().catch(() => undefined)
    const state = isOk(reply) ? Number(reply?.data ?? 0) : undefined
    const isLast = at === pauses.length - 1
    if (state) isAccepted = true
    if (state === 2) return 'paid'
    // A failure on an intermediate query may still turn out paid, so keep polling.
    if (state === 3 && (at === 0 || isLast)) return 'failed'
    if (state === 0 && isLast && !isAccepted) return 'failed'
  }
  return 'pending'
}

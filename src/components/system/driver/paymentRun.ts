import { isOk, type DataReply } from '@/api/request'

export type PaymentOutcome = 'paid' | 'pending' | 'failed'

/** Milliseconds before each query. */
const pauses = [5000, 2000, 2000, 2000, 2000, 2000]

/**
 * Follows an accepted transfer, one query at a time. Only state 3 is a failure: a driver who is
 * told so without it would pay twice.
 */
export async function followPayment(
  queryState: () => Promise<DataReply>,
  pause: (ms: number) => Promise<unknown>,
): Promise<PaymentOutcome> {
  for (const [at, ms] of pauses.entries()) {
    await pause(ms)
    const reply = await queryState().catch(() => undefined)
    const state = isOk(reply) ? Number(reply?.data) : undefined
    if (state === 2) return 'paid'
    // A failure in between gets until the last query to turn out paid.
    if (state === 3 && (at === 0 || at === pauses.length - 1)) return 'failed'
  }
  return 'pending'
}

import { isOk, type DataReply } from '@/api/request'

export type PaymentOutcome = 'paid' | 'pending' | 'failed'

/** Milliseconds before each query. */
const pauses = [5000, 2000, 2000, 2000, 2000, 2000]

/**
 * Polls an accepted transfer, one query at a time. Only state 3 is a failure: reporting any other
 * as failed could make the driver pay twice.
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
    // A failure on an intermediate query may still turn out paid, so keep polling.
    if (state === 3 && (at === 0 || at === pauses.length - 1)) return 'failed'
  }
  return 'pending'
}

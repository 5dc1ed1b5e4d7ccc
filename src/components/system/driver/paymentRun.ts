import { type DataReply, isOk } from '@/api/request'

/** `unknown`: the money may have gone out, or may still do so. */
export type PaymentOutcome = 'paid' | 'pending' | 'failed' | 'unknown'

type Pause = (ms: number) => Promise<unknown>

/**
 * Sends a transfer, again when its reply is lost: it keeps its id, so the host returns the first
 * response, or forwards it if it never came. Resolves with nothing when no reply came at all. Three
 * requests of 30 seconds outlast a slow transfer.
 */
export async function sendTransfer<R>(
  send: () => Promise<R | undefined>,
  pause: Pause,
): Promise<R | undefined> {
  for (const ms of [2000, 2000]) {
    const reply = await send()
    if (reply) return reply
    await pause(ms)
  }
  return send()
}

/** Milliseconds before each query. */
const pauses = [5000, 2000, 2000, 2000, 2000, 2000]

/**
 * Polls a transfer, one query at a time. Only state 3 is a failure: reporting any other as failed
 * could make the driver pay twice.
 */
export async function followPayment(
  queryState: () => Promise<DataReply>,
  pause: Pause,
  { isReplyLost = false } = {},
): Promise<PaymentOutcome> {
  let isAccepted = !isReplyLost
  for (const [at, ms] of pauses.entries()) {
    await pause(ms)
    const reply = await queryState().catch(() => undefined)
    const state = isOk(reply) ? Number(reply?.data ?? 0) : 0
    if (state) isAccepted = true
    if (state === 2) return 'paid'
    // A failure on an intermediate query may still turn out paid, so keep polling.
    if (state === 3 && (at === 0 || at === pauses.length - 1)) return 'failed'
  }
  return isAccepted ? 'pending' : 'unknown'
}

import type { fyResultCode } from '@/api/oil/oilServer'
import { send } from '@/composables/send'

/** Sends a write to the oil server. Resolves with its result code, or undefined when it failed. */
export async function sendOil(request: () => Promise<fyResultCode>, loading = '提交中,请稍后...') {
  const reply = await send(async () => ({ code: 200, result: await request() }), { loading })
  return reply?.result
}

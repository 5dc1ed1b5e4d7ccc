import { getAutoWeight } from '@/api/warehouse/outApplyApi'
import { send } from '@/composables/send'
import { showToast } from '@/runtime/notices'
import { exact } from '@/utils/decimal'

/** Reads the weighbridge in KG. Returns undefined, with a toast, when it is empty or fails. */
export async function bridgeWeight(): Promise<string | undefined> {
  const reply = await send(() => getAutoWeight(1), { loading: '正在称重,请稍后...' })
  if (!reply) return undefined
  const weight = exact(reply.data?.weight)
  if (!weight.eq(0)) return weight.toFixed()
  showToast('未获取到重量，请检查设备是否正常运行。')
  return undefined
}

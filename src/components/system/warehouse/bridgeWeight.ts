import { getAutoWeight } from '@/api/outApplyApi'
import { isOk } from '@/api/request'
import { showLoading, showToast } from '@/runtime/notices'
import { exact } from '@/utils/decimal'

/** The kilograms on the weighbridge now; nothing, with a notice, while it is empty. */
export async function bridgeWeight(): Promise<string | undefined> {
  const close = showLoading('正在称重,请稍后...')
  const reply = await getAutoWeight(1)
    .catch(() => undefined)
    .finally(close)
  if (!reply || !isOk(reply)) return undefined
  const weight = exact(reply.data?.weight)
  if (!weight.eq(0)) return weight.toFixed()
  showToast('未获取到重量，请检查设备是否正常运行。')
  return undefined
}

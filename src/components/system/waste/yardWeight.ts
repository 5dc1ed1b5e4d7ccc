import { appConfig } from '@/appConfig'
import { getAutoWeight } from '@/api/wasteCommonApi'
import { showDialog, showLoading, showToast } from '@/runtime/notices'
import { exact, type Numeric } from '@/utils/decimal'

/** Shows a weighbridge reading and returns its tonnes, or undefined when the bridge is empty. */
export function announceWeight(oilcount: Numeric): number | undefined {
  const weight = exact(oilcount)
  if (weight.lte(0)) {
    showToast('未检测到称重重量或重量小于0！')
    return undefined
  }
  void showDialog({ text: `称重重量为${weight.toFixed()}吨`, showCancel: false })
  return weight.toNumber()
}

/** Reads the company's own weighbridge. */
export async function yardWeight(): Promise<number | undefined> {
  const close = showLoading('获取重量中...')
  const reply = await getAutoWeight(appConfig.weighPlateNumber).finally(close)
  return announceWeight(reply?.oilcount)
}

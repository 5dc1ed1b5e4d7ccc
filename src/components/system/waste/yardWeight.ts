import { appConfig } from '@/appConfig'
import { getAutoWeight } from '@/api/wasteCommonApi'
import { showDialog, showLoading, showToast } from '@/runtime/notices'
import { exact } from '@/utils/decimal'

/** Reads the company's weighbridge and shows the tonnes. Resolves undefined when it is empty. */
export async function yardWeight(): Promise<number | undefined> {
  const close = showLoading('获取重量中...')
  const reply = await getAutoWeight(appConfig.weighPlateNumber).finally(close)
  const weight = exact(reply?.oilcount)
  if (weight.lte(0)) {
    showToast('未检测到称重重量或重量小于0！')
    return undefined
  }
  void showDialog({ text: `称重重量为${weight.toFixed()}吨`, showCancel: false })
  return weight.toNumber()
}

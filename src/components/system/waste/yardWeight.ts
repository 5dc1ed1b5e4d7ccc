import { getAutoWeight } from '@/api/waste/wasteCommonApi'
import { appConfig } from '@/appConfig'
import { showDialog, showLoading, showToast } from '@/runtime/notices'
import { exact, type Numeric } from '@/utils/decimal'

/**
 * Shows a weighbridge reading. Resolves with its tonnes, or with undefined when the bridge is empty
 * or the user rejects the reading.
 */
export async function confirmWeight(oilcount: Numeric): Promise<number | undefined> {
  const weight = exact(oilcount)
  if (weight.lte(0)) {
    showToast('未检测到称重重量或重量小于0！')
    return undefined
  }
  const { confirm } = await showDialog({ text: `称重重量为${weight.toFixed()}吨` })
  return confirm ? weight.toNumber() : undefined
}

/** Reads the company's own weighbridge. */
export async function yardWeight(): Promise<number | undefined> {
  const close = showLoading('获取重量中...')
  const reply = await getAutoWeight(appConfig.weighPlateNumber).finally(close)
  return confirmWeight(reply?.oilcount)
}

import { getCarDepartInfo } from '@/api/driver/carDepartApi'
import { isOk } from '@/api/request'
import { hideLoading, showDialog } from '@/runtime/notices'

/**
 * Returns true when the vehicle has an inspection without faults. Otherwise it offers to open the
 * inspection with `inspect`.
 */
export async function passesGate(carNumber: string, inspect: () => unknown): Promise<boolean> {
  const reply = await getCarDepartInfo({ carNumber })
  if (!isOk(reply)) return false
  const isFaulty = reply.data && String(reply.data.status) === 'false'
  if (reply.data && !isFaulty) return true
  hideLoading()
  const { confirm } = await showDialog({
    title: '系统提示',
    text: isFaulty
      ? '当前车牌填写的车辆检查信息中包含异常内容，不允许发车，请重新填写车辆检查或者选择车牌号！点击【确定】可前往填写车辆检查。'
      : '当前车牌未填写发车前检查，填写后方可提交订单，是否前往填写？',
  })
  if (confirm) inspect()
  return false
}

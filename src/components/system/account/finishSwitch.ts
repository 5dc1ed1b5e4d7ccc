import { showToast } from '@/runtime/notices'
import { relaunch } from '@/runtime/pages'
import { wait } from '@/runtime/timers'
import { getToken } from '@/store/authStorage'
import { appStore } from '@/store/user'

/**
 * After another role, company, warehouse or vehicle: loads the user and his menus anew and rebuilds
 * the app from "mine". That happens wherever he has gone meanwhile, since every open page is outdated,
 * unless he has logged out.
 */
export async function finishSwitch(): Promise<boolean> {
  if (!(await appStore.GetUseInfoAll())) return false
  showToast('切换成功！', { icon: 'success' })
  const token = getToken()
  void wait(1500).then(() => token === getToken() && relaunch('/pages/mine/index'))
  return true
}

import { showToast } from '@/runtime/notices'
import { relaunch } from '@/runtime/pages'
import { wait } from '@/runtime/timers'
import { getToken } from '@/store/authStorage'
import { appStore } from '@/store/user'

/**
 * Reloads the user and menus after a switch of role, company, warehouse or vehicle, then relaunches
 * at "mine". Every open page is outdated, so it relaunches from any page unless the user logged out.
 */
export async function finishSwitch(): Promise<boolean> {
  if (!(await appStore.GetUseInfoAll())) return false
  showToast('切换成功！', { icon: 'success' })
  const token = getToken()
  void wait(1500).then(() => token === getToken() && relaunch('/pages/mine/index'))
  return true
}

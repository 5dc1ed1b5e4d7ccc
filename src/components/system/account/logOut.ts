import { showDialog, showLoading } from '@/runtime/notices'
import { relaunch } from '@/runtime/pages'
import { removeStored } from '@/runtime/storage'
import { appStore } from '@/store/user'

/**
 * Asks for confirmation, logs out and opens the log-in page. The stored `drafts` are removed only
 * after a successful log-out.
 */
export async function logOut(drafts: readonly string[] = []): Promise<boolean> {
  const { confirm } = await showDialog({ text: '是否确定退出登录？' })
  if (!confirm) return false
  const close = showLoading('正在退出...')
  await appStore.LogOut().finally(close)
  drafts.forEach(removeStored)
  relaunch('/pages/login')
  return true
}

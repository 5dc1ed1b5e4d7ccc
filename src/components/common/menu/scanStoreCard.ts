import { showDialog } from '@/runtime/notices'
import { openPage, type PagePath } from '@/runtime/pages'
import { requestPermissions } from '@/runtime/permissions'
import { scanCode } from '@/runtime/scanner'
import { appStore } from '@/store/user'

const driver = '/pages/system/socialSources/driver'

const registrations: Record<string, PagePath> = {
  dc: `${driver}/batteryRegise`,
  fy: `${driver}/oilRegise`,
  zhwf: `${driver}/zhwfRegise`,
}

/**
 * Scans a store card and opens the acting role's collection form with the scanned text.
 * `otherwise` is the page for roles that do not collect.
 */
export async function scanStoreCard(otherwise?: PagePath): Promise<void> {
  if (!(await requestPermissions(['storage', 'camera']))) return
  const unitCode = await scanCode().catch((error: unknown) => {
    console.info('扫码失败：', error)
    return ''
  })
  if (!unitCode) {
    await showDialog({ title: '系统提示', text: '内容识别失败', showCancel: false })
    return
  }
  const page = registrations[appStore.actingRole] ?? otherwise
  if (page) openPage(page, { unitCode })
}

import { showDialog } from '@/runtime/notices'
import { openPage, type PagePath } from '@/runtime/pages'
import { requestPermissions } from '@/runtime/permissions'
import { scanCode } from '@/runtime/scanner'
import { appStore } from '@/store/user'
import { Role } from '@/utils/roles'

const driver = '/pages/system/socialSources/driver'

const registrations: Partial<Record<Role | '', PagePath>> = {
  [Role.batteryCollector]: `${driver}/batteryRegise`,
  [Role.oilCollector]: `${driver}/oilRegise`,
  [Role.mixedCollector]: `${driver}/zhwfRegise`,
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

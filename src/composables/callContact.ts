import { showToast } from '@/runtime/notices'
import { requestPermissions } from '@/runtime/permissions'
import { phoneCall } from '@/utils/ranvo'

export async function callContact(tel: string | null | undefined): Promise<void> {
  if (!(await requestPermissions(['phone']))) return
  if (tel) await phoneCall(tel)
  else showToast('暂无电话可拨打')
}

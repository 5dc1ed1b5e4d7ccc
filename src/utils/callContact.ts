/*
 * Asks for the phone permission first; a refusal ends it before the number is checked.
 */
import { showToast } from '@/runtime/notices'
import { ask } from '@/runtime/permissions'
import { phoneCall } from './ranvo'

export async function callContact(tel: string | undefined): Promise<void> {
  if (!(await ask(['phone']))) return
  if (tel) await phoneCall(tel)
  else showToast('暂无电话可拨打')
}

import { fetchServerFile } from '@/api/download'
import { exportPath, type LedgerRow } from '@/api/ledger/wasteLedgerApi'
import { saveFile } from '@/runtime/files'
import { showLoading, showToast } from '@/runtime/notices'
import { formatDate } from '@/utils/ranvo'
import type { Ledger } from './ledger'

export const workbookName = (name: string) => `${name}${formatDate(new Date())}-${Date.now()}.xlsx`

/** Downloads these rows as a workbook and saves it. */
export async function exportLedger(ledger: Ledger, rows: readonly LedgerRow[]): Promise<void> {
  const closeMask = showLoading('正在导出...')
  try {
    const result = await fetchServerFile(exportPath(ledger.entity, rows), 60000)
    // The server's own message is on screen.
    if (result === 'refused') return
    if (result === 'failed') throw new Error('download failed')
    saveFile(result.data, workbookName(ledger.name), result.type)
    showToast('导出成功!', { icon: 'success' })
  } catch {
    showToast('失败请重新下载!', { icon: 'error' })
  } finally {
    closeMask()
  }
}

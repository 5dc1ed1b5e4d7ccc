import { contractFilePath } from '@/api/crm/crmContractApi'
import { downLoadFile } from '@/api/download'
import { withQuery } from '@/api/request'
import { openPage } from '@/runtime/pages'
import type { Id } from '@/utils/serverData'

export const contractPages = '/pages/system/crm/contractManage'

export const openContractForm = (id: Id | null | undefined, type: 'view' | 'edit') =>
  openPage(`${contractPages}/addContract`, { id, type })

/** Downloads a contract's file or sealed attachment. The server finds it by name. */
export function downloadContractFile({ name }: { name: string }): void {
  downLoadFile({ originalName: name, fileUrl: withQuery(contractFilePath, { fileName: name }) })
}

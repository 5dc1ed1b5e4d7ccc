import { downLoadFile } from '@/api/download'
import { contractPdfPath, type DriverInfo, type StaffContract } from '@/api/fleet/driverInfoApi'
import { withQuery } from '@/api/request'
import { showDialog } from '@/runtime/notices'
import { openPage } from '@/runtime/pages'
import { getStored, removeStored, setStored } from '@/runtime/storage'
import { textOf } from '@/utils/serverData'

const handOverKey = 'userContractData'

export const kindName = (contract: StaffContract) =>
  contract.type === 'DC' ? '废铅蓄电池' : '废矿物油'

export const validityOf = (contract?: StaffContract) => ({
  start: contract?.validStartTime || contract?.validStartDate || '',
  end: contract?.validEndTime || contract?.validEndDate || '',
})

export const contractOfType = (staff: DriverInfo | undefined, type: string) =>
  staff?.contractList?.findLast((contract) => contract.type === type)

/** Opens one of a member's contracts on the signing page, to read or to sign. */
export function openContract(
  staff: DriverInfo,
  contract: StaffContract,
  viewType: 'view' | 'add' | 'contract' = 'view',
): void {
  // The page shows the last entry of a type, and a member may have several of one type.
  const others = (staff.contractList ?? []).filter((one) => one !== contract)
  setStored(handOverKey, [{ ...staff, contractList: [...others, contract] }])
  openPage('/pages/system/socialSources/common/userContract/index', {
    viewType,
    showType: contract.type ?? '',
  })
}

/** Returns the record left by `openContract`, and removes its personal data from storage. */
export function takeHandedStaff(): DriverInfo | undefined {
  const stored = getStored(handOverKey)
  removeStored(handOverKey)
  return (Array.isArray(stored) && (stored[0] as DriverInfo | null)) || undefined
}

/** Downloads the contract ("HT") or its approval form ("SP"). */
export function downloadContract(staff: DriverInfo, contract: StaffContract, type: 'HT' | 'SP') {
  const fileName = `${textOf(staff.driver)}-${kindName(contract)}${type === 'HT' ? '合同' : '审批表'}.pdf`
  const fileUrl = withQuery(contractPdfPath, { fileName, type, contractId: contract.contractId })
  downLoadFile({ originalName: fileName, fileUrl })
}

export async function confirmVoiding(): Promise<boolean> {
  const text = '修改信息后合同将自动失效，是否确认修改？'
  return (await showDialog({ title: '提交审核', text, confirmText: '确认' })).confirm
}

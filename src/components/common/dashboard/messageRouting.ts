import { setMsgRead, type WarnInfo } from '@/api/home/warnInfoApi'
import { silently } from '@/api/request'
import { send } from '@/composables/send'
import { showToast } from '@/runtime/notices'
import { openPage, type PagePath } from '@/runtime/pages'
import type { QueryInput } from '@/runtime/query'
import { Role } from '@/utils/roles'
import { sameId } from '@/utils/serverData'

export type RoutedMessage = Partial<WarnInfo>

type Target = PagePath | [path: PagePath, query: QueryInput] | { toast: string }

const common = '/pages/system/socialSources/common'
const office = '/pages/system/socialSources/adminRole'
const review = `${common}/reviewProcess` as const

const onDesktop = (place: string): Target => ({
  toast: `请到Tolmara电脑端【${place}】处理。`,
})

function targetOf(message: RoutedMessage, role: string): Target | undefined {
  const id = message.businessId ?? ''
  const mayEdit = role === Role.businessManager && String(message.dealStatus) !== '1'
  switch (message.type) {
    case 'TZGG':
      return ['/pages/index/moreNotice/details', { params: { id: message.businessId } }]
    case 'RYZJLQ':
    case 'RYZJCQ':
      return [`${office}/driverManageAdd`, { id, viewType: mayEdit ? 'edit' : 'view' }]
    case 'CLZJLQ':
    case 'CLZJCQ':
    case 'CLWH':
      return mayEdit
        ? [`${office}/carManageAdd`, { id, viewType: 'edit' }]
        : [`${office}/carManageInfo`, { id }]
    case 'JGSP-ZD':
      return [`${review}/price/recoveryPriceInfo`, { id }]
    case 'JGSP-RK':
      return [`${review}/price/warehousingPriceInfo`, { id }]
    case 'KPSQ':
      return [`${common}/invoiceApplicationDetails`, { id }]
    case 'FXKP':
      return onDesktop('我的待办')
    case 'CQJG':
      return onDesktop('联单签收入库')
    case 'KHLS':
      return ['/pages/system/crm/customer/customerList', { id }]
    case 'RKGBD':
    case 'CKGBD':
      return [`${review}/poundListInfo`, { poundId: id }]
    case 'JSD':
      return [`${review}/stockIncomePaymentInfo`, { poundId: id }]
    case 'RKD':
      return [`${review}/stockIncomeConfirmInfo`, { type: 'in', poundId: id }]
    case 'CKD':
      return [`${review}/stockIncomeConfirmInfo`, { type: 'out', poundId: id }]
    case 'CKSQ':
      return [`${review}/outInitiate/reviewInfo`, { id }]
    case 'profitStatement':
      return [`${review}/profitStatementInfo`, { id }]
    case 'lsg':
      return [`${review}/temporaryWorkerInfo`, { id }]
    case 'HTSP':
      return [`${review}/crm/contractApprovalDetails`, { id }]
    case 'transportationCost':
      return [`${common}/transportationCostDetails`, { id }]
    case 'YTZT':
      return ['/pages/system/socialSources/driver/oil/oilDetails', { id }]
    case 'HKYQ':
      return '/pages/system/crm/contractManage/invoiceWarnning'
    case 'HTGJ':
      return '/pages/system/crm/contractManage/contractWarnning'
    case 'CQZC':
    case 'CLZC':
    case 'LCYC':
      return '/pages/system/waste/work/transitApplication/index'
    case 'ZLPY':
      return '/pages/system/waste/work/weighingConfirmation/index'
    case 'CQWPC':
      return '/pages/system/transport/work/assignCar/index'
    case 'rkqr':
      return '/pages/system/waste/work/inConfirmation/index'
    case 'zxlyqr':
      return '/pages/system/waste/work/selfUsedConfirmation/index'
    case 'ckqr':
      return '/pages/system/waste/index/outWarehouseInfo/index'
    default:
      return undefined
  }
}

/**
 * Opens the page that deals with a message. Driver and vehicle documents open for editing
 * only when `role` is given and may edit them.
 */
export function onGoToPageClick(message: RoutedMessage, role = ''): void {
  const target = targetOf(message, role)
  if (!target) return
  if (typeof target === 'string') openPage(target)
  else if (Array.isArray(target)) openPage(...target)
  else showToast(target.toast)
}

/**
 * Opens a message's page at once and marks the message as read meanwhile. Resolves with true when
 * that has changed it; after a failure it stays unread.
 */
export async function openMessage(message: WarnInfo, role: string): Promise<boolean> {
  const isRead = sameId(message.readStatus, 1)
  const marking = isRead ? undefined : send(() => silently(() => setMsgRead([message.id])))
  onGoToPageClick(message, role)
  return !!(await marking)
}

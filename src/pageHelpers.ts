import { getDicts, listData } from '@/api/dictApi'
import type { modal, tab } from '@/runtime/modal'
import type { appStore } from '@/store/user'
import {
  base64ToImage,
  copyText,
  cutOutNum,
  formatDistance,
  getDictLabel,
  getDistanceFromLatLonInKm,
  msToTime,
  mulUtil,
  openMap,
  preciseSubtract,
  searchKeyWordList,
} from '@/utils/common'
import {
  addition,
  copyToClipboard,
  dealDict,
  dealKeyDict,
  filderVal,
  findApprovalClass,
  findApprovalImg,
  formatCheck,
  formatDate,
  parseTime,
  subtract,
  timeToString,
} from '@/utils/ranvo'
import type { addWatermark, createWatermark } from '@/utils/watermark'

/** Helpers available in every template. Several have no caller; new code imports what it needs. */
export const pageHelpers = {
  getDicts,
  listData,
  timeToString,
  formatDate,
  dealDict,
  dealKeyDict,
  filderVal,
  parseTime,
  addition,
  subtract,
  formatCheck,
  copyToClipboard,
  searchKeyWordList,
  msToTime,
  formatDistance,
  getDistanceFromLatLonInKm,
  preciseSubtract,
  cutOutNum,
  mulUtil,
  openMap,
  base64ToImage,
  copyText,
  findApprovalClass,
  findApprovalImg,
  getDictLabel,
}

type PageHelpers = typeof pageHelpers

declare module 'vue' {
  interface ComponentCustomProperties extends PageHelpers {
    $modal: typeof modal
    $tab: typeof tab
    $store: typeof appStore
    $watermark: { create: typeof createWatermark; add: typeof addWatermark }
  }
}

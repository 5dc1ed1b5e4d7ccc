import type { Component } from 'vue'
import './globals'

/** Each page is a chunk of its own, found by its route. */
const files = import.meta.glob<{ default: Component }>([
  './pages/**/*.vue',
  './components/common/{reportInfo,annualReportInfo}.vue',
  './components/common/signaturePad/index.vue',
  './components/system/waste/transitApplicationInfo/index.vue',
  './components/system/driver/oilManage/recycleOilRecord/{editInfo,handInfo}.vue',
  './components/system/transport/withdrawOrderInfo.vue',
  './runtime/webPage.vue',
])

export const pageFile = (path: string) => files[`.${path}.vue`]

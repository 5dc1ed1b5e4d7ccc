import type { Component } from 'vue'
import './globals'

/** Each page is a chunk of its own, found by its route. */
const files = import.meta.glob<{ default: Component }>([
  './pages/**/*.vue',
  '!./pages/{beforeLogin,login}.vue',
  './components/common/{reportInfo,annualReportInfo}.vue',
  './components/common/signaturePad/index.vue',
  './components/system/waste/transitApplicationInfo/index.vue',
  './components/system/driver/oilManage/recycleOilRecord/{editInfo,handInfo}.vue',
  './components/system/transport/withdrawOrderInfo.vue',
  './runtime/webPage.vue',
])

export async function loadPage(path: string): Promise<Component> {
  const load = files[`.${path}.vue`]
  if (!load) throw new Error(`The route ${path} has no file`)
  return (await load()).default
}

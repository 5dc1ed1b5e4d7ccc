import type { Component } from 'vue'
import type { PageWindow } from '@/runtime/pages'
import { routeTable, type RoutePath } from './routes'

declare module '@/runtime/pages' {
  interface AppPages {
    path: RoutePath | typeof webPage
  }
}

type Load = () => Promise<{ default: Component }>

/** The in-app browser belongs to the runtime, not to the route table. */
const webPage = '/runtime/webPage'

/** Each page is a chunk of its own, found by its route. */
const files = import.meta.glob<{ default: Component }>([
  './pages/**/*.vue',
  './components/common/{reportInfo,annualReportInfo}.vue',
  './components/common/signaturePad/index.vue',
  './components/system/waste/transitApplicationInfo/index.vue',
  './components/system/driver/oilManage/recycleOilRecord/{editInfo,handInfo}.vue',
  './components/system/transport/withdrawOrderInfo.vue',
  './runtime/webPage.vue',
]) as Record<string, Load>

const windows = new Map<string, PageWindow>(
  routeTable.map(({ path, meta, window }) => [
    path,
    {
      title: window.navigationBarTitleText ?? null,
      buttons: window.titleNView?.buttons ?? [],
      isQuit: meta.isQuit ?? false,
    },
  ]),
)
windows.set(webPage, { title: '' })

export const pageWindow = (path: string) => windows.get(path)

export function pageLoader(path: string): (() => Promise<Component>) | undefined {
  const load = windows.has(path) ? files[`.${path}.vue`] : undefined
  return load && (async () => (await load()).default)
}

import type { Component } from 'vue'
import type { PageWindow } from '@/runtime/pages'
import BeforeLogin from './pages/beforeLogin.vue'
import Login from './pages/login.vue'
import { type RoutePath, routeTable, textPagePath } from './routes'

declare module '@/runtime/pages' {
  interface AppPages {
    path: RoutePath | typeof webPage
  }
}

/** The in-app browser belongs to the runtime, not to the route table. */
const webPage = '/runtime/webPage'

const windows = new Map<string, PageWindow>(
  routeTable.map(({ path, meta, window }) => [
    path,
    {
      title: window.navigationBarTitleText ?? null,
      buttons: window.titleNView?.buttons ?? [],
      isQuit: meta.isQuit ?? false,
      isInternal: path === textPagePath,
    },
  ]),
)
windows.set(webPage, { title: '', isInternal: true })

export const pageWindow = (path: string) => windows.get(path)

/** These two come with the app. The table of all other pages is large, so it follows later. */
const loaded = new Map<string, Component>([
  ['/pages/beforeLogin', BeforeLogin],
  ['/pages/login', Login],
])

async function load(path: string): Promise<Component> {
  const { pageFile } = await import('./pageFiles')
  const { default: page } = await pageFile(path)!()
  loaded.set(path, page)
  return page
}

export const pageLoader = (path: string) =>
  windows.has(path) ? () => loaded.get(path) ?? load(path) : undefined

import { createApp } from 'vue'
import { reportReplaced } from '@/api/session'
import { ignoreSecondTaps } from '@/runtime/doubleTap'
import { modal, tab } from '@/runtime/modal'
import { type PageSetup, startPages } from '@/runtime/pages'
import { onStorageChange } from '@/runtime/storage'
import { reloadBlockedPictures } from '@/runtime/storedFiles'
import { appStore, pinia } from '@/store/user'
import App from './App.vue'
import '@/styles/tokens.css'
import '@/styles/base.css'

export const app = createApp(App)

/** Starts the app with the given pages. */
export function startApp(pages: PageSetup): void {
  app.use(pinia)
  Object.assign(app.config.globalProperties, { $modal: modal, $tab: tab, $store: appStore })

  appStore.GetSystemInfo()
  startPages(pages)
  ignoreSecondTaps()
  reloadBlockedPictures()
  onStorageChange(reportReplaced)
  app.mount('#app')
}

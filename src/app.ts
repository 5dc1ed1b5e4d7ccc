import { createApp, defineAsyncComponent, type Component } from 'vue'
import App from './App.vue'
import { pageHelpers } from './pageHelpers'
import { passSecondTaps } from '@/runtime/doubleTap'
import { modal, tab } from '@/runtime/modal'
import { startPages, type PageSetup } from '@/runtime/pages'
import { reloadBlockedPictures } from '@/runtime/storedFiles'
import { appStore, pinia } from '@/store/user'
import { registerWatermark } from '@/utils/watermark'
import '@/styles/tokens.css'
import '@/styles/base.css'

/** Components registered globally, so that every template can use them by name. */
const components = import.meta.glob<{ default: Component }>(
  './components/common/*/{authPopup,selectSearch,dropdownFilter,NoData,messagePopup,searchDrawer,keySelect,customTable,fixedTable,systemMenu}.vue',
)

/** Starts the app with the given pages. */
export function startApp(pages: PageSetup): void {
  const app = createApp(App)
  app.use(pinia)
  Object.assign(app.config.globalProperties, {
    $modal: modal,
    $tab: tab,
    $store: appStore,
    ...pageHelpers,
  })
  registerWatermark(app)
  for (const [file, load] of Object.entries(components)) {
    const name = file.slice(file.lastIndexOf('/') + 1, -'.vue'.length)
    app.component(
      name,
      defineAsyncComponent(async () => (await load()).default),
    )
  }

  appStore.GetSystemInfo()
  startPages(pages)
  passSecondTaps()
  reloadBlockedPictures()
  app.mount('#app')
}

import { createApp, defineAsyncComponent, type Component } from 'vue'
import App from './App.vue'
import { pageHelpers } from './pageHelpers'
import { entryPagePath } from './routes'
import { pageLoader, pageWindow } from './screens'
import { modal, tab } from '@/runtime/modal'
import { startPages } from '@/runtime/pages'
import { appStore, pinia } from '@/store/user'
import { registerWatermark } from '@/utils/watermark'
import '@/styles/tokens.css'
import '@/styles/base.css'

const app = createApp(App)

Object.assign(app.config.globalProperties, { $modal: modal, $tab: tab })
registerWatermark(app)

/** The ten components that every template may use by name. */
const components = import.meta.glob<{ default: Component }>(
  './components/common/{authPopup,selectSearch,dropdownFilter,NoData,messagePopup,searchDrawer,keySelect,customTable,fixedTable,systemMenu}.vue',
)
for (const [file, load] of Object.entries(components)) {
  const name = file.slice(file.lastIndexOf('/') + 1, -'.vue'.length)
  app.component(
    name,
    defineAsyncComponent(async () => (await load()).default),
  )
}

app.use(pinia)
Object.assign(app.config.globalProperties, { $store: appStore, ...pageHelpers })

appStore.GetSystemInfo()
startPages({ entry: entryPagePath, window: pageWindow, loader: pageLoader })
app.mount('#app')

/**
 * Installs the components and helpers that every template can use by name. The start and log-in
 * pages use none of them, so this loads with the first other page.
 */
import { type Component, defineAsyncComponent } from 'vue'
import { registerWatermark } from '@/utils/watermark'
import { app } from './app'
import { pageHelpers } from './pageHelpers'

const components = import.meta.glob<{ default: Component }>(
  './components/common/*/{authPopup,selectSearch,dropdownFilter,NoData,messagePopup,searchDrawer,keySelect,customTable,fixedTable,systemMenu}.vue',
)

Object.assign(app.config.globalProperties, pageHelpers)
registerWatermark(app)
for (const [file, load] of Object.entries(components)) {
  const name = file.slice(file.lastIndexOf('/') + 1, -'.vue'.length)
  app.component(
    name,
    defineAsyncComponent(async () => (await load()).default),
  )
}

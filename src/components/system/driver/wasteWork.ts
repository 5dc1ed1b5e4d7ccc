import type { Component } from 'vue'
import { lazyComponent } from '@/components/common/display/lazyComponent'

const [loadOil] = Object.values(import.meta.glob<{ default: Component }>('./engineOilIndex.vue'))

/** What a transport driver works in, by the kind of waste. */
export const wasteWork = {
  FY: loadOil && lazyComponent(loadOil),
  DC: lazyComponent(() => import('./batteryRegister.vue')),
  ZHWF: lazyComponent(() => import('./wasteRegister.vue')),
}

import { lazyComponent } from '@/components/common/display/lazyComponent'

/** A transport driver's work components, by kind of waste. */
export const wasteWork = {
  FY: lazyComponent(() => import('./engineOilIndex.vue')),
  DC: lazyComponent(() => import('./batteryRegister.vue')),
  ZHWF: lazyComponent(() => import('./wasteRegister.vue')),
}

import { lazyComponent } from '@/components/common/display/lazyComponent'

/** What a transport driver works in, by the kind of waste. */
export const wasteWork = {
  FY: lazyComponent(() => import('./engineOilIndex.vue')),
  DC: lazyComponent(() => import('./batteryRegister.vue')),
  ZHWF: lazyComponent(() => import('./wasteRegister.vue')),
}

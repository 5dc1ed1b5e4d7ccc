import { type Ref, watch } from 'vue'
import { getCarNumber } from '@/api/driver/socialSourceHaulApi'
import { useOptions } from '@/composables/useSideRequest'
import { textOf } from '@/utils/serverData'

/** Loads the driver's plates. A single one fills `plate`, unless that already holds a plate. */
export function usePlates(plate: Ref<string>) {
  const { options } = useOptions(getCarNumber, (car) => textOf(car.carNum))
  watch(options, (plates) => {
    if (plates.length === 1) plate.value ||= plates[0]!
  })
  return options
}

import { getCarDriverDict } from '@/api/transport/carDriverApi'
import { useOptions } from '@/composables/useSideRequest'
import { textOf } from '@/utils/serverData'

/** The company's plates as picker options. */
export const useCarrierPlates = () =>
  useOptions(
    () => getCarDriverDict(),
    ({ carNumber }) => ({ text: textOf(carNumber), value: textOf(carNumber) }),
  ).options

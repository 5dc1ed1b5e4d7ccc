import type { GenerationOrder } from '@/api/waste/generationOrderApi'
import { getAllWasteList } from '@/api/waste/wasteCommonApi'
import { useOptions } from '@/composables/useSideRequest'
import { sameId } from '@/utils/serverData'

/** Looks up an outside batch's waste in the national catalogue. */
export function useCatalogue() {
  const { options, ensure } = useOptions(getAllWasteList, (waste) => waste)
  const entryOf = ({ wasteId }: GenerationOrder) =>
    options.value.find((waste) => sameId(waste.id, wasteId))
  return { entryOf, ensure }
}

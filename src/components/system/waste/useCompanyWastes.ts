import type { GenerationOrder } from '@/api/waste/generationOrderApi'
import { getWasteList } from '@/api/waste/wasteCommonApi'
import { useOptions } from '@/composables/useSideRequest'
import { sameId } from '@/utils/serverData'

/** Looks up a batch's waste in the company's catalogue. */
export function useCompanyWastes() {
  const { options: wastes, ensure } = useOptions(getWasteList, (waste) => waste)
  const entryOf = ({ wasteId }: GenerationOrder) =>
    wastes.value.find((waste) => sameId(waste.wasteId, wasteId))

  return {
    ensure,
    nameOf: (row: GenerationOrder) => entryOf(row)?.name ?? row.wasteName,
    typeOf: (row: GenerationOrder) => entryOf(row)?.typeName ?? row.wasteType,
    /** A posted batch carries its catalogue entry. */
    extraFields: (row: GenerationOrder) => ({ wasteList: entryOf(row) }),
  }
}

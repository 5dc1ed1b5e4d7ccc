import type { GenerationOrder } from '@/api/waste/generationOrderApi'
import { getWasteList } from '@/api/waste/wasteCommonApi'
import { useOptions } from '@/composables/useSideRequest'
import { sameId } from '@/utils/serverData'

/** Looks up a batch's waste in the company's catalogue. */
export function useCompanyWastes() {
  const { options: wastes, ensure } = useOptions(getWasteList, (waste) => waste)
  // Several of a company's wastes may share one national code, and so their `wasteId`.
  function entryOf({ wasteRelationId, wasteId, wasteName }: GenerationOrder) {
    const own = wastes.value.find((waste) => sameId(waste.id, wasteRelationId))
    const alike = wastes.value.filter((waste) => sameId(waste.wasteId, wasteId))
    return own ?? alike.find((waste) => waste.name === wasteName) ?? alike[0]
  }

  return {
    ensure,
    nameOf: (row: GenerationOrder) => entryOf(row)?.name ?? row.wasteName,
    typeOf: (row: GenerationOrder) => entryOf(row)?.typeName ?? row.wasteType,
    /** A posted batch carries its catalogue entry. */
    extraFields: (row: GenerationOrder) => ({ wasteList: entryOf(row) }),
  }
}

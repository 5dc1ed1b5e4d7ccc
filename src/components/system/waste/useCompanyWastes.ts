import { computed } from 'vue'
import type { GenerationOrder } from '@/api/generationOrderApi'
import { getWasteList } from '@/api/wasteCommonApi'
import { usePrefetched } from '@/composables/usePrefetched'

/** How the company calls the waste of a batch; what the batch itself says where it has no name. */
export function useCompanyWastes() {
  const { value } = usePrefetched(getWasteList)
  const wastes = computed(() => new Map(value.value?.map((waste) => [waste.wasteId, waste])))

  return ({ wasteId, wasteName, wasteType }: GenerationOrder) => {
    const { name = wasteName, typeName = wasteType } = wastes.value.get(wasteId) ?? {}
    return { name, typeName }
  }
}

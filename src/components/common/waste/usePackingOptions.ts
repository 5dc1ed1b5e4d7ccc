import { computed } from 'vue'
import { getWarehouseTree } from '@/api/waste/generationConfirmApi'
import { useDicts } from '@/composables/useDicts'
import { useSideRequest } from '@/composables/useSideRequest'
import { dealTree } from '@/utils/linkedTree'

/** Loads the company's storage facilities with their areas. */
export function useStoragePlaces() {
  const { value } = useSideRequest(getWarehouseTree, (reply) =>
    dealTree(reply.data ?? [], 'storageName', 'id'),
  )
  return computed(() => value.value ?? [])
}

/** Loads the option lists of `selectivePacking`, under the names of its props. */
export function usePackingOptions() {
  const { dicts } = useDicts('packag_material', 'container_name', 'volume_code')
  const places = useStoragePlaces()

  return computed(() => ({
    packagMaterialDict: dicts.packag_material,
    containerNameDict: dicts.container_name,
    volumeCodeDict: dicts.volume_code,
    facilityDict: places.value,
  }))
}

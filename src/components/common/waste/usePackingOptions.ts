import { computed, shallowRef } from 'vue'
import { getWarehouseTree } from '@/api/generationConfirmApi'
import { isOk } from '@/api/request'
import { dealTree, type TreeEntry } from '@/utils/linkedTree'
import { useDicts } from '@/composables/useDicts'

/** What the packing and the place of waste are picked from, as `selectivePacking` takes it. */
export function usePackingOptions() {
  const { dicts, ready, hasFailed, ensure } = useDicts(
    'packag_material',
    'container_name',
    'volume_code',
  )
  const facilityDict = shallowRef<TreeEntry[]>([])

  async function loadPlaces() {
    const reply = await getWarehouseTree().catch(() => undefined)
    if (isOk(reply)) facilityDict.value = dealTree(reply?.data, 'storageName', 'id')
  }
  const first = Promise.all([ready, loadPlaces()])

  /** Asks again for what did not come; for the moment in which it is needed. */
  async function complete() {
    await first
    await Promise.all([
      hasFailed.value ? ensure() : undefined,
      facilityDict.value.length ? undefined : loadPlaces(),
    ])
  }

  const options = computed(() => ({
    packagMaterialDict: dicts.packag_material,
    containerNameDict: dicts.container_name,
    volumeCodeDict: dicts.volume_code,
    facilityDict: facilityDict.value,
  }))
  return { options, complete }
}

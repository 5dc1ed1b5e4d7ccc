import { ref } from 'vue'
import {
  getPageWasteCodeInfo,
  getStoreInfoList,
  type ServedStore,
} from '@/api/socialStore/socialStoreApi'
import { blockOfStore } from '@/components/system/socialSources/storeBlock'
import type { Collection } from '@/components/system/socialSources/useCollection'
import { send } from '@/composables/send'
import { useLatest } from '@/composables/useLatest'
import { usePagedList } from '@/composables/usePagedList'

/** The stores for one kind of waste. Picking one also looks up the company's waste code. */
export function useStores(collection: Collection, accountType: 'DC' | 'FY', wasteCode: string) {
  const keyword = ref('')

  const list = usePagedList({
    pageSize: 20,
    isEager: false,
    query: () => ({ accountType, companyName: keyword.value }),
    load: getStoreInfoList,
  })

  const findCodes = useLatest(() => send(() => getPageWasteCodeInfo()))

  async function lookUp() {
    const reply = await findCodes()
    if (!reply) return
    const found = (reply.rows ?? [])
      .filter((row) => row.wasteCode === wasteCode)
      .map((row) => ({ wasteCode, wasteRelationId: row.id }))
    collection.codes.value = found.length ? found : [{ wasteCode, wasteRelationId: '' }]
  }

  function pick(store: ServedStore) {
    collection.setStore(blockOfStore(store))
    collection.waitFor(lookUp())
  }

  return { keyword, list, pick }
}

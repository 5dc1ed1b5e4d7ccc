import { ref } from 'vue'
import { isOk } from '@/api/request'
import { getPageWasteCodeInfo, getStoreInfoList, type SocialStore } from '@/api/socialStoreApi'
import { blockOfStore } from '@/components/system/socialSources/storeBlock'
import type { Collection } from '@/components/system/socialSources/useCollection'
import { useLatest } from '@/composables/useLatest'
import { usePagedList } from '@/composables/usePagedList'

/** The stores to pick from for one kind of waste, and the company's waste code that a pick brings. */
export function useStores(collection: Collection, accountType: 'DC' | 'FY', wasteCode: string) {
  const keyword = ref('')

  const list = usePagedList<SocialStore>({
    pageSize: 20,
    isEager: false,
    load: (page) => getStoreInfoList({ ...page, accountType, companyName: keyword.value }),
  })

  const findCodes = useLatest(() => getPageWasteCodeInfo())

  async function lookUp() {
    const reply = await findCodes().catch(() => undefined)
    if (!reply || !isOk(reply)) return
    const found = (reply.rows ?? [])
      .filter((row) => row.wasteCode === wasteCode)
      .map((row) => ({ wasteCode, wasteRelationId: row.id }))
    collection.codes.value = found.length ? found : [{ wasteCode, wasteRelationId: '' }]
  }

  function pick(store: SocialStore) {
    collection.setStore(blockOfStore(store))
    collection.waitFor(lookUp())
  }

  return { keyword, list, pick }
}

import { ref, type Ref } from 'vue'
import { isOk } from '@/api/request'
import { getPageWasteCodeInfo, getStoreInfoList, type SocialStore } from '@/api/socialStoreApi'
import { blockOfStore } from '@/utils/storeBlock'
import type { Collection, WasteCode } from './useCollection'
import { useLatest } from './useLatest'
import { usePagedList } from './usePagedList'

/** The stores to pick from for one kind of waste, and the company's waste code that a pick brings. */
export function useStores(collection: Collection, accountType: 'DC' | 'FY', wasteCode: string) {
  const keyword = ref('')
  const codes: Ref<WasteCode[]> = ref([])

  const list = usePagedList<SocialStore>({
    pageSize: 20,
    isEager: false,
    load: (page) => getStoreInfoList({ ...page, accountType, companyName: keyword.value }),
  })

  const findCodes = useLatest(() => getPageWasteCodeInfo())

  async function pick(store: SocialStore) {
    collection.setStore(blockOfStore(store))
    const reply = await findCodes().catch(() => undefined)
    if (!reply || !isOk(reply)) return
    const found = (reply.rows ?? [])
      .filter((row) => row.wasteCode === wasteCode)
      .map((row) => ({ wasteCode, wasteRelationId: row.id }))
    codes.value = found.length ? found : [{ wasteCode, wasteRelationId: '' }]
    collection.code.value = codes.value[0]
  }

  return { keyword, list, codes, pick }
}

import type { ServedStore } from '@/api/socialStore/socialStoreApi'
import { requestPermissions } from '@/runtime/permissions'
import { onMapAPP } from '@/utils/common'

type Place = Pick<ServedStore, 'latitude' | 'longitude' | 'companyName' | 'businessAddress'>

export async function goToStore(store: Place): Promise<void> {
  const { latitude, longitude, companyName: name, businessAddress: address } = store
  if (await requestPermissions(['location'])) await onMapAPP({ latitude, longitude, name, address })
}

import type { SocialStore } from '@/api/socialStoreApi'
import { requestPermissions } from '@/runtime/permissions'
import { onMapAPP } from '@/utils/common'
import { phoneCall } from '@/utils/ranvo'

type Place = Pick<SocialStore, 'latitude' | 'longitude' | 'companyName'>

export async function goToStore({ latitude, longitude, companyName: name }: Place): Promise<void> {
  if (await requestPermissions(['location'])) await onMapAPP({ latitude, longitude, name })
}

export async function callStore({ phonenumber }: Pick<SocialStore, 'phonenumber'>): Promise<void> {
  if (await requestPermissions(['phone'])) await phoneCall(phonenumber)
}

import type { SocialStore } from '@/api/socialStoreApi'
import { ask } from '@/runtime/permissions'
import { onMapAPP } from './common'
import { phoneCall } from './ranvo'

type Store = Pick<SocialStore, 'latitude' | 'longitude' | 'companyName' | 'phonenumber'>

export async function goToStore({ latitude, longitude, companyName: name }: Store): Promise<void> {
  if (await ask(['location'])) await onMapAPP({ latitude, longitude, name })
}

export async function callStore({ phonenumber }: Store): Promise<void> {
  if (await ask(['phone'])) await phoneCall(phonenumber)
}

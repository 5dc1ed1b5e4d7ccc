/*
 * Opens the map for a store or calls it. Both actions first ask for the permission they need and
 * quietly do nothing when it is not given.
 */
import type { SocialStore } from '@/api/socialStoreApi'
import { ask } from '@/runtime/permissions'
import { onMapAPP } from './common'
import { phoneCall } from './ranvo'

type Place = Pick<SocialStore, 'latitude' | 'longitude' | 'companyName'>

export async function goToStore({ latitude, longitude, companyName: name }: Place): Promise<void> {
  if (await ask(['location'])) await onMapAPP({ latitude, longitude, name })
}

export async function callStore({ phonenumber }: Pick<SocialStore, 'phonenumber'>): Promise<void> {
  if (await ask(['phone'])) await phoneCall(phonenumber)
}

import { requestPermissions } from '@/runtime/permissions'
import type { Place } from '@/runtime/phone'
import { locate } from '@/utils/getLocation'
import { choosePlace } from './choosePlace'

/** Picks a place on a map that opens at the user's position, if it is already known. */
export function usePlacePick() {
  let position: Place | undefined
  async function findUser() {
    position = (await locate()) ?? position
  }
  void requestPermissions(['location']).then((isGranted) => (isGranted ? findUser() : undefined))

  return async () => {
    if (!(await requestPermissions(['location']))) return undefined
    void findUser()
    return choosePlace(position)
  }
}

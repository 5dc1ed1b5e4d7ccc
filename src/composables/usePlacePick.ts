import { choosePlace } from '@/components/common/choosePlace'
import { ask } from '@/runtime/permissions'
import type { Place } from '@/runtime/phone'
import { locate } from '@/utils/getLocation'

/** Picks a place on a map that opens where the user is, as far as that is known by then. */
export function usePlacePick() {
  let position: Place | undefined
  async function findUser() {
    position = (await locate()) ?? position
  }
  void ask(['location']).then((isGranted) => (isGranted ? findUser() : undefined))

  return async () => {
    if (!(await ask(['location']))) return undefined
    void findUser()
    return choosePlace(position)
  }
}

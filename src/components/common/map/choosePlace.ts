import { showLayer } from '@/runtime/layer'

export interface ChosenPlace {
  latitude: number
  longitude: number
  /** From the province on. */
  address: string
  name: string
}

/** A position as pages hold it: a text, or nothing yet. */
export interface KnownPlace {
  latitude?: number | string | undefined
  longitude?: number | string | undefined
}

/**
 * Lets the user pick a place on a map, which opens at `start` where one is known. Nothing when he
 * closes it. Ask for the location first: `await ask(['location'])`.
 */
export const choosePlace = (start: KnownPlace = {}): Promise<ChosenPlace | undefined> =>
  showLayer<ChosenPlace>(() => import('./PlacePicker.vue'), { start })

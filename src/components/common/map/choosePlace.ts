import { showLayer } from '@/runtime/layer'

export interface ChosenPlace {
  latitude: number
  longitude: number
  /** Starts with the province. */
  address: string
  name: string
}

/** A position as pages store it: possibly strings, or still missing. */
export interface KnownPlace {
  latitude?: number | string | undefined
  longitude?: number | string | undefined
}

/**
 * Lets the user pick a place on a map, centred on `start` if known. Resolves with undefined when
 * cancelled. Request the location permission first.
 */
export const choosePlace = (start: KnownPlace = {}): Promise<ChosenPlace | undefined> =>
  showLayer<ChosenPlace>(() => import('./PlacePicker.vue'), { start })

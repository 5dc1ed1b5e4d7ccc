import gcoord from 'gcoord'
import type { LngLat } from './track'

/** Coordinates of a satellite receiver, as the maps of this app take them. */
export const toNational = ([longitude, latitude]: LngLat): LngLat =>
  gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.GCJ02)

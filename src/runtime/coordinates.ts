import gcoord from 'gcoord'
import type { LngLat } from './track'

/** Converts WGS-84 coordinates to the national map system. */
export const toNational = ([longitude, latitude]: LngLat): LngLat =>
  gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.GCJ02)

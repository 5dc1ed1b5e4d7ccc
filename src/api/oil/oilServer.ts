import type { WriteKind } from '@/api/lostWrites'
import { serverRequest } from '@/api/request'
import type { Id } from '@/utils/serverData'

/** A list of the oil server: null when the window is empty. All values are text. */
export type OilList<T> = Partial<T>[] | null

/** The bare reply to a write; "1" is success. */
export type fyResultCode = string

export interface OilPlace {
  /** Records hold the region's names; queries send its codes under the same keys. */
  provinceid: string
  cityid: string
  areaid: string
}

export interface fyDrum extends OilPlace {
  id: string
  iemi: string
  sn: string
  agent: string
  /** The unit's name. */
  unit: string
  /** Volts. */
  elect_count: string
  /** Fill level in tenths. */
  oil_count: string
  /** Tonnes. */
  cumulative_oil: string
  send_count: string
}

/** A unit in the task and nearby lists. */
export interface fyUnit extends OilPlace {
  /** The unit's id. */
  unit: string
  unitname: string
  unituser: string
  unitphone: string
  agent: string
  address: string
  /** Drums, and full drums. */
  Count1: string
  Count2: string
  /** `UserId` of the assigned collector; "" for none. */
  operator: string
}

/** The main server's view of a unit's drums and collections. */
export interface UnitOil {
  oilDetails: { dataId: Id; sn: string; snPercent: string; snTime: string }[]
  oilRecords: { recieveTime: string; oilCount: Id; oilPrice: Id }[]
}

/** Resolves with something else than a list after an expired log-in. */
export const getOilRows = <T>(url: string, params: object) =>
  serverRequest({ url, params: { ...params } }) as Promise<unknown> as Promise<OilList<T> | string>

/** The oil server takes its writes as GET requests. */
export async function writeOil(
  url: string,
  params: object,
  kind: WriteKind = 'change',
): Promise<fyResultCode> {
  const result: unknown = await serverRequest({ url, params: { ...params }, kind })
  return typeof result === 'string' ? result : ''
}

/** Reads a whole reference list, in the shape that `useOptions` takes. */
export async function getOilReference<T>(url: string) {
  const rows = (await getOilRows<T>(url, { startNum: 0, endNum: 9999 })) || []
  return Array.isArray(rows) ? { code: 200, rows } : { code: 500, rows: [] }
}

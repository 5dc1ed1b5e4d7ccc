import type { Destination } from '@/api/driver/socialSourceHaulApi'
import type { Branch, ReceivingCompany } from '@/api/waste/wasteCommonApi'
import { getDistanceFromLatLonInKm } from '@/utils/common'
import { type Id, pickFields, type Served, type ServedRow, textOf } from '@/utils/serverData'

type Degrees = number | string | null | undefined

/** A collection unit or one of its branches. */
export interface Site {
  id: Id
  name: string
  address: string
  longitude: number | string
  latitude: number | string
}

export const siteOf = (row: ServedRow<ReceivingCompany & Branch>): Site => ({
  id: row.id,
  name: textOf(row.companyName ?? row.name),
  address: textOf(row.address),
  longitude: row.lng ?? row.longitude ?? '',
  latitude: row.lat ?? row.latitude ?? '',
})

/** A branch uses its own name, even when its row also names its company. */
export const branchOf = (row: ServedRow<Branch>): Site => ({
  ...siteOf(row),
  name: textOf(row.name),
})

const nowhere: Site = { id: '', name: '', address: '', longitude: '', latitude: '' }

export const branchFields = (branch: Site) => ({
  pointId: branch.id,
  pointName: branch.name,
  pointLongitude: branch.longitude,
  pointLatitude: branch.latitude,
  pointAddress: branch.address,
})

/** The destination at a unit, with no branch chosen yet. */
export const destinationAt = (unit = nowhere): Destination => ({
  hsCompanyId: unit.id,
  hsCompanyName: unit.name,
  hsLongitude: unit.longitude,
  hsLatitude: unit.latitude,
  hsAddress: unit.address,
  ...branchFields(nowhere),
})

export function destinationOf(record: Served<Destination>): Destination {
  const blank = destinationAt()
  return { ...blank, ...pickFields(record, Object.keys(blank) as (keyof Destination)[]) }
}

/** Where to drive: the branch, or the unit when the branch has no position. */
export const targetOf = (record: Served<Destination>) => ({
  name: record.pointAddress || record.hsAddress,
  latitude: Number(record.pointLatitude) ? record.pointLatitude : record.hsLatitude,
  longitude: Number(record.pointLongitude) ? record.pointLongitude : record.hsLongitude,
})

type Point = { latitude: Degrees; longitude: Degrees } | undefined

/** The straight-line kilometres with two decimals; undefined when a coordinate is missing. */
export function distanceBetween(from: Point, to: Point): string | undefined {
  const degrees = [from?.latitude, from?.longitude, to?.latitude, to?.longitude].map(Number)
  if (!degrees.every(Boolean)) return undefined
  return getDistanceFromLatLonInKm(...(degrees as [number, number, number, number]))
}

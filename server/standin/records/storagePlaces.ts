/*
 * Gives a company its storage places with their capacities: the plant list if it is one of the
 * receivers, the producer list otherwise.
 */
import { receivers } from './partners'

export interface StoragePlace {
  id: string
  storageName: string
  /** Tonnes. */
  capacity: number
  children?: StoragePlace[]
}

/**
 * Needs one to three areas. With 60, 60 and 40, W2 holds 160 and has areas W2A, W2B and W2C.
 */
const facility = (id: string, storageName: string, ...areas: number[]): StoragePlace => ({
  id,
  storageName,
  capacity: areas.reduce((sum, tonnes) => sum + tonnes),
  children: areas.map((capacity, at) => ({
    id: id + 'ABC'[at]!,
    storageName: `${'ABC'[at]!}区`,
    capacity,
  })),
})

const producerPlaces = [
  facility('W1', '1号危废间', 8, 8),
  { id: 'W2', storageName: '2号危废间', capacity: 4 },
]
const plantPlaces = [
  facility('W1', '1号暂存库', 90, 90),
  facility('W2', '2号暂存库', 60, 60, 40),
  facility('W3', '自产危废库', 30, 30),
]

export const storagePlacesOf = (companyId: string): StoragePlace[] =>
  receivers.some((one) => one.companyId === companyId) ? plantPlaces : producerPlaces

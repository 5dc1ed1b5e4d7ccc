import { getStored, setStored } from '@/runtime/storage'
import { ownsStorage } from './authStorage'

const recordKey = 'store'

/** A tab whose session was replaced leaves the next user's values alone. */
const store = (values: Record<string, unknown>) => ownsStorage() && setStored(recordKey, values)

const all = () => getStored<Record<string, unknown>>(recordKey) ?? {}

/** The user store's persisted values, kept in one record so that they are cleared together. */
export const storageHelper = {
  get: (key: string): unknown => all()[key],
  set: (key: string, value: unknown) => void store({ ...all(), [key]: value }),
  clean: () => void store({}),
}

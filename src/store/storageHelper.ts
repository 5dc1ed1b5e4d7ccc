import { getStored, setStored } from '@/runtime/storage'

const recordKey = 'store'

const all = () => getStored<Record<string, unknown>>(recordKey) ?? {}

/** The user store's persisted values, kept in one record so that they are cleared together. */
export const storageHelper = {
  get: (key: string): unknown => all()[key],
  set: (key: string, value: unknown) => setStored(recordKey, { ...all(), [key]: value }),
  clean: () => setStored(recordKey, {}),
}

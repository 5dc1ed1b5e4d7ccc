import { computed, inject, type Ref, ref, shallowRef } from 'vue'
import { logUnexpected } from '@/api/failures'
import { forgetLostChanges } from '@/api/lostWrites'
import { type DataReply, isOk } from '@/api/request'
import { pageKey } from '@/runtime/pages'

/** "empty": the server has no such record, or there was no key and nothing was requested. */
export type RecordState = 'loading' | 'ready' | 'failed' | 'empty'

/**
 * Loads one record. A form must not be sent before `isReady`. When the key is missing, `load`
 * returns nothing instead of a request: `useRecord(() => id && getOrder(id))`.
 */
export function useRecord<T>(
  load: () => Promise<DataReply<T | null>> | undefined | null | false | '',
  onLoad?: (record: T) => unknown,
) {
  const record: Ref<T | undefined> = shallowRef()
  const state = ref<RecordState>('loading')
  let newest = 0
  const page = inject(pageKey, undefined)

  /** Loads the record again. The old one stays on screen meanwhile, and after a failure. */
  async function reload() {
    const own = ++newest
    if (!record.value) state.value = 'loading'
    try {
      const request = load()
      if (!request) {
        record.value = undefined
        state.value = 'empty'
        return
      }
      const reply = await request
      if (own !== newest) return
      if (isOk(reply)) {
        if (own > 1) forgetLostChanges(page)
        const loaded = reply.data ?? undefined
        if (loaded !== undefined) await onLoad?.(loaded)
        if (own !== newest) return
        record.value = loaded
        state.value = loaded === undefined ? 'empty' : 'ready'
        return
      }
    } catch (error) {
      logUnexpected(error)
    }
    if (own === newest) state.value = record.value === undefined ? 'failed' : 'ready'
  }
  void reload()

  /** Drops the record and loads again: for another period or filter. */
  function restart() {
    record.value = undefined
    return reload()
  }

  /** A figure to display: "--" while loading and after a failure, 0 when the record has none. */
  const figure = <V>(read: (record: T) => V) =>
    record.value === undefined ? '--' : (read(record.value) ?? 0)

  const isReady = computed(() => state.value === 'ready')
  return { record, state, isReady, figure, reload, restart }
}

/** A record that needs no request: `useRecord(() => (id ? getOrder(id) : newRecord({})))`. */
export const newRecord = <T>(data: T): Promise<DataReply<T>> => Promise.resolve({ code: 200, data })

/** For a list record: treats a successful response without `rows` or `data` as an empty list. */
export async function orEmpty<T>(
  request: Promise<{ code: number; rows?: T[] | null; data?: T[] | null }>,
): Promise<DataReply<T[]>> {
  const { code, rows, data } = await request
  return { code, data: rows ?? data ?? [] }
}

/** For a set of figures: treats a successful response without `data` as an empty record. */
export async function orBlank<T extends object>(
  request: Promise<DataReply<T | null>>,
): Promise<DataReply<Partial<T>>> {
  const { code, data } = await request
  return { code, data: data ?? {} }
}

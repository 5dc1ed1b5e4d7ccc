import { computed, ref, shallowRef, type Ref } from 'vue'
import { isOk, type DataReply } from '@/api/request'

export type RecordState = 'loading' | 'ready' | 'failed'

/** One record of the server, with what a page must know of it: a form is not sent before `isReady`. */
export function useRecord<T>(load: () => Promise<DataReply<T>>, onLoad?: (record: T) => unknown) {
  const record: Ref<T | undefined> = shallowRef()
  const state = ref<RecordState>('loading')
  let question = 0

  async function reload() {
    const own = ++question
    if (!record.value) state.value = 'loading'
    try {
      const reply = await load()
      if (own !== question) return
      if (!isOk(reply) || reply.data === undefined || reply.data === null) {
        throw new Error('no record')
      }
      await onLoad?.(reply.data)
      record.value = reply.data
      state.value = 'ready'
    } catch {
      if (own === question) state.value = record.value ? 'ready' : 'failed'
    }
  }
  void reload()

  /** For another question, whose answer must not be mistaken for the one in view. */
  function restart() {
    record.value = undefined
    return reload()
  }

  return { record, state, isReady: computed(() => state.value === 'ready'), reload, restart }
}

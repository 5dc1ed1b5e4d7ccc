import { reactive } from 'vue'
import { getDicts, type DictEntry } from '@/api/dictApi'
import { isOk } from '@/api/request'
import { dealDict, type Option } from '@/utils/ranvo'

type Options = Option<DictEntry>[]

/**
 * The options of server dictionaries by type; a list stays empty until its answer is there, and
 * when it fails. `ready` resolves when all have answered.
 */
export function useDicts<K extends string>(...types: K[]) {
  const dicts = reactive({} as Record<K, Options>) as Record<K, Options>
  for (const type of types) dicts[type] = []

  const ready = Promise.all(
    types.map(async (type) => {
      const reply = await getDicts(type).catch(() => undefined)
      if (reply && isOk(reply) && reply.data?.length) dicts[type] = dealDict(reply.data)
    }),
  )

  return { dicts, ready }
}

import { reactive, ref } from 'vue'
import { getDicts, type DictEntry } from '@/api/dictApi'
import { isOk } from '@/api/request'
import { dealDict, type Option } from '@/utils/ranvo'

type Options = Option<DictEntry>[]

/**
 * The options of server dictionaries by type; a list stays empty until its answer is there, and
 * when it fails. `ready` resolves when all have answered; a form that cannot go without them offers
 * `reload` when it `hasFailed`.
 */
export function useDicts<K extends string>(...types: K[]) {
  const dicts = reactive({} as Record<K, Options>) as Record<K, Options>
  for (const type of types) dicts[type] = []
  const hasFailed = ref(false)

  async function reload() {
    hasFailed.value = false
    await Promise.all(
      types.map(async (type) => {
        const reply = await getDicts(type).catch(() => undefined)
        if (!isOk(reply)) hasFailed.value = true
        else if (reply?.data?.length) dicts[type] = dealDict(reply.data)
      }),
    )
  }

  return { dicts, ready: reload(), hasFailed, reload }
}

import { computed } from 'vue'
import { useDicts } from '@/composables/useDicts'
import { sameId, textOf } from '@/utils/serverData'

/** The ways to pack a pickup. A record stores the label; older ones may hold the value. */
export function usePackTypes() {
  const { dicts } = useDicts('transport_pack_type')
  const entryOf = (stored: unknown) =>
    dicts.transport_pack_type.find(({ text, value }) => text === stored || sameId(value, stored))
  return {
    options: computed(() => dicts.transport_pack_type.map(({ text }) => ({ text, value: text }))),
    labelOf: (stored: string | null | undefined) => entryOf(stored)?.text ?? textOf(stored),
    /** The entry for any other packing, which has to be described. */
    isOther: (stored: string) => sameId(entryOf(stored)?.value, 3),
  }
}

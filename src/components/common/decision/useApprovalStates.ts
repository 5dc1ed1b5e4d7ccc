import { computed } from 'vue'
import type { StatusStates, Tone } from '@/components/common/display/status'
import { useDicts } from '@/composables/useDicts'
import type { Id } from '@/utils/serverData'
import type { Stamp } from './stamps'

/** A dictionary entry's `remark` sets the colour and the stamp of its state. */
const byRemark: Record<string, { tone: Tone; stamp: Stamp }> = {
  YWC: { tone: 'theme', stamp: 'passed' },
  SPZ: { tone: 'warn', stamp: 'review' },
  YBH: { tone: 'danger', stamp: 'rejected' },
  YCH: { tone: 'plain', stamp: 'withdrawn' },
  YZF: { tone: 'plain', stamp: 'voided' },
}

/** Labels, colours and stamps from the dictionary "out_initiate_state". */
export function useApprovalStates() {
  const { dicts } = useDicts('out_initiate_state')

  const states = computed<StatusStates>(() =>
    Object.fromEntries(
      dicts.out_initiate_state.map(({ value, text, remark }) => [
        value,
        { text, tone: byRemark[String(remark)]?.tone ?? 'plain' },
      ]),
    ),
  )

  /** No stamp without a status; "in review" for one that the dictionary lacks. */
  function stampOf(status: Id | null | undefined): Stamp | undefined {
    if (!status) return undefined
    const entry = dicts.out_initiate_state.find(({ value }) => String(value) === String(status))
    return byRemark[String(entry?.remark)]?.stamp ?? 'review'
  }

  return { states, stampOf }
}

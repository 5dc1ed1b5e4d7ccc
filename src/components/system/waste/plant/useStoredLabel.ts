import { shallowRef } from 'vue'
import type { StoredLabel } from '@/api/waste/generationConfirmApi'
import { getTenant } from '@/api/waste/wasteCommonApi'
import { useSideRequest } from '@/composables/useSideRequest'
import { useTimers } from '@/runtime/timers'
import { type TagFrom, tagFromStored } from '@/utils/ble/wasteLabel'

/** Builds the label of waste that has just been stored, for `LabelOffer`. */
export function useStoredLabel() {
  const company = useSideRequest(getTenant, (reply) => reply.data)
  const tagFrom = shallowRef<TagFrom>()
  const { after } = useTimers()

  return {
    tagFrom,
    /** Waits for the company's details. Store nothing without them: the label must name it. */
    ensureCompany: company.ensure,
    /** Lets the success toast be read, then offers the label if the reply had one. */
    async offerLabel(stored: StoredLabel | null | undefined): Promise<void> {
      await new Promise<void>((resolve) => after(1500, resolve))
      if (stored) tagFrom.value = tagFromStored(stored, company.value.value ?? {})
    },
  }
}

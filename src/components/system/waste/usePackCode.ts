import { computed } from 'vue'
import { isRefusal } from '@/api/failures'
import { type GenerationForm, getGenPackNo } from '@/api/waste/generationOrderApi'
import { useSideRequest } from '@/composables/useSideRequest'

type Pack = Pick<GenerationForm, 'wasteCode' | 'packCapacity' | 'packTexture' | 'packCode'>

function keyOf({ wasteCode, packCapacity, packTexture }: Pack): string {
  const choices = [wasteCode, packCapacity, packTexture]
  return choices.every(Boolean) ? choices.join() : ''
}

/**
 * Requests a pack code for each choice of waste, volume and material. A saved batch keeps its code
 * until a new one has arrived.
 */
export function usePackCode(form: Pack) {
  const savedCode = form.packCode
  const savedKey = savedCode && keyOf(form)
  let isRefused = false
  let isGivenUp = false
  const request = useSideRequest(
    () => {
      isRefused = isGivenUp = false
      return getGenPackNo({
        locationCode: 1,
        wasteCode: form.wasteCode,
        containerVol: form.packCapacity,
        containerType: form.packTexture,
      }).catch((error: unknown) => {
        isRefused = isRefusal(error)
        throw error
      })
    },
    (reply) => reply.msg,
    { parent: () => (keyOf(form) === savedKey ? '' : keyOf(form)) },
  )
  const packCode = computed(() => request.value.value || savedCode)

  /**
   * Waits for a running request, and repeats one that failed. Resolves with false if another try may
   * succeed. A batch whose code the server refuses is saved as it is; that code is not requested
   * again, since a code that came with the next tap would turn the same batch into a new one.
   */
  const settled = async () => isGivenUp || (await request.ensure()) || (isGivenUp = isRefused)

  return { packCode, settled }
}

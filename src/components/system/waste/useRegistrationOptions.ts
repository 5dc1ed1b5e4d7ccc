import { computed } from 'vue'
import { getFacilityList } from '@/api/waste/generationOrderApi'
import { getWasteList } from '@/api/waste/wasteCommonApi'
import { useDicts } from '@/composables/useDicts'
import { useOptions } from '@/composables/useSideRequest'
import { textOf } from '@/utils/serverData'
import { wasteOption } from './registeredWaste'

/** The picker options of the registration form. `dispositions` differs by kind of company. */
export function useRegistrationOptions(
  dispositions: 'waste_the' | 'hs_waste_the' | 'cz_waste_the',
) {
  const { dicts, ensure } = useDicts(
    'packag_material',
    'container_name',
    'volume_code',
    dispositions,
  )
  const wastes = useOptions(getWasteList, wasteOption)
  const facilities = useOptions(getFacilityList, ({ name, code }) => ({
    text: textOf(name),
    value: textOf(code),
  }))

  return {
    options: computed(() => ({
      wastes: wastes.options.value,
      facilities: facilities.options.value,
      purposes: dicts[dispositions],
      materials: dicts.packag_material,
      vessels: dicts.container_name,
      volumes: dicts.volume_code,
    })),
    wastesReady: wastes.ready,
    /** Waits for the options that a saved batch needs. Resolves false if some are missing. */
    ensure: async () => (await Promise.all([ensure(), wastes.ensure()])).every(Boolean),
  }
}

export type RegistrationOptions = ReturnType<typeof useRegistrationOptions>['options']['value']

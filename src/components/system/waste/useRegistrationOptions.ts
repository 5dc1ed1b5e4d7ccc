import { getFacilityList } from '@/api/generationOrderApi'
import { getWasteList } from '@/api/wasteCommonApi'
import { dealDict } from '@/utils/ranvo'
import { useDicts } from '@/composables/useDicts'
import { useRecord } from '@/composables/useRecord'

type PackingType = 'packag_material' | 'container_name' | 'volume_code'

/** What the registration of own waste is picked from; the form begins when all of it is there. */
export function useRegistrationOptions(
  dispositions: 'waste_the' | 'hs_waste_the' | 'cz_waste_the',
) {
  const { dicts, ready, hasFailed, ensure } = useDicts<PackingType | typeof dispositions>(
    'packag_material',
    'container_name',
    'volume_code',
    dispositions,
  )
  let isFirst = true

  return useRecord(async () => {
    const words = isFirst ? ready : ensure()
    isFirst = false
    // A batch can be registered without its facility.
    const [wastes, facilities] = await Promise.all([
      getWasteList(),
      getFacilityList().catch(() => undefined),
      words,
    ])
    return {
      code: hasFailed.value ? 500 : wastes.code,
      data: {
        wastes: dealDict(wastes.data, 'name', 'id'),
        facilities: dealDict(facilities?.rows, 'name', 'code'),
        purposes: dicts[dispositions],
        materials: dicts.packag_material,
        vessels: dicts.container_name,
        volumes: dicts.volume_code,
      },
    }
  })
}

export type RegistrationOptions = NonNullable<
  ReturnType<typeof useRegistrationOptions>['record']['value']
>

import type { Crews } from '@/api/transport/carDriverApi'
import { textOf } from '@/utils/serverData'

/** Adds the phone to names that occur more than once. */
const labelled = <P extends { name: string; phone: string }>(people: P[]) =>
  people.map((person) => {
    const hasNamesake = people.some((one) => one !== person && one.name === person.name)
    return { ...person, text: hasNamesake ? `${person.name} ${person.phone}` : person.name }
  })

/**
 * A car's drivers and escorts as picker options, with distinct values for people of the same name.
 */
export const crewOptions = (crews: Crews | null | undefined) => ({
  drivers: labelled(
    (crews?.driverList ?? []).map(({ driver, driverPhone, userId }) => ({
      name: textOf(driver),
      phone: textOf(driverPhone),
      userId: userId ?? '',
      value: textOf(userId) || `${driver} ${driverPhone}`,
    })),
  ),
  escorts: labelled(
    (crews?.supercargoList ?? []).map(({ supercargo, supercargoPhone }) => ({
      name: textOf(supercargo),
      phone: textOf(supercargoPhone),
      value: `${supercargo} ${supercargoPhone}`,
    })),
  ),
})

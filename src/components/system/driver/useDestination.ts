/*
 * Keeps the destination in one ref: choosing a unit or a branch replaces its value, and the branch
 * request takes the unit's id from it.
 */
import { ref } from 'vue'
import { getBranchList, getHSCompanyList } from '@/api/waste/wasteCommonApi'
import { useOptions } from '@/composables/useSideRequest'
import { branchFields, branchOf, destinationAt, type Site, siteOf } from './destination'

const optionOf = (site: Site) => ({
  ...site,
  text: site.name,
  value: site.id,
  caption: site.address,
})

/** The choice of a collection unit and one of its branches, for `DestinationFields`. */
export function useDestination() {
  const chosen = ref(destinationAt())
  const units = useOptions(getHSCompanyList, (row) => optionOf(siteOf(row)))
  const branches = useOptions(
    () => getBranchList({ companyId: chosen.value.hsCompanyId }),
    (row) => optionOf(branchOf(row)),
    { parent: () => String(chosen.value.hsCompanyId) },
  )

  function chooseUnit(unit: Site | undefined) {
    // Starts from a blank branch, so the former unit's branch cannot stay behind; undefined clears
    // the unit too.
    chosen.value = destinationAt(unit)
  }

  function chooseBranch(branch: Site | undefined) {
    // Keeps the unit's fields; undefined leaves the choice as it is.
    if (branch) chosen.value = { ...chosen.value, ...branchFields(branch) }
  }

  return { chosen, units, branches, chooseUnit, chooseBranch }
}

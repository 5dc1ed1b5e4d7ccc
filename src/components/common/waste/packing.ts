import type { Packing } from '@/api/waste/generationConfirmApi'
import { exact } from '@/utils/decimal'
import type { TreeEntry } from '@/utils/linkedTree'
import type { PickOption } from '@/utils/options'

type Options = readonly (PickOption & { value: string })[]

export interface PackingOptions {
  packagMaterialDict?: Options | undefined
  containerNameDict?: Options | undefined
  volumeCodeDict?: Options | undefined
  facilityDict?: readonly TreeEntry[] | undefined
}

export const blankPacking = (): Packing => ({
  packQuantity: '',
  packCapacity: '',
  packTexture: '',
  packVessel: '',
  warehouseId: '',
  areaId: '',
})

/** Returns the error message for a typed number of containers, or "". */
export function validatePackQuantity(typed: string): string {
  if (exact(typed).lte(0)) return '包装数量必须大于零！'
  return /^[1-9]\d*$/.test(typed) ? '' : '包装数量为整数！'
}

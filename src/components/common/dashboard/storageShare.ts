import type { StorageStatistics } from '@/api/homeDashboardApi'
import { exact } from '@/utils/decimal'

/** How much of the storage is used, in whole percent; nothing is used of no storage. */
export function storePercent({ usedWarehouse, totalWarehouse }: StorageStatistics): number {
  const total = exact(totalWarehouse)
  return total.gt(0) ? exact(usedWarehouse).times(100).div(total).round().toNumber() : 0
}

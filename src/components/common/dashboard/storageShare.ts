import type { StorageStatistics } from '@/api/home/homeDashboardApi'
import { exact } from '@/utils/decimal'

/** Returns the used share in whole percent, or 0 when the total is unknown. */
export function storePercent({ usedWarehouse, totalWarehouse }: StorageStatistics): number {
  const total = exact(totalWarehouse)
  return total.gt(0) ? exact(usedWarehouse).times(100).div(total).round().toNumber() : 0
}

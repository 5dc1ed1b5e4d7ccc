import { holds, leaderRoles } from '@/utils/permission'
import { Role } from '@/utils/roles'
import { isOneOf } from '@/utils/serverData'

const storeAndFinanceRoles = [
  Role.warehouseKeeper,
  Role.finance,
  Role.financeLeader,
  Role.financeHead,
  Role.cashier,
  Role.officeHead,
]
const marketplaceRoles = [
  Role.recycler,
  Role.recyclingOperator,
  Role.recyclingKeeper,
  Role.recyclingFinance,
]
const collectorRoles = [Role.oilCollector, Role.batteryCollector, Role.mixedCollector]

type Roles = readonly string[]

const isHeld = (roles: Roles, keys: Roles) => holds(roles, keys, Role.admin)
const isProducer = (role: string) => role.includes('cf_')

export const isCollector = (role: string) => isOneOf(role, collectorRoles)

/** A marketplace user has no message badge on any home page. */
export function isMarketplace(roles: Roles): boolean {
  const role = roles[0] ?? ''
  return role !== Role.transportDriver && !isProducer(role) && isHeld(roles, marketplaceRoles)
}

/** Returns the home tab's component; other roles get the default alarms and to-dos. */
export function homeOf(roles: Roles): 'wasteIndex' | 'transportIndex' | 'dfIndex' | undefined {
  const role = roles[0] ?? ''
  if (isProducer(role)) return 'wasteIndex'
  if (role === Role.carrierAdmin || role === Role.dispatcher) return 'transportIndex'
  return isMarketplace(roles) ? 'dfIndex' : undefined
}

/** The component on the work tab. */
export function workOf(roles: Roles) {
  const role = roles[0] ?? ''
  if (isCollector(role)) return 'batteryIndex'
  if (role === Role.transportDriver) return 'transportPlan'
  if (isProducer(role)) return 'commonIndex'
  if (isHeld(roles, leaderRoles)) return 'adminRoleIndex'
  if (isHeld(roles, storeAndFinanceRoles)) return 'wareRoleIndex'
  return 'commonIndex'
}

import { holds, leaderRoles } from '@/utils/permission'

const storeAndFinanceRoles = ['ckgly', 'cw', 'cwbfgld', 'cwfzr', 'cwbcn', 'bgsfzr']
const marketplaceRoles = ['dfhsy', 'dfckczy', 'dfckgly', 'dfckcw']
const collectorRoles = ['fy', 'dc', 'zhwf']

type Roles = readonly string[]

const isHeld = (roles: Roles, keys: Roles) => holds(roles, keys, 'admin')
const isProducer = (role: string) => role.includes('cf_')

export const isCollector = (role: string) => collectorRoles.includes(role)

/** A marketplace user has no message badge on any home page. */
export function isMarketplace(roles: Roles): boolean {
  const role = roles[0] ?? ''
  return role !== 'ys_sj' && !isProducer(role) && isHeld(roles, marketplaceRoles)
}

/** Returns the home tab's component; other roles get the default alarms and to-dos. */
export function homeOf(roles: Roles): 'wasteIndex' | 'transportIndex' | 'dfIndex' | undefined {
  const role = roles[0] ?? ''
  if (isProducer(role)) return 'wasteIndex'
  if (role === 'ys_admin' || role === 'ys_dd') return 'transportIndex'
  return isMarketplace(roles) ? 'dfIndex' : undefined
}

/** The component on the work tab. */
export function workOf(roles: Roles) {
  const role = roles[0] ?? ''
  if (isCollector(role)) return 'batteryIndex'
  if (role === 'ys_sj') return 'transportPlan'
  if (isProducer(role)) return 'commonIndex'
  if (isHeld(roles, leaderRoles)) return 'adminRoleIndex'
  if (isHeld(roles, storeAndFinanceRoles)) return 'wareRoleIndex'
  return 'commonIndex'
}

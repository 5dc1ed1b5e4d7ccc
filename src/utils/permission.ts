import { appStore } from '@/store/user'
import { Role } from '@/utils/roles'

export function holds(held: unknown, wanted: readonly string[], all: string): boolean {
  if (!Array.isArray(wanted) || !wanted.length) {
    console.warn('checkRole and checkPermi need a list of keys')
    return false
  }
  return Array.isArray(held) && (held.includes(all) || wanted.some((key) => held.includes(key)))
}

/** Management roles of the collection business, which get their own home and work tabs. */
export const leaderRoles = [
  Role.businessDirector,
  Role.chairman,
  Role.generalManager,
  Role.businessManager,
  Role.marketingHead,
  Role.marketingSupervisor,
  Role.admin,
  Role.salesperson,
  Role.marketingClerk,
  Role.divisionLeader,
  Role.marketingDeputy,
  Role.deputyGeneralManager,
]

/** Returns true when the user holds any of the roles, active or not; "admin" holds all. */
export const checkRole = (roles: readonly Role[]) => holds(appStore.roles, roles, Role.admin)

export const checkPermi = (permissions: readonly string[]) =>
  holds(appStore.permissions, permissions, '*:*:*')

import { appStore } from '@/store/user'

export function holds(held: unknown, wanted: readonly string[], all: string): boolean {
  if (!Array.isArray(wanted) || !wanted.length) {
    console.warn('checkRole and checkPermi need a list of keys')
    return false
  }
  return Array.isArray(held) && (held.includes(all) || wanted.some((key) => held.includes(key)))
}

/** Who leads the collecting company's business; their home and work tabs differ from the others'. */
export const leaderRoles = [
  'yw_gm',
  'dsz',
  'zjl',
  'ywjl',
  'scbfzr',
  'scbzg',
  'admin',
  'scbywy',
  'scbhq',
  'fgld',
  'scbfjl',
  'fzjl',
]

/** Whether the user holds one of the roles, the acting one or another; "admin" holds all. */
export const checkRole = (roles: readonly string[]) => holds(appStore.roles, roles, 'admin')

export const checkPermi = (permissions: readonly string[]) =>
  holds(appStore.permissions, permissions, '*:*:*')

import { expect, test } from 'vitest'
import { homeOf, isMarketplace, workOf } from './roleHome'

test.each([
  // roles held, the acting one first     home                 work              badge
  [['cf_admin'], 'wasteIndex', 'commonIndex', true],
  [['cf_admin', 'ywjl', 'admin'], 'wasteIndex', 'commonIndex', true],
  [['ys_admin'], 'transportIndex', 'commonIndex', true],
  [['ys_admin', 'admin'], 'transportIndex', 'adminRoleIndex', false],
  [['ys_dd'], 'transportIndex', 'commonIndex', true],
  [['ys_sj', 'admin'], undefined, 'transportPlan', true],
  [['dc'], undefined, 'batteryIndex', true],
  [['fy', 'admin'], 'dfIndex', 'batteryIndex', false],
  [['zhwf'], undefined, 'batteryIndex', true],
  [['ckgly'], undefined, 'wareRoleIndex', true],
  [['ckgly', 'dfckgly'], 'dfIndex', 'wareRoleIndex', false],
  [['cw', 'scbywy'], undefined, 'adminRoleIndex', true],
  [['bgsfzr'], undefined, 'wareRoleIndex', true],
  [['dsz'], undefined, 'adminRoleIndex', true],
  [['dfhsy'], 'dfIndex', 'commonIndex', false],
  [['admin'], 'dfIndex', 'adminRoleIndex', false],
  [['hs_admin'], undefined, 'commonIndex', true],
  [[], undefined, 'commonIndex', true],
])('%j: home %s, work %s, message badge %s', (roles, home, work, hasBadge) => {
  expect([homeOf(roles), workOf(roles), !isMarketplace(roles)]).toEqual([home, work, hasBadge])
})

/*
 * Tries sample roles against approval chains at several nodes, under the rule that lets later
 * approvers act early and under the one that admits only the current node's role.
 */
import { expect, it } from 'vitest'
import { approvers } from '@/utils/roles'
import { isAtOrAfterNode, mayDecideProfit } from './chains'

// The first role of a chain has index 0 and so holds node 2. At node 7 only index 5 passes, since
// 5 + 2 = 7.
it.each([
  [approvers.commission, 3, 'bgsfzr cwfzr fgld zjl dsz'],
  [approvers.commission, '7', 'dsz'],
  [approvers.commission, 8, ''],
  [approvers.commission, null, ''],
  [approvers.transportCost, 4, 'cwbkj yw_gm bgsfzr fgld'],
  [approvers.invoice, 1, 'admin scbhq yw_gm cw'],
  [approvers.invoice, 2, 'scbhq yw_gm cw'],
  [approvers.invoice, 5, ''],
])('chain %j at node %j is open to "%s"', (chain, node, roles) => {
  const allowed = ['admin', ...chain].filter((role) => isAtOrAfterNode(chain, role, node))
  expect(allowed.join(' ')).toBe(roles)
})

it.each([
  [null, ''],
  [1, ''],
  [2, 'scbhq'],
  ['3', 'scbzg'],
  [4, 'yw_gm'],
  [5, ''],
])('a profit statement at node %j is open to "%s"', (node, roles) => {
  const all = ['admin', 'scbhq', 'scbzg', 'yw_gm']
  expect(all.filter((role) => mayDecideProfit(role, node)).join(' ')).toBe(roles)
})

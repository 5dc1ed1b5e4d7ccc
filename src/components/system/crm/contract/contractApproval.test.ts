/*
 * Checks which buttons each role is offered for a contract, by its state and by whether it has
 * driver info.
 */
import { expect, it } from 'vitest'
import { contractActions } from './contractApproval'

it.each([
  ['customer', 'SBZ', 'scbywy', 'withdraw'],
  ['customer', 'CH', 'scbywy', 'edit'],
  ['customer', 'BH', 'scbywy', ''],
  ['customer', 'YFQ', 'cw', 'decide'],
  ['customer', 'CH', 'ywjl', 'decide'],
  ['customer', 'YWC', 'ywjl', ''],
  ['collector', 'YFQ', 'ckgly', 'withdraw decide'],
  ['collector', 'CH', 'ywjl', 'decide'],
  ['collector', 'YFQ', 'yw_gm', ''],
  ['collector', 'YFQ', 'scbywy', ''],
  ['collector', 'YWC', 'ckgly', ''],
  ['blank', 'YFQ', 'ywjl', ''],
])('a %s contract in state %s offers %s "%s"', (kind, sstatus, role, expected) => {
  // An empty object is enough to mark a collector's contract, since only the presence of
  // `driverInfo` counts. A blank contract has no id and so offers nothing.
  const contract = {
    sstatus,
    contractId: kind === 'blank' ? null : 1,
    driverInfo: kind === 'collector' ? {} : null,
  }
  const offered = Object.entries(contractActions(contract, role)).filter(([, isOn]) => isOn)
  expect(offered.map(([name]) => name).join(' ')).toBe(expected)
})

/*
 * Checks which actions a role is offered on a stock order, the status each action sets, and the
 * applications a rejection may return to. The cases call the functions directly with plain values,
 * so neither a page nor a server is involved.
 */
import { expect, test } from 'vitest'
import { batchAction, orderActions, returnNodes } from './stockOrder'

test.each([
  ['ckgly', 'out', 'YCH', '推送:SPZ'],
  ['ckgly', 'in', 'SPZ', ''],
  ['scbhq', 'in', 'SPZ', '驳回:YBH 审核:DQR'],
  ['scbhq', 'in', 'YCH', '审核:DQR'],
  ['scbhq', 'out', 'SPZ', ''],
  ['jyaqhbbjl', 'out', 'SPZ', '驳回:YBH 审核:DQR'],
  ['jyaqhbbjl', 'in', 'SPZ', ''],
  ['cw', 'in', 'DQR', '驳回:YBH 审核:YQR'],
  ['cw', 'out', 'YQR', '驳回:YBH'],
  ['admin', 'in', 'DQR', ''],
] as const)('%s on an %s order at %s: %s', (role, kind, status, actions) => {
  // Joining text and status into one string also checks the order of the actions, with the
  // rejection first.
  const found = orderActions(role, kind, status).map((one) => `${one.text}:${one.status}`)
  expect(found.join(' ')).toBe(actions)
})

test('only roles that handle orders get a batch action', () => {
  expect(batchAction('cw', '')?.status).toBe('YQR')
  expect(batchAction('scbhq', 'out')).toBeUndefined()
})

test('a rejection returns to an earlier application, named with its people', () => {
  const people = (nickName: string) => [{ nickName, userName: '1' }]
  const users = { poundList: [...people('甲'), ...people('乙')], confirmList: people('丙') }
  expect(returnNodes('cw', 0, users)).toEqual([
    { value: 'BD', title: '过磅单申请', users: '甲(1)，乙(1)' },
    { value: 'JSD', title: '结算单申请', users: '' },
  ])
  // Without user lists the nodes still come back, each with an empty `users` text.
  expect(returnNodes('scbhq', 0, undefined).map((node) => node.value)).toEqual(['JSD'])
  expect(returnNodes('cw', 1, users)).toMatchObject([{ value: 'RKD', users: '丙(1)' }])
})

import { beforeEach, describe, expect, it } from 'vitest'
import { accounts } from '../records/accounts'
import { messages } from '../records/messages'
import { actorOf, ApprovalChain, type ApprovalKind } from './approvalChain'
import { resetWorld } from './engine'

interface Request {
  id: string
  state?: string
  history?: { childStatus: string }[]
}

const as = (role: string) => actorOf(accounts.rows.find((user) => user.roles[0] === role)!)

function setUp(settings: Partial<ApprovalKind<Request>> = {}) {
  const chain = new ApprovalChain<Request>({
    chain: ['scbhq', 'yw_gm', 'cw'],
    historyKey: 'history',
    fields: ({ outcome, node }) => ({ state: `${outcome} ${node}` }),
    message: () => ({ type: 'test', name: '申请' }),
    ...settings,
  })
  return { chain, row: chain.submit({ id: '1' }, as('scbywy').user) }
}

const toDos = () =>
  messages.rows
    .filter((message) => message.type === 'test' && !message.dealStatus)
    .map((message) => accounts.get(message.userId).roles[0])

describe('approval chain', () => {
  beforeEach(resetWorld)

  it('moves the turn, the tabs and the to-do along the chain', () => {
    const { chain, row } = setUp()
    const tabs = (role: string) =>
      ['DCL', 'YCL', 'YFQ'].filter((tab) => chain.tab([row], tab, as(role)).length)
    chain.decide(row, as('scbhq'), 'TY', '同意')
    expect(['scbywy', 'scbhq', 'yw_gm', 'cw'].map(tabs)).toEqual([['YFQ'], ['YCL'], ['DCL'], []])
    expect(toDos()).toEqual(['yw_gm'])
    chain.decide(row, as('yw_gm'), 'TY', ' ')
    chain.decide(row, as('cw'), 'TY', '同意')
    expect([row.state, toDos()]).toEqual(['passed 5', []])
    expect(() => chain.decide(row, as('cw'), 'BH', '不同意')).toThrow('已结束')
  })

  it.each([
    ['a later role', 'cw', 'TY', '同意', '不能审批该申请'],
    ['the applicant', 'scbywy', 'TY', '同意', '不能审批自己'],
    ['another company', 'cf_admin', 'TY', '同意', '无权'],
    ['an unknown code', 'scbhq', 'YQR', '同意', '状态错误'],
    ['an empty opinion', 'scbhq', 'TY', '', '请填写'],
  ])('refuses %s', (_, role, code, opinion, message) => {
    const { chain, row } = setUp()
    expect(() => chain.decide(row, as(role), code, opinion)).toThrow(message)
    expect(row.state).toBe('open 2')
  })

  it('refuses a role that the user does not hold', () => {
    expect(() => actorOf(as('dc').user, 'scbhq')).toThrow('没有该角色')
  })

  it('moves past a role that approves early, with one history row for each step', () => {
    const { chain, row } = setUp({ allowsEarly: true, recordsSkipped: true })
    chain.decide(row, as('yw_gm'), 'TY', '同意')
    expect([row.state, row.history?.length]).toEqual(['open 4', 3])
    expect(() => chain.decide(row, as('yw_gm'), 'TY', '同意')).toThrow('不能审批')
  })

  it('decides each id of a batch once and reports the closed ones', () => {
    const { chain, row } = setUp({ allowsEarly: true })
    const closed = chain.seed({ id: '2' }, as('scbywy').user, { end: 'withdrawn' })
    const list = [{ id: 1 }, { id: '1' }, { id: '2' }]
    expect(() => chain.decideAll([row, closed], list, as('scbhq'), 'TY', '同意')).toThrow(
      '已处理1条，1条未处理',
    )
    expect(row.state).toBe('open 3')
  })

  it('hands only the due step to another user', () => {
    const { chain, row } = setUp()
    chain.reassign([row], as('scbhq'), as('zjl').user)
    expect([chain.isDue(row, as('scbhq')), toDos()]).toEqual([false, ['zjl']])
    chain.decide(row, as('zjl'), 'TY', '同意')
    expect(toDos()).toEqual(['yw_gm'])
  })

  it('starts again after a rejection and keeps the history', () => {
    const { chain, row } = setUp()
    expect(() => chain.submit(row, as('scbywy').user)).toThrow('不允许')
    chain.decide(row, as('scbhq'), 'BH', '有误')
    chain.submit(row, as('scbywy').user)
    expect(row.history?.map((entry) => entry.childStatus)).toEqual(['YFQ', 'BH', 'YFQ'])
    expect(row.state).toBe('open 2')
  })
})

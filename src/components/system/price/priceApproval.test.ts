import { describe, expect, it } from 'vitest'
import { mayEditFromList, priceAction, publicationSort, terminalSort } from './priceApproval'

describe('approval', () => {
  it.each([
    ['yw_gm', 'WTS', 'DLDSP', 'decide', false],
    ['yw_gm', 'SPZ', 'DLDSP', undefined, false],
    ['fgld', 'SPZ', 'DLDSP', 'decide', false],
    ['fgld', 'YBH', 'DLDSP', undefined, false],
    ['zjl', 'YBH', 'DZJLSP', 'decide', false],
    ['dsz', 'SPZ', 'DDSZSP', 'decide', false],
    ['dsz', 'SPZ', null, undefined, false],
    ['admin', 'WTS', null, undefined, false],
    ['scbhq', 'WTS', null, 'withdraw', false],
    ['scbhq', 'SPZ', 'DLDSP', undefined, false],
    ['scbhq', 'YCH', null, 'edit', true],
    ['ckgly', 'YBH', null, undefined, true],
    ['ywjl', 'YQR', null, undefined, false],
  ])('%s at %s/%s: %s, edit on the card: %s', (role, status, childStatus, action, mayEdit) => {
    expect(priceAction(role, { status, childStatus })).toBe(action)
    expect(mayEditFromList(role, { status, childStatus })).toBe(mayEdit)
  })

  it('copes with a bundle without lines', () => {
    const bundle = { id: 1, terminalQuotationList: null, todayPriceList: [{ attachment: 'a,b' }] }
    expect(terminalSort.editTarget(bundle)[1]).toMatchObject({ type: 'DC' })
    expect(publicationSort.vouchers(bundle)).toEqual(['a', 'b'])
  })
})

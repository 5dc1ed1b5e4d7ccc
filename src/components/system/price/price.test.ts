import { describe, expect, it } from 'vitest'
import { mayEditFromList, priceAction, publicationSort, terminalSort } from './priceApproval'
import {
  terminalLines,
  unitBlocks,
  validateTerminalPrices,
  validateWarehousingPrices,
} from './priceForms'
import { groupsOf, specificationRows } from './prices'
import { draftOf, markEdited, publicationOf, shortName, validatePublication } from './publication'

describe('price forms', () => {
  const full = { variety: '甲', noTaxPrice: '0', maxPrice: 0, minPrice: '1' }

  it.each([
    [[], [], '请先选择品种！'],
    [[{ variety: '乙' }], [], '请填写【乙】的入库价(不含税)。'],
    [[full, { ...full, maxPrice: null, minPrice: '' }], [], '请填写【甲】的同行报价最高价。'],
    [[{ ...full, minPrice: '' }], [], '请填写【甲】的同行报价最低价。'],
    [[full], [], '请先上传凭证！'],
    [[full], ['a'], ''],
  ])('checks warehousing rows %j with vouchers %j', (rows, vouchers, error) =>
    expect(validateWarehousingPrices(rows, vouchers)).toBe(error),
  )

  it.each([
    ['', [], [], '请先填写【单位名称】！'],
    ['甲', [], [], '请先选择名称规格！'],
    ['甲', [{ specificationName: 'B' }], [], '请先上传凭证！'],
    [
      '甲',
      [{ invoiceThree: 0 }, { specificationName: 'B' }],
      ['a'],
      '请先填写【甲】的【B】【含3%专票】!',
    ],
    ['甲', [{ invoiceThree: '9' }], ['a'], ''],
  ])('checks unit "%s" with rows %j', (companyName, specificationList, vouchers, error) =>
    expect(validateTerminalPrices([{ type: 'DC', companyName, specificationList }], vouchers)).toBe(
      error,
    ),
  )

  it('sends stored lines with the changed unit and the new vouchers', () => {
    const stored = ['甲', '乙', '甲'].map((companyName, id) => ({
      id,
      companyName,
      attachment: 'x',
    }))
    const blocks = unitBlocks(stored, 'FY')
    blocks[0]!.companyName = '丙'
    expect(terminalLines(blocks, 'new')).toEqual([
      { id: 0, type: 'FY', companyName: '丙', attachment: 'new' },
      { id: 2, type: 'FY', companyName: '丙', attachment: 'new' },
      { id: 1, type: 'FY', companyName: '乙', attachment: 'new' },
    ])
  })
})

it('merges specifications A, B, A into A, A, B', () => {
  const lines = ['A', 'B', 'A'].map((specificationName) => ({ specificationName }))
  expect(specificationRows([...groupsOf(lines, (line) => line.specificationName), null])).toEqual([
    { specificationName: 'A', otherName: 'A', merging: [{ colKey: 'otherName', rowSpan: 2 }] },
    { specificationName: 'A' },
    { specificationName: 'B', otherName: 'B' },
  ])
})

describe('publication', () => {
  const start = () =>
    draftOf(
      [
        { attachment: 't1', terminalQuotationList: [{ invoiceThree: 3000, addedTax: 0.97 }] },
        { attachment: 't1,t2', isCalculateTax: 'Y', terminalQuotationList: null },
      ],
      [
        { variety: '油', type: 'FY', noTaxPrice: 1999, attachment: 'w1' },
        { variety: '电池', type: 'DC', noTaxPrice: 1000, attachment: 'w2,w1' },
      ],
    )

  it('carries computed prices, the tax choice and all vouchers', () => {
    const line = { recyclePrice: 2910, noTaxPrice: '2825.24', isCalculateTax: 'N' }
    expect(publicationOf(start())).toMatchObject({
      terminalPriceList: [
        { isCalculateTax: 'N', attachment: 't1,t2', terminalQuotationList: [line] },
        { isCalculateTax: 'Y', terminalQuotationList: [] },
      ],
      todayPriceList: [
        { price: '2009.99', attachment: 'w1,w2' },
        { price: '1016.60', attachment: 'w1,w2' },
      ],
    })
  })

  it('marks a unit for a changed row, not for changed freight', () => {
    const { units } = start()
    units[0]!.terminalQuotationList![0]!.remark = '改'
    units[1]!.shipFee = '5'
    markEdited(units, start().units)
    expect(units.map((unit) => unit.isEdit)).toEqual([true, false])
  })

  it.each(['', null, '面议', 0, '0.00', '0.'])('stops at a planned price of %j', (noTaxPrice) => {
    const draft = start()
    expect(validatePublication(draft)).toBe('')
    draft.rows[1]!.noTaxPrice = noTaxPrice
    expect(validatePublication(draft)).toBe('请填写【电池】的计划回收单价(不含税)。')
  })

  it.each([
    [{ invoiceThree: '' }, '终端报价'],
    [{ invoiceThree: 9000, addedTax: '' }, '税率'],
    [{ invoiceThree: 9000, addedTax: null }, '税率'],
    [{ invoiceThree: 9000, addedTax: '0.' }, '税率'],
  ])('stops at %j in any unit', (line, column) => {
    const draft = start()
    const terminalQuotationList = [{ specificationName: '电池', ...line }]
    Object.assign(draft.units[1]!, { companyName: '环科', terminalQuotationList })
    expect(validatePublication(draft)).toBe(`请填写【环科】的【电池】${column}。`)
  })

  it('cuts a unit name after six characters', () =>
    expect(
      ['一二三四五六', '一二三四五六七'].map((companyName) => shortName({ companyName })),
    ).toEqual(['一二三四五六', '一二三四五六...']))
})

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

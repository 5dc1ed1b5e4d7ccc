import { describe, expect, it } from 'vitest'
import { draftOf, markEdited, publicationOf, shortName, validatePublication } from './publication'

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

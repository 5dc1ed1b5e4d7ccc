import { describe, expect, it } from 'vitest'
import {
  terminalLines,
  unitBlocks,
  validateTerminalPrices,
  validateWarehousingPrices,
} from './priceForms'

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

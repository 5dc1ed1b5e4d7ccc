import { describe, expect, it } from 'vitest'
import {
  addedRow,
  draftOfLine,
  holdsData,
  lineOf,
  openDraft,
  type PricingTab,
  switchTab,
  totalsOf,
  validateVariety,
  type VarietyDraft,
} from './batteryVariety'

const power = { dictLabel: '动力电池', dictValue: 'DLDC' }
const other = { dictLabel: '其他类型', dictValue: 'QTLX' }
const catalogue = [
  { ampereNum: 20, weight: 20 },
  { ampereNum: 60, weight: 30 },
]

function counted(tab: PricingTab, counts: [number: string, price: string][]): VarietyDraft {
  const draft = switchTab(openDraft(power, catalogue), tab, catalogue)
  counts.forEach(([number, price], at) => Object.assign(draft.catalogue[at]!, { number, price }))
  return draft
}

describe('sums of a battery variety', () => {
  it.each([
    ['by count, with half the weight a piece', counted('GS', [['4', '12']]), 48, 0.04],
    [
      'by ampere',
      counted('AS', [
        ['', ''],
        ['3', '0.5'],
      ]),
      90,
      0.045,
    ],
    [
      'decimals stay exact',
      counted('GS', [
        ['3', '0.1'],
        ['1', '0.2'],
      ]),
      0.5,
      0.045,
    ],
  ])('%s', (_name, draft, money, weight) => {
    expect(totalsOf(draft)).toMatchObject({ money, weight })
  })

  it('takes only the rating and weight from a catalogue entry', () => {
    const served = [{ ampereNum: 20, weight: 20, id: 7, type: '2', price: 9 }]
    expect(openDraft(power, served).catalogue).toEqual(
      openDraft(power, catalogue.slice(0, 1)).catalogue,
    )
  })

  it('by kilogram', () => {
    const draft = openDraft(power, catalogue)
    draft.kilo = { name: '', weight: '250', price: '1.2' }
    const line = lineOf(draft)
    expect(line).toMatchObject({ weight: 0.25, totalMoney: 300, wastePrice: 1.2 })
    expect(line).not.toHaveProperty('quantity')
  })

  it('a saved line opened and confirmed unchanged is the same line', () => {
    const line = lineOf(
      counted('AS', [
        ['2', '0.5'],
        ['1', ''],
      ]),
    )
    const again = lineOf(draftOfLine(power, line), line)
    expect(again).toEqual(line)
  })

  it('typing into an opened line leaves the line alone until it is saved', () => {
    const line = lineOf(counted('GS', [['2', '10']]))
    draftOfLine(power, line).catalogue[0]!.number = '9'
    expect(line.varietyList![0]!.number).toBe('2')
  })

  it('typed counts are input worth keeping, even beside an empty added row', () => {
    const draft = counted('GS', [['2', '']])
    draft.others.push(addedRow(draft))
    expect(holdsData(draft)).toBe(true)
    expect(holdsData(counted('GS', []))).toBe(false)
  })

  it.each([
    ['no weight', openDraft(power, catalogue), '重量不能为空！'],
    ['no name', openDraft(other, catalogue), '请填写品种名称！'],
    ['no count', counted('GS', []), '至少要填写一个品类废物数量！'],
    ['counted', counted('GS', [['1', '']]), ''],
  ])('%s', (_name, draft, error) => {
    expect(validateVariety(draft)).toBe(error)
  })
})

import { describe, expect, it } from 'vitest'
import { catalogue } from './sampleCatalogue'
import {
  chooseCategory,
  chooseCode,
  lineBody,
  loadedLine,
  newLine,
  offeredCodes,
  setFollowsMarket,
  setFollowsOutput,
} from './wasteLines'

describe('a waste line', () => {
  it('keeps its code and category together', () => {
    const line = newLine()
    expect(offeredCodes(line, catalogue)).toHaveLength(3)
    chooseCode(line, '900-041-49', catalogue)
    chooseCategory(line, 'HW49', catalogue)
    expect(line).toMatchObject({ wasteItemId: 'b', wasteItemCode: '900-041-49', wasteTypeId: '49' })
    chooseCategory(line, 'HW08', catalogue)
    expect(line).toMatchObject({ wasteItemId: '', wasteItemCode: '', wasteTypeId: '8' })
    expect(offeredCodes(line, catalogue).map((one) => one.id)).toEqual(['a'])
  })

  it('omits the figures that follow actual output or market price', () => {
    const line = loadedLine({
      annualOutput: 3,
      yearYieldUnit: '吨',
      disposalPrice: 9,
      isMarketPrice: true,
    })
    const body = () => lineBody(line, catalogue)
    expect(body()).toMatchObject({ annualOutput: 3, weightIndex: 1, disposalPrice: '' })
    setFollowsOutput(line, true)
    expect(body()).toMatchObject({ annualOutput: '', yearYieldUnit: '' })
    setFollowsOutput(line, false)
    setFollowsMarket(line, false)
    expect(body()).toMatchObject({ annualOutput: 3, yearYieldUnit: '吨', disposalPrice: 9 })
    line.annualOutput = ''
    setFollowsOutput(line, false)
    expect(body()).toMatchObject({ yearYieldUnit: '千克', weightIndex: 0 })
  })
})

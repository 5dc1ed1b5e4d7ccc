import { expect, test } from 'vitest'
import { guideSteps, highlightText } from './collectionGuide'

test("the guide uses the role's menu names", () => {
  expect(guideSteps('fy').join()).not.toContain('门店收货】')
  expect(guideSteps('')[3]).toMatch(/^步骤4：通过【门店收货】提交订单/)
})

test('a step is split at its number and menu names', () => {
  expect(highlightText('步骤5：请通过【我的】-【过磅单列表】/【结算单列表】确认')).toEqual([
    { kind: 'step', text: '步骤5：' },
    { kind: 'plain', text: '请通过' },
    { kind: 'menu', text: '【我的】' },
    { kind: 'plain', text: '-' },
    { kind: 'menu', text: '【过磅单列表】' },
    { kind: 'plain', text: '/' },
    { kind: 'menu', text: '【结算单列表】' },
    { kind: 'plain', text: '确认' },
  ])
})

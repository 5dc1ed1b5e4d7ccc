import { expect, test } from 'vitest'
import { guideSteps, highlightText } from './collectionGuide'

test('an oil collector is led through his own menus', () => {
  expect(guideSteps('fy').join()).not.toContain('门店收货】')
  expect(guideSteps('')[3]).toMatch(/^步骤4：通过【门店收货】提交订单/)
})

test('a step is cut at its number and at the menus that it names', () => {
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

/*
 * Runs the format rules over one table of accepted and one of refused values, then checks
 * dictionary lookups and date formatting. `formatCheck` reports in two ways, by its result and by
 * a message in the shared `toast`, so both are checked after a call.
 */
import { afterEach, expect, test } from 'vitest'
import { toast } from '@/runtime/notices'
import { type RuleKind } from './formatRules'
import {
  dealKeyDict,
  filderVal,
  findApprovalClass,
  formatCheck,
  formatDate,
  parseTime,
} from './ranvo'

// `toast` outlives a test, so a message left by one would fail the next check for undefined.
afterEach(() => (toast.value = undefined))

/**
 * The optional number is the count of decimals. Where it is left out, `formatCheck` falls back to
 * 2.
 */
const good: [RuleKind, unknown[], number?][] = [
  ['phone', ['13800000001', '19900000000']],
  ['email', ['a.b+c@example-1.com.cn']],
  ['weight', ['0.5', 12, '10.05']],
  ['weight', ['0.000001'], 6],
  ['price', ['1.20']],
  ['quantity', ['1', 20]],
  ['identity', ['11010519491231002x', '110105200002290021']],
  ['bankCard', ['6222021001234567890', '123456789012345']],
  ['phoneCode', ['000123']],
  ['carNum', ['京A5D821']],
]

test.each(good)('%s takes %s', (kind, values, decimals) => {
  for (const value of values) expect(formatCheck(value, kind, decimals), String(value)).toBe(true)
  expect(toast.value).toBeUndefined()
})

const bad: [RuleKind, unknown[], string][] = [
  ['phone', ['12800000001', '1380000000', ' 13800000001', ''], '手机号格式错误！'],
  ['email', ['a@b', '@b.cn', 'a b@c.cn'], '邮箱格式错误！'],
  [
    'weight',
    [0, '0.00', '012', '1.', '1.234', -1, '1e2', null],
    '重量必须大于0，最大保留2位小数！',
  ],
  ['price', ['.5', '1,000'], '价格必须大于0，最大保留2位小数！'],
  ['quantity', ['0', '01', '1.5'], '数量必须大于0且为整数！'],
  ['identity', ['110105194913310021', '110105194912320021', '1101051949'], '身份证号码格式错误！'],
  ['bankCard', ['12345678901234', '6222 0210 0123 4567'], '银行卡号格式错误！'],
  ['phoneCode', ['12345', '12345a'], '验证码为六位数！'],
  ['carNum', ['京AD12345', '京a5D821', 'AA5D821'], '车牌号格式错误！'],
]

test.each(bad)('%s refuses %s', (kind, values, message) => {
  for (const value of values) {
    // Cleared for each value, or the message of the value before would pass for this one's.
    toast.value = undefined
    expect(formatCheck(value, kind), String(value)).toBe(false)
    expect(toast.value).toMatchObject({ text: message })
  }
})

test('an unknown rule fails silently', () => {
  // The cast gets a kind past the compiler that `isRuleKind` then turns down.
  expect(formatCheck('1', 'colour' as RuleKind)).toBe(false)
  expect(toast.value).toBeUndefined()
})

test('codes are found whether they come as number or text', () => {
  const options = [
    { text: '待审批', value: '1', remark: 'SPZ' },
    { text: '已通过', value: '2', remark: 'YWC' },
  ]
  expect(filderVal(options, 1)).toBe('待审批')
  expect(filderVal(options, 3)).toBe('')
  expect(findApprovalClass(2, options)).toBe('text-green')
  // Without options nothing is found, and the state falls back to the one in review.
  expect(findApprovalClass(2)).toBe('text-gray')
  const twice = [
    { name: 'old', code: 'a' },
    { name: 'new', code: 'a' },
  ]
  expect(dealKeyDict(twice, 'name', 'code')).toEqual({ a: 'new' })
})

test('dates', () => {
  expect(formatDate('2026-01-05 08:30:09', 'yyyy-MM-dd HH:mm:ss')).toBe('2026-01-05 08:30:09')
  // Date counts months from 0, so 11 is December.
  expect(formatDate(new Date(2026, 11, 6))).toBe('2026-12-06')
  expect(parseTime('2026-01-05', '{y}年{m}月{d}日')).toBe('2026年01月05日')
  // 16:00 in UTC is midnight of the next day at UTC+8. The last text has no zone and stands as
  // written.
  for (const text of [
    '2026-10-31T16:00:00.000+0000',
    '2026-10-31T16:00:00Z',
    '2026-11-01T00:00:00',
  ])
    expect(formatDate(text, 'yyyy-MM-dd HH:mm')).toBe('2026-11-01 00:00')
  expect([formatDate(''), formatDate(undefined), formatDate('no date')]).toEqual(['', '', ''])
})

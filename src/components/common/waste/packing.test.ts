import { expect, test } from 'vitest'
import { validatePackQuantity } from './packing'

test.each([
  ['', '包装数量必须大于零！'],
  ['0', '包装数量必须大于零！'],
  ['1.5', '包装数量为整数！'],
  ['07', '包装数量为整数！'],
  ['12', ''],
])('%j containers: %s', (typed, error) => expect(validatePackQuantity(typed)).toBe(error))

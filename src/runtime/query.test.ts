import { expect, test } from 'vitest'
import { encodeQuery, parseAddress, readRecord } from './query'

test('a query survives encoding and decoding', () => {
  const record = { name: '汽修"A&B" 5#+50%=?', rows: Array(300).fill('一行很长的内容 & more') }
  const address = `/pages/list?${encodeQuery({ id: 'A&B #5%+ 1', none: undefined, zero: 0, record })}`
  const { path, query } = parseAddress(address)
  expect(path).toBe('/pages/list')
  expect(query).toMatchObject({ id: 'A&B #5%+ 1', zero: '0' })
  expect(readRecord(query, 'record')).toEqual(record)
  expect(query).not.toHaveProperty('none')
})

test('a malformed address is parsed as far as possible', () => {
  expect(parseAddress('pages/a?id=100%&b&c=1=2', { id: 7 })).toEqual({
    path: '/pages/a',
    query: { id: '7', b: '', c: '1=2' },
  })
  expect(readRecord({ params: 'undefined' })).toBeUndefined()
})

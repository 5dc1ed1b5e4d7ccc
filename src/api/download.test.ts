import { expect, test, vi } from 'vitest'
import { fetchServerFile } from './download'

test.each([
  ['a workbook', 'PK…', 'application/vnd.ms-excel', 'saved'],
  ['an empty body', '', 'application/vnd.ms-excel', 'failed'],
  ['a successful JSON reply', '{"code":200,"msg":"ok"}', 'application/octet-stream', 'failed'],
  ['an error under status 200', '{"code":500,"msg":"没有数据"}', 'text/plain', 'refused'],
])('%s is a file only if it holds one', async (_, body, type, expected) => {
  const response = () => new Response(body, { headers: { 'content-type': type } })
  vi.stubGlobal('fetch', () => Promise.resolve(response()))
  const result = await fetchServerFile('/export')
  expect(typeof result === 'string' ? result : 'saved').toBe(expected)
})

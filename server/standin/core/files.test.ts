import { expect, test } from 'vitest'
import { findFile, readFile, storeFile } from './files'

test('uploads of one name stay apart, and only stored keys are found', () => {
  const store = (text: string) =>
    storeFile({ name: '合同.pdf', type: 'application/pdf', data: Buffer.from(text) })
  const [first, second] = [store('first'), store('second')]
  expect([first.fileName, second.fileName]).toEqual(['合同.pdf', '合同(2).pdf'])
  expect(String(readFile(findFile(second.fileName)!)?.data)).toBe('second')
  expect(findFile(`http://files.example${first.url}`)).toBe(first.url)
  for (const key of ['/etc/passwd', '../package.json', 'http://127.0.0.1/', undefined]) {
    expect(findFile(key)).toBeUndefined()
  }
})

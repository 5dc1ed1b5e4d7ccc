import { expect, test } from 'vitest'
import { fileKind, reportFiles, validateWeight } from './inspectReport'

test.each([
  ['', '', []],
  ['a.jpg,b.jpg', '/1.jpg,/2.jpg', ['a.jpg', 'b.jpg']],
  ['铅,镉.pdf', '/1.pdf', ['铅,镉.pdf']],
  ['铅,镉.jpg,b.jpg', '/1.jpg,/2.jpg', ['附件1', '附件2']],
])('the files "%s" at "%s"', (fileName, fileUrl, names) => {
  expect(reportFiles({ fileName, fileUrl }).map(({ name }) => name)).toEqual(names)
})

test.each([
  ['https://oss.example/a.JPG', 'picture'],
  ['https://oss.example/a.pdf?sign=1', 'document'],
  ['https://oss.example/a.png.docx', 'picture'],
  ['https://www.docs.example/a.txt', undefined],
  ['https://x.doc/a.txt', undefined],
])('%s opens as a %s', (url, kind) => expect(fileKind(url)).toBe(kind))

test.each([
  ['', '废物重量必须大于零！'],
  ['0.000', '废物重量必须大于零！'],
  ['1.2345', '废物重量最长三位小数！'],
  ['1.', '废物重量最长三位小数！'],
  ['1.234', ''],
])('a weight of "%s"', (weight, error) => expect(validateWeight(weight)).toBe(error))

/*
 * Checks that attachment text is read both as a JSON list and as comma-joined URLs, and which
 * files can be previewed.
 */
import { expect, it } from 'vitest'
import { attachmentsOf, canPreview } from './invoices'

// `12` is valid JSON but no list, so it gives no attachments.
it.each([
  ['http://x/a/report.PDF,http://x/photo.jpg,', ['report.PDF no', 'photo.jpg yes']],
  ['invoice,a.JPG', ['invoice no', 'a.JPG no']],
  ['[{"name":"合同.png","url":"/f/1"},{"url":"/f/2"},null,3]', ['合同.png yes']],
  ['{"name":"a.png","url":"/f/1"}', []],
  ['12', []],
  ['  ', []],
  [null, []],
])('reads the attachments %j and whether each can be previewed', (text, expected) => {
  const read = attachmentsOf(text).map((file) => `${file.name} ${canPreview(file) ? 'yes' : 'no'}`)
  expect(read).toEqual(expected)
})

/*
 * A signature is drawn, checked in a second dialog and submitted, with one upload made to fail on
 * the way. The dialog must stay usable after the failure, so that the same signature can be sent
 * again without drawing it anew.
 */
import { expect, expectNotice, signByHand, test } from './fixtures'

test('a decision is signed by hand, confirmed once more, and survives a failed upload', async ({
  page,
  desk,
}) => {
  await page.goto('/desk/gallery#/SignedDecision')
  await page.getByRole('button', { name: '签名确认' }).click()
  const dialog = page.getByRole('dialog')
  const save = dialog.getByRole('button', { name: '保存' })
  await expectNotice(page, '请完成签名！', () => save.click())

  await signByHand(page)
  await save.click()
  await expect(page.getByRole('dialog', { name: '再次确认签名' }).getByRole('img')).toBeVisible()

  // The fault applies to one upload, so the first confirmation fails with this message and the
  // second succeeds.
  await desk.post('faults', { path: '/system/oss/upload', kind: '500', times: 1, msg: '存储已满' })
  const confirm = dialog.getByRole('button', { name: '确认' })
  await expectNotice(page, '存储已满', () => confirm.click())
  await expectNotice(page, '提交成功', () => confirm.click())
  await expect(dialog).toBeHidden()

  // The signature is cropped to its strokes and rendered at 3x.
  const signature = page.getByRole('img', { name: '确认签名' })
  // The width is polled because it is 0 until the image has loaded. The target is (120 + 16) * 3 =
  // 408, and a precision of -1 accepts a difference of less than 5.
  await expect
    .poll(() => signature.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBeCloseTo((120 + 16) * 3, -1)
})

import type { Page } from '@playwright/test'
import { expect, expectNotice, test } from './fixtures'

/** Creates a camera-like photo: landscape with a rotation tag, several megabytes in size. */
async function takePhoto(page: Page): Promise<Buffer> {
  const data = await page.evaluate(async () => {
    const canvas = document.createElement('canvas')
    canvas.width = 2400
    canvas.height = 1200
    const context = canvas.getContext('2d')!
    const pixels = context.createImageData(2400, 1200)
    crypto.getRandomValues(new Uint8Array(pixels.data.buffer, 0, 65536))
    for (let at = 65536; at < pixels.data.length; at *= 2) pixels.data.copyWithin(at, 0, at)
    for (let at = 3; at < pixels.data.length; at += 4) pixels.data[at] = 255
    context.putImageData(pixels, 0, 0)
    return canvas.toDataURL('image/jpeg', 0.9).split(',')[1]!
  })
  const jpeg = Buffer.from(data, 'base64')
  const turned = Buffer.from(
    'ffe1002245786966000049492a00080000000100120103000100000006000000' + '00000000',
    'hex',
  )
  return Buffer.concat([jpeg.subarray(0, 2), turned, jpeg.subarray(2)])
}

test('a failed photo upload is kept and retried, and arrives downscaled and upright', async ({
  page,
  desk,
}) => {
  await page.goto('/desk/gallery#/PhotoTile')
  const photo = await takePhoto(page)
  await desk.post('faults', { path: '/system/oss/upload', kind: 'http500', times: 1 })

  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '门头照片' }).click()
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (await chooser).setFiles({ name: 'IMG_1.jpg', mimeType: 'image/jpeg', buffer: photo })

  const retry = page.getByRole('button', { name: '重新上传门头照片' })
  await expect(retry).toBeVisible()
  const submit = () => page.getByRole('button', { name: '提交' }).click()
  await expectNotice(page, '有文件未上传成功，请重试或删除', submit)

  const answer = page.waitForResponse(/oss\/upload/)
  await retry.click()
  const { data } = (await (await answer).json()) as { data: { url: string } }
  await expectNotice(page, '提交成功', submit)

  const stored = await page.evaluate(async (url) => {
    const blob = await (await fetch(`/file-server?url=${encodeURIComponent(url)}`)).blob()
    const { width, height } = await createImageBitmap(blob)
    return { width, height, size: blob.size }
  }, data.url)
  expect(stored).toMatchObject({ width: 800, height: 1600 })
  expect(stored.size).toBeLessThan(photo.length / 2)
})

test('the viewer opens on the tapped picture and closes again', async ({ page }) => {
  await page.goto('/desk/gallery#/ImageGrid')
  await page.getByRole('button', { name: '查看凭证2' }).first().click()
  await expect(page.getByText('2 / 2')).toBeVisible()
  await page.locator('.viewer').getByRole('button', { name: '关闭' }).click()
  await expect(page.locator('.viewer')).toHaveCount(0)
})

test.use({ expectedErrors: ['500 (Internal Server Error)'] })

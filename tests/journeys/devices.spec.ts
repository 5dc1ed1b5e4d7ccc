/*
 * Label printer, scale and camera are exercised through gallery pages, with the desk setting
 * permissions, weights, faults and scanned codes. Each test sets the device state, acts in the
 * page, and then checks the text shown or the labels the desk has recorded. The last test uses no
 * fed codes: it writes a video file and starts a browser that takes it for the camera.
 */
import { writeFileSync } from 'node:fs'
import type { PrintedLabel } from '@server/standin/areas/devices'
import QRCode from 'qrcode'
import { expect, expectNotice, test } from './fixtures'

test('a label is previewed, printed and counted', async ({ page, desk }) => {
  await page.goto('/desk/gallery#/ble')
  await desk.post('phone', { permissions: { location: 'ask' } })
  await page.getByRole('button', { name: '打印预览' }).click()
  const preview = page.getByRole('region', { name: '标签预览' })
  await expect(preview).toContainText('废物重量：1250.5KG')

  // The system prompt is held back until the explanation has been checked.
  await page.route('**/desk/phone/permission', async (route) => {
    await expect(page.getByText('对地理位置权限申请说明')).toBeVisible()
    await route.continue()
  })
  await page.getByRole('button', { name: '连接' }).click()
  await page.getByRole('button', { name: '标签打印机-01' }).click()
  await expect(page.getByRole('button', { name: '重新连接' })).toBeVisible()

  const copies = page.getByLabel('打印张数')
  const print = page.getByRole('button', { name: '确认打印' })
  // A fraction of a copy must be refused before anything reaches the printer.
  await copies.fill('2.5')
  await print.click()
  await expect(page.getByText('请填写正确的打印张数和次数。')).toBeVisible()

  await copies.fill('3')
  await page.getByRole('radio', { name: '15cm标签' }).click()
  // One reply is replaced by a body that is not an image. Later attempts get the real picture,
  // because the route expires after one use.
  await page.route(/file-server/, (route) => route.fulfill({ body: 'no picture' }), { times: 1 })
  await expectNotice(page, '二维码图片加载失败', () => print.click())

  await desk.post('devices', { printer: { fault: 'paper' } })
  await print.click()
  const failure = page.getByRole('alertdialog')
  await expect(failure).toContainText('打印失败，err=2')
  await failure.getByRole('button').click()

  // The fault stays set until it is cleared here, and only then can the next attempt print.
  await desk.post('devices', { printer: { fault: '' } })
  await print.click()
  const done = page.getByRole('dialog', { name: '提示' })
  await expect(done).toContainText('打印成功')
  await done.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('打印记录：15cm，3张')).toBeVisible()

  const { labels } = await desk.get<{ labels: PrintedLabel[] }>('devices')
  // An array in `toMatchObject` must match in length too, so exactly one label may exist. The
  // attempts with the broken picture and without paper must have left none.
  expect(labels).toMatchObject([{ copies: 3, width: 1200, height: 1200 }])
  expect(labels[0]!.texts).toEqual(
    expect.arrayContaining(['废铅蓄电池', '9111010512345678X90005231202612260001', '1250.5KG']),
  )
})

test('gross and tare are read from the scale, but not after it disconnects', async ({
  page,
  desk,
}) => {
  await page.goto('/desk/gallery#/bluetoothWeight')
  const weigh = page.getByRole('button', { name: '自动称重' })
  const dialog = page.getByRole('alertdialog')
  await weigh.first().click()
  await page.getByRole('button', { name: '电子秤-01' }).click()
  await expect(page.getByText('电子秤-01连接成功')).toBeVisible()
  await expect(page.getByText('正在连接中...')).toBeHidden()

  // Sets the weight on the scale, then weighs with the button at index `at` until the dialog
  // reports that weight, since a new reading may take a moment to reach the page.
  const put = async (weight: number, at: number) => {
    await desk.post('devices', { scale: { weight } })
    await expect(async () => {
      await weigh.nth(at).click()
      const text = await dialog.innerText()
      // The dialog is closed before the text is compared. A failed comparison would otherwise
      // leave it open and in the way of the next attempt.
      await dialog.getByRole('button', { name: '确定' }).click()
      expect(text).toContain(`称重重量为:${weight}KG`)
    }).toPass()
  }
  await put(1860.5, 0)
  await put(610.25, 1)
  // The net weight is gross minus tare: 1860.5 - 610.25 = 1250.25.
  await expect(page.getByText('1250.25KG')).toBeVisible()

  // The scale is switched off and given a new weight in one step. Weighing again must offer a
  // connection, and the tare must stay at 610.25 instead of becoming 99.
  await desk.post('devices', { scale: { isOn: false, weight: 99 } })
  await expect(page.getByText('（已断开）')).toBeVisible()
  await weigh.last().click()
  await expect(page.getByRole('dialog', { name: '蓝牙连接' })).toBeVisible()
  await expect(page.getByLabel('皮重')).toHaveValue('610.25')
})

test('a refused camera leads to the settings; then labels are scanned in a row', async ({
  page,
  desk,
}) => {
  await page.goto('/desk/gallery#/AppScan')
  await desk.post('phone', { permissions: { camera: 'forever' } })
  const scan = page.getByRole('button', { name: '扫码', exact: true })
  await scan.click()
  await page.getByRole('button', { name: '去设置' }).click()
  // Leaving for the settings closes the scanner, which counts as the first closing. The button at
  // the end adds the second.
  await expect(page.getByText('关闭次数：1')).toBeVisible()

  await scan.click()
  const failure = page.getByText('二维码识别失败，请重新扫码！')
  await desk.post('phone', { codes: [''] })
  await expect(failure).toBeVisible()
  await desk.post('phone', { codes: ['L001', 'L002', 'L003'] })
  await expect(page.getByText('L003')).toBeVisible()
  // A successful scan has to clear the earlier failure message.
  await expect(failure).toBeHidden()
  await page.getByRole('button', { name: '关闭扫码' }).click()
  await expect(page.getByText('已扫标签：3，关闭次数：2')).toBeVisible()
  // The newest label comes first, so the list is the reverse of the order in which the codes were
  // fed.
  await expect(page.getByRole('listitem')).toHaveText(['L003', 'L002', 'L001'])
})

test('the scanner takes a fed or a typed code, and back closes it', async ({ page, desk }) => {
  await page.goto('/desk/gallery')
  await page.getByRole('link', { name: 'scanCode' }).click()
  const scan = page.getByRole('button', { name: '扫一扫' })
  const scanner = page.getByRole('dialog', { name: '扫一扫' })
  await scan.click()
  await expect(scanner).toBeVisible()
  // Going back while the scanner is open must close only the scanner and report a cancellation on
  // the page beneath.
  await page.goBack()
  await expect(page.getByText('已取消')).toBeVisible()

  await scan.click()
  await scanner.getByLabel('编码内容').fill('A&B #5%')
  await scanner.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('A&B #5%')).toBeVisible()

  // The code is fed before the scanner opens, so it has to be kept until a scan asks for it.
  await desk.post('phone', { codes: ['S0001'] })
  await scan.click()
  await expect(page.getByText('S0001')).toBeVisible()
  await expect(scanner).toBeHidden()
})

/** Writes a video of one still frame: the code centred on a white background. */
function filmOf(text: string, file: string): void {
  const { modules } = QRCode.create(text, {})
  // Each module becomes a square of 8 pixels. With a height of 480 the code may have at most 60
  // modules a side; beyond that `top` turns negative.
  const [width, height, dot] = [640, 480, 8]
  // Half the free space on each axis, as whole pixels. A code of 25 modules is 200 pixels wide,
  // which gives left = 220 and top = 140.
  const [left, top] = [width, height].map((side) => (side - modules.size * dot) >> 1) as [
    number,
    number,
  ]
  // One brightness byte per pixel, in video range: 235 is white and 16, used below, is black.
  const light = Buffer.alloc(width * height, 235)
  for (let y = 0; y < modules.size * dot; y++) {
    for (let x = 0; x < modules.size * dot; x++) {
      // `get` takes the row first and the column second. Dividing by `dot` maps 8 neighbouring
      // pixels to one module.
      const isDark = modules.get(Math.floor(y / dot), Math.floor(x / dot))
      if (isDark) light[(top + y) * width + left + x] = 16
    }
  }
  // In 4:2:0 each of the two colour planes has a quarter of the pixels, so together they take
  // half: 153600 bytes here. The value 128 means no colour.
  const colour = Buffer.alloc((width * height) / 2, 128)
  const head = `YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\nFRAME\n`
  // The order is fixed by the format: header, frame marker, brightness, then colour.
  writeFileSync(file, Buffer.concat([Buffer.from(head), light, colour]))
}

test('the camera reads the code of a label', async ({ playwright, baseURL }, info) => {
  const code = '9111010512345678X90005231202612260001'
  const film = info.outputPath('label.y4m')
  filmOf(code, film)
  // The film's path is known only inside the test, and the camera is chosen by launch arguments,
  // so a separate browser is needed. `args` follows the spread and therefore replaces any
  // arguments from the project's options.
  const browser = await playwright.chromium.launch({
    ...info.project.use.launchOptions,
    args: [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-video-capture=${film}`,
    ],
  })
  // This page does not come from the fixture, so the base address has to be handed over for
  // relative addresses to work.
  const page = await browser.newPage({ ...(baseURL && { baseURL }) })
  await page.goto('/desk/gallery#/scanCode')
  await page.getByRole('button', { name: '扫一扫' }).click()
  await expect(page.getByText(code)).toBeVisible()
  await browser.close()
})

import type { Locator, Page } from '@playwright/test'
import { type Desk, expect, openAddress, test } from './fixtures'
import { button, top } from './steps'

const sources = '/pages/system/socialSources'

/**
 * Returns a function that touches a point, or moves there, `ms` after the last event. Without a
 * point it lifts the finger. The stamps make touches fast however slow the machine is; those of a
 * finger that `waits` are never in the past.
 */
async function fingerOf(page: Page, waits = false) {
  const screen = await page.context().newCDPSession(page)
  let time = Date.now()
  let isDown = false
  return (ms: number, at?: { x: number; y: number }) => {
    time = Math.max(time + ms, waits ? Date.now() : 0)
    const type = !at ? 'touchEnd' : isDown ? 'touchMove' : 'touchStart'
    isDown = !!at
    const touchPoints = at ? [at] : []
    return screen.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: time / 1000 })
  }
}

/**
 * Runs in the page, and resolves once the screen shows what the page holds. The browser's clock may
 * be a little ahead of ours, hence the 20 ms.
 */
const nextFrame = () =>
  new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve, 20)))

async function middleOf(target: Locator) {
  await target.click({ trial: true })
  let box = await target.boundingBox()
  // A page that has just loaded replaces its header.
  while (!box) box = await target.boundingBox()
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
}

/**
 * Returns a function that taps at an offset from the middle of `target`, `pause` ms apart. A finger
 * that `waits` taps only what the screen has shown.
 */
async function fingerOn(target: Locator, pause = 200, waits = false) {
  const { x, y } = await middleOf(target)
  const touch = await fingerOf(target.page(), waits)
  return async (dx = 0, dy = 0) => {
    if (waits) await target.page().evaluate(nextFrame)
    return Promise.all([touch(pause, { x: x + dx, y: y + dy }), touch(40)])
  }
}

/**
 * Taps as a busy iPhone does: the touches come first, `above` the controls, and then the clicks on
 * the controls, with the time at which they come.
 */
async function tapLate(controls: Locator[], above = 0) {
  const elements = await Promise.all(controls.map((control) => control.elementHandle()))
  await controls[0]!.page().evaluate(
    async ({ elements, above }) => {
      const clicks = elements.map((control) => {
        const { x, y } = control!.getBoundingClientRect()
        const at = { clientX: x + 20, clientY: above ? y - above : y + 20, bubbles: true }
        const touched = document.elementFromPoint(at.clientX, at.clientY)!
        for (const type of ['pointerdown', 'pointerup'])
          touched.dispatchEvent(new PointerEvent(type, at))
        return { control, at: { ...at, clientY: y + 1, detail: 1, cancelable: true } }
      })
      await new Promise(requestAnimationFrame)
      for (const { control, at } of clicks) control!.dispatchEvent(new MouseEvent('click', at))
    },
    { elements, above },
  )
}

async function chooseFile(page: Page, open: () => Promise<unknown>) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), open()])
  await chooser.setFiles('public/static/images/common/nodata.png')
}

interface Case {
  phone: string
  /** Prepares the page. Returns the control to tap, and a check of what one tap leads to. */
  open: (page: Page, desk: Desk) => Promise<[Locator, () => Promise<unknown>]>
}

async function addTodos(page: Page, desk: Desk, address: string): ReturnType<Case['open']> {
  for (const title of ['待办甲', '待办乙'])
    await desk.post('message', { userName: '13800000001', bigType: 'DB', type: 'WZ', title })
  await openAddress(page, address)
  await page.reload()
  const todos = button(top(page), /待办[甲乙]/)
  await expect(todos).toHaveCount(2)
  return [todos.first(), () => expect(todos).toHaveCount(1)]
}

const cases: Record<string, Case> = {
  'the attachments below a confirmed deletion': {
    phone: '13800000008',
    async open(page) {
      await openAddress(page, `${sources}/adminRole/driverManageAdd?id=6001&viewType=view`)
      await chooseFile(page, () => button(page, '上传附件').tap())
      const remove = button(page, '删除')
      await expect(remove).toHaveCount(2)
      await remove.first().tap()
      const confirm = button(page.getByRole('alertdialog'), '确定')
      return [confirm, () => expect(remove).toHaveCount(1)]
    },
  },
  'the next message': {
    phone: '13800000001',
    open: (page, desk) => addTodos(page, desk, `${sources}/common/messageReminder`),
  },
  'the next to-do on the home': {
    phone: '13800000001',
    open: (page, desk) => addTodos(page, desk, '/pages/index'),
  },
  'a form that was emptied': {
    phone: '13800000004',
    async open(page) {
      await openAddress(page, `${sources}/warehouseManagement/inventoryCorrection`)
      const weight = page.getByLabel('动力电池修改重量')
      await weight.fill('1.5')
      const submit = button(page, '确认修改')
      return [
        submit,
        () =>
          expect(weight)
            .toHaveValue('')
            .then(() => expect(submit).toBeEnabled()),
      ]
    },
  },
  'a button that replaces the tapped one': {
    phone: '13800000008',
    async open(page) {
      await openAddress(page, `${sources}/adminRole/driverAccountManage`)
      await top(page).getByRole('heading', { name: '王志强' }).click()
      return [button(page, '修改银行卡信息'), () => expect(button(page, '提交')).toBeEnabled()]
    },
  },
  'the way home from a saved store': {
    phone: '13800000001',
    async open(page) {
      await openAddress(page, `${sources}/driver/storeRegise`)
      await button(page, '选择定位').click()
      await button(page.getByRole('dialog'), '确定').click()
      await button(page, /识别营业执照/).click()
      await chooseFile(page, () => button(page, '从相册选择').click())
      await expect(page.getByLabel('单位名称')).not.toHaveValue('')
      await button(page, /添加图片/).click()
      await chooseFile(page, () => button(page, '从相册选择').click())
      return [button(page, '点击提交'), () => expect(page.getByText('保存成功！')).toBeVisible()]
    },
  },
}

for (const [name, { phone, open }] of Object.entries(cases)) {
  test(`further taps do not reach ${name}`, async ({ page, desk, logIn }) => {
    await logIn(phone)
    const [control, expectOneTap] = await open(page, desk)
    const tap = await fingerOn(control, 100)
    await tap(12)
    await expectOneTap()
    await expect(page.locator('.notice-mask')).toBeHidden()

    const writes: string[] = []
    page.on('request', (request) => {
      if (request.method() !== 'GET' || /\/(read$|delete)/.test(request.url()))
        writes.push(request.url())
    })
    // The browser's own count of taps starts again at a wide drift.
    for (const drift of [15, 14, -10]) await tap(drift, 2)
    await page.waitForTimeout(500)
    expect(writes).toEqual([])
    await expectOneTap()
  })
}

test('a busy phone takes no further tap for an answer', async ({ page, logIn }) => {
  await logIn('13800000004')
  await openAddress(page, `${sources}/warehouseManagement/selfReceiptOrderList`)
  const remove = button(top(page), '删除').first()
  const question = page.getByRole('alertdialog')
  await remove.click()
  const { x, y } = await middleOf(button(question, '确定'))
  await button(question, '取消').click()
  // Where "confirm" will be.
  const place = `position: fixed; z-index: 9; left: ${x - 20}px; top: ${y - 20}px`
  await remove.evaluate((control, style) => control.setAttribute('style', style), place)

  // While the page is blocked, touches queue up with the times at which they were made.
  const block = `(() => { for (const end = performance.now() + 800; performance.now() < end;); })()`
  const blockOnceOpen = `new MutationObserver((_, observer) => {
    if (!document.querySelector('[role=alertdialog]')) return
    observer.disconnect();
    ${block}
  }).observe(document.body, { childList: true, subtree: true })`
  for (const script of [block, blockOnceOpen]) {
    for (const { pause, drift } of [
      { pause: 120, drift: 0 },
      { pause: 600, drift: 0 },
      { pause: 120, drift: 40 },
    ]) {
      await page.waitForTimeout(500)
      const touch = await fingerOf(page)
      const begun = page.waitForEvent('console')
      const blocked = page.evaluate(`console.log('begun'); ${script}`)
      await begun
      const first = [touch(0, { x, y }), touch(0)]
      await page.waitForTimeout(pause)
      await Promise.all([blocked, ...first, touch(pause, { x: x + drift, y }), touch(0)])
      await page.waitForTimeout(300)
      await button(question, '取消').click()
    }
  }
})

test('a busy iPhone ticks two rows, and acts once on a double tap beside a control', async ({
  page,
  desk,
  logIn,
}) => {
  await page.goto('/desk/gallery#/useSelection')
  const ticks = [page.getByLabel('选择第1行'), page.getByLabel('选择第2行')]
  await tapLate(ticks)
  for (const tick of ticks) await expect(tick).toBeChecked()

  await logIn('13800000001')
  const [todo, expectOneTap] = await addTodos(page, desk, `${sources}/common/messageReminder`)
  const reads: string[] = []
  page.on('request', (request) => request.url().endsWith('/read') && reads.push(request.url()))
  await tapLate([todo, todo], 5)
  await expectOneTap()
  expect(reads).toHaveLength(1)
})

test('on an iPhone, a scroll does not let a later double tap through', async ({ page }) => {
  await page.goto('/desk/gallery#/useSelection')
  await page.getByLabel('选择第1行').waitFor()
  const acted = await page.evaluate(async () => {
    const acted: string[] = []
    const at = { clientX: 170, clientY: 325, bubbles: true, cancelable: true, detail: 1 }
    const touched = () => document.elementFromPoint(at.clientX, at.clientY)!
    const pause = () => new Promise((resolve) => setTimeout(resolve, 20))
    async function touch(movedBy = 0, meanwhile = () => {}) {
      touched().dispatchEvent(new PointerEvent('pointerdown', at))
      await pause()
      meanwhile()
      const end = { ...at, clientY: at.clientY - movedBy }
      touched().dispatchEvent(new PointerEvent('pointerup', end))
      await pause()
      if (!movedBy) touched().dispatchEvent(new MouseEvent('click', at))
    }
    function show(text: string) {
      const button = document.body.appendChild(document.createElement('button'))
      button.style.cssText = 'position: fixed; inset: 300px 100px auto; height: 50px; z-index: 999'
      button.onclick = () => acted.push(text)
      return button
    }
    show('beneath')
    await touch(100)
    const confirm = show('confirm')
    await touch()
    // The second touch begins on the button and ends when that has gone.
    await touch(0, () => confirm.remove())
    return acted
  })
  expect(acted).toEqual(['confirm'])
})

test('controls that are meant for it take fast taps', async ({ page }) => {
  const show = (name: string) => page.goto(`/desk/gallery?${name}#/${name}`)
  const toggles = [
    ['useSelection', page.getByRole('checkbox'), 'aria-checked'],
    ['SwitchRow', page.getByRole('switch'), 'aria-checked'],
    ['PasswordInput', button(page, /密码/), 'aria-pressed'],
    ['FoldCard', button(page, /门店信息/), 'aria-expanded'],
  ] as const
  for (const [name, control, state] of toggles) {
    await show(name)
    const tap = await fingerOn(control.first())
    let isOn = (await control.first().getAttribute(state)) === 'true'
    for (const drift of [0, 3, -2, 1]) {
      await tap(drift)
      await expect(control.first(), name).toHaveAttribute(state, String((isOn = !isOn)))
    }
  }

  await show('DateField')
  await button(page, /^年度/).click()
  const turn = await fingerOn(button(page, /^2027/))
  for (const year of ['2027', '2028']) {
    await turn()
    await expect(page.locator('.van-picker-column__item--selected')).toContainText(year)
    await page.waitForFunction(() => !document.getAnimations().length)
  }
})

test('a map counts every tap, and a wrong option is corrected at once', async ({ page }) => {
  await page.goto('/desk/gallery#/MapView')
  const map = page.locator('.leaflet-proxy').first()
  const scale = async () => Number(/scale\((\d+)/.exec((await map.getAttribute('style'))!)?.[1])
  const zoomIn = await fingerOn(page.locator('.leaflet-control-zoom-in').first())
  const before = await scale()
  for (const times of [2, 4, 8]) {
    await zoomIn()
    await expect.poll(scale).toBe(before * times)
    // The map takes no tap while it zooms.
    await expect(page.locator('.leaflet-zoom-anim')).toHaveCount(0)
  }

  await page.goto('/desk/gallery#/PickManyField')
  await button(page, /其他废物/).click()
  const option = page.getByRole('option').first()
  const pick = await fingerOn(option)
  for (const isChosen of ['true', 'false']) {
    await pick()
    await expect(option).toHaveAttribute('aria-selected', isChosen)
  }
})

test('a list that was flicked and stopped takes a tap at once', async ({ page }) => {
  await page.goto('/desk/gallery#/RegionField')
  await button(page, /^收货地区/).click()
  const levels = page.getByRole('dialog').getByRole('tab')
  const { x, y } = await middleOf(page.getByRole('option').nth(4))
  const touch = await fingerOf(page)
  const flick = [0, 20, 40, 60, 80, 100].map((by) => touch(10, { x, y: y - by }))
  await Promise.all([...flick, touch(10), touch(100, { x, y }), touch(50)])
  await expect(levels).toHaveCount(1)
  await Promise.all([touch(200, { x, y }), touch(50)])
  await expect(levels).toHaveCount(2)
})

test('quick taps choose level by level, and a double tap only one', async ({ page }) => {
  await page.goto('/desk/gallery#/RegionField')
  await button(page, /^收货地区/).click()
  const levels = page.getByRole('dialog').getByRole('tab')
  const option = page.getByRole('option').first()
  const bounce = await fingerOn(option, 100)
  await bounce()
  await expect(levels).toHaveText(['北京市', '请选择'])
  await bounce()
  await page.waitForTimeout(300)
  await expect(levels).toHaveText(['北京市', '请选择'])

  const tap = await fingerOn(option, 300, true)
  await tap()
  await expect(levels).toHaveText(['北京市', '北京市', '请选择'])
  await tap()
  await expect(page.getByRole('dialog')).toBeHidden()
})

test('"back" goes back as often as it is tapped', async ({ page, logIn }) => {
  await logIn('13800000001')
  for (const type of [1, 2, 3])
    await openAddress(page, `${sources}/common/messageReminder?type=${type}`)
  await expect(page.locator('.page-shell')).toHaveCount(4)
  const tap = await fingerOn(button(top(page), '返回'), 250, true)
  for (const left of [3, 2, 1]) {
    await tap()
    await expect(page.locator('.page-shell')).toHaveCount(left)
  }
})

test('a second "back" leaves a form open that was begun', async ({ page, logIn }) => {
  await logIn('13800000003')
  await openAddress(page, `${sources}/driver/zhwfRegise`)
  const text = top(page).getByRole('textbox').first()
  await text.fill('1')
  await openAddress(page, `${sources}/common/messageReminder`)
  const tap = await fingerOn(button(top(page), '返回'), 250)
  await tap()
  await expect(text).toHaveValue('1')
  await tap()
  await page.waitForTimeout(300)
  await expect(text).toHaveValue('1')
  await button(top(page), '返回').click()
  await expect(page.locator('.page-shell')).toHaveCount(1)
})

test('two quick taps on "add" add two lines, though the first pushes it away', async ({
  page,
  logIn,
}) => {
  await logIn('13800000003')
  await openAddress(page, `${sources}/driver/zhwfRegise`)
  // The source types push the button down when they arrive.
  await page.getByRole('radio').first().waitFor()
  const tap = await fingerOn(button(page, '添加废物信息'), 300, true)
  const lines = top(page).getByText(/^废物信息/)
  const count = await lines.count()
  for (const added of [1, 2]) {
    await tap()
    await expect(lines).toHaveCount(count + added)
  }
})

test('a fast tap reaches a neighbour, and a key is never held back', async ({ page }) => {
  await page.goto('/desk/gallery#/TextTabs')
  const tabs = page.getByRole('tab')
  const edge = (await tabs.nth(1).boundingBox())!.width / 2
  const tap = await fingerOn(tabs.nth(1))
  await tap(edge - 12)
  await expect(tabs.nth(1)).toHaveAttribute('aria-selected', 'true')
  await tap(edge + 12)
  await expect(tabs.nth(2)).toHaveAttribute('aria-selected', 'true')
  await tap(edge + 12)
  await tabs.first().press('Enter')
  await expect(tabs.first()).toHaveAttribute('aria-selected', 'true')
})

test('a double tap opens a picture and leaves it open; another one zooms in', async ({ page }) => {
  await page.goto('/desk/gallery#/ImageGrid')
  const picture = page.getByRole('img', { name: '图片', exact: true }).first()
  const open = await fingerOn(button(page, /查看凭证/).first())
  await open()
  await picture.click({ trial: true })
  await open(3)
  await page.waitForTimeout(800)
  await expect(picture).toBeVisible()

  const zoom = await fingerOn(picture, 100)
  await Promise.all([zoom(), zoom(2)])
  await expect(page.locator('.van-image-preview__image').first()).toHaveCSS(
    'transform',
    /^matrix\(2,/,
  )
})

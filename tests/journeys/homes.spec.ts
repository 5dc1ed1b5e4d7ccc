import { expect, test } from './fixtures'

test("a transport company's home refreshes while it is on top", async ({ page, desk, logIn }) => {
  await page.clock.install()
  await logIn('13800000031')
  const count = (name: string) => page.getByRole('button', { name: new RegExp(`^\\d+ *${name}$`) })
  const running = page.getByRole('listitem').filter({ hasText: '执行中车辆数' })
  await expect(running).toHaveText(/^1辆/)
  await expect(count('派车任务管理')).toHaveText(/^4/)

  await count('车辆维护告警').click()
  await expect(page.getByText('当前暂无车辆维护告警数据')).toBeVisible()
  await count('超期未派车告警').click()
  const details = page.getByRole('dialog', { name: '预警提醒详情' })
  await expect(details).toContainText('订单 YD20261220003 已超过 24 小时未派车。')
  await details.getByRole('button', { name: '关闭' }).click()

  await desk.post('hauls', { step: 'dispatch' })
  await desk.post('hauls', { step: 'leave' })
  await page.clock.runFor(10_000)
  await expect(running).toHaveText(/^2辆/)
  await expect(count('派车任务管理')).toHaveText(/^3/)
  await expect(count('超期未派车告警')).toHaveText(/^0/)

  const asked: string[] = []
  page.on('request', (request) => request.url().includes('/homePage/') && asked.push(request.url()))
  await page.getByRole('button', { name: /^消息/ }).click()
  await expect(page.getByRole('tab', { name: '待办' })).toBeVisible()
  await page.clock.runFor(30_000)
  expect(asked).toEqual([])
  await desk.post('hauls', { step: 'arrive' })
  await page.getByRole('button', { name: '返回' }).click()
  await expect(running).toHaveText(/^1辆/)

  await page.getByRole('tab', { name: '运输量统计' }).click()
  await page.getByRole('radio', { name: '总' }).click()
  await expect(page.getByRole('heading', { name: '运输量概览' })).toBeVisible()
  await expect(page.getByText('废铅蓄电池')).toBeVisible()
  expect(asked.filter((url) => url.includes('Volume')).map((url) => url.split('?')[1])).toEqual([
    'type=day',
    'type=total',
  ])
})

test('a producer reads the statistics, searches for a waste and opens an alarm', async ({
  page,
  desk,
  logIn,
}) => {
  await logIn('13800000021')
  const made = page.getByRole('button', { name: /今日产废量/ })
  await expect(made).toHaveText(/^0\.94吨/)
  await page.getByRole('button', { name: /本年度产废量/ }).click()
  await page.getByRole('tab', { name: '转移量统计' }).click()
  await expect(page.getByRole('button', { name: /本年度转移量/, pressed: true })).toBeVisible()

  const rows = page.getByRole('table').getByRole('row')
  await expect(rows).toHaveCount(5)
  await page.getByRole('searchbox', { name: '搜索' }).fill('油漆')
  await page.keyboard.press('Enter')
  await expect(rows).toHaveCount(2)
  await page.getByRole('button', { name: '清除' }).click()
  await expect(rows).toHaveCount(5)

  await page.getByRole('button', { name: /^2 *超期贮存告警/ }).click()
  const sheet = page.getByRole('dialog', { name: '超期贮存告警' })
  await expect(sheet.getByRole('listitem')).toHaveCount(2)
  await sheet.getByRole('button', { name: '关闭' }).click()

  await page.getByRole('button', { name: /^2 *条待办事项/ }).click()
  await expect(page.getByRole('button', { name: /^未读 危废待入库/ })).toBeVisible()
  await desk.post('waste', { userName: '13800000021', weight: 0.5 })
  await page.getByRole('button', { name: '返回' }).click()
  await page.getByRole('tab', { name: '产废量统计' }).click()
  await expect(made).toHaveText(/^1\.44吨/)

  await page.getByRole('button', { name: '台账' }).click()
  await page.getByText('环节台账', { exact: true }).click()
  await expect(page.getByRole('button', { name: '危废产生环节台账' })).toBeVisible()
})

test("a recycler sees each warehouse's prices; a warehouse head can publish them", async ({
  page,
  desk,
  logIn,
}) => {
  await logIn('13800000051')
  const product = (name: string) => page.getByRole('listitem').filter({ hasText: name })
  await expect(product('启动电池')).toContainText('¥8.6')
  await page.getByRole('radio', { name: '滨江再生仓' }).click()
  await expect(product('启动电池')).toBeHidden()
  await expect(product('动力电池')).toContainText('¥9.02')
  await page.getByRole('button', { name: '废铜' }).click()
  await expect(page.getByRole('radio', { name: '城东再生仓' })).toBeChecked()
  await expect(product('光亮铜线')).toContainText('¥61.5')
  await expect(page.getByRole('button', { name: '发布报价' })).toBeHidden()

  await desk.post('recycle-prices', { id: '530400', price: 63 })
  await logIn('13800000052')
  await page.getByRole('button', { name: '废铜' }).click()
  await expect(product('光亮铜线')).toContainText('¥63')
  await expect(page.getByRole('button', { name: '发布报价' })).toBeVisible()
})

test('a transport driver without the oil right is offered another account', async ({
  page,
  logIn,
}) => {
  await page.goto('/#/pages/system/driver/index')
  await expect(page.getByText('还没有登录哦')).toBeVisible()

  await logIn('13800000035')
  await page.getByRole('button', { name: '我的', exact: true }).click()
  await page.getByRole('button', { name: '司机首页' }).click()
  await page.getByRole('button', { name: '废油管理' }).click()
  await expect(page.getByText('当前登录账号没有权限访问【废油管理】模块！')).toBeVisible()
  await page.getByRole('button', { name: '否' }).click()

  // Once past the header the tabs stick, and another tab starts right under them.
  const body = page.locator('.page-shell:not(.is-beneath) .frame-body')
  const top = () => body.evaluate((element) => element.scrollTop)
  await body.evaluate((element) => element.scrollTo(0, 9999))
  await page.getByRole('tab', { name: '废铅蓄电池' }).click()
  await expect.poll(top).toBe(310)
  await expect(page.getByRole('tab', { name: '综合危废' })).toBeInViewport()

  await page.getByRole('tab', { name: '废机油' }).click()
  await page.getByRole('button', { name: '切换账号' }).click()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()
})

test('the plant home pages render on their own', async ({ page, desk }) => {
  const session = await desk.post<{ access_token: string }>('session', { userName: '13800000041' })
  await page.addInitScript(
    (token) => localStorage.setItem('App-Token', token),
    JSON.stringify(session.access_token),
  )
  const asked: string[] = []
  page.on('request', (request) => {
    const question = request.url().split('getCollectWaste?')[1]
    if (question) asked.push(question)
  })
  await page.goto('/desk/gallery#/recoveryIndex')
  await page.getByRole('radio', { name: '月' }).click()
  await expect(page.getByText('废铅蓄电池')).toBeVisible()
  await page.getByRole('radio', { name: '自产' }).click()
  await expect(page.getByRole('radio', { name: '日' })).toBeChecked()
  await expect(page.getByText('废铅蓄电池')).toBeHidden()
  expect(asked).toEqual([
    'type=day&wasteSource=WLWF',
    'type=month&wasteSource=WLWF',
    'type=day&wasteSource=ZCWF',
  ])
  await page.getByRole('tab', { name: '库存统计' }).click()
  await expect(page.getByText('可贮存量')).toBeVisible()

  await page.getByRole('button', { name: /流程异常告警/ }).click()
  await expect(page.getByText('当前暂无流程异常告警数据')).toBeVisible()
  await page.getByRole('button', { name: /超期贮存告警/ }).click()
  await expect(page.getByText('一批自产废活性炭已贮存 350 天')).toBeVisible()

  await page.goto('/desk/gallery#/utilizeIndex')
  await page.getByRole('button', { name: '一键入库登记' }).click()
  await expect(page.getByRole('button', { name: '外来危废' })).toBeVisible()
})

test.describe('with a failing server', () => {
  test.use({ expectedErrors: ['500'] })

  test('a home shows no unloaded figures and offers a retry', async ({ page, logIn }) => {
    const failing = /getTransferQuantity|getAgencyMattersList/
    await page.route(failing, (route) => route.fulfill({ status: 500 }))
    await logIn('13800000021')
    await expect(page.getByRole('button', { name: /条待办事项/ })).toHaveText(/^\s*--/)
    await expect(page.getByRole('button', { name: /今日产废量/ })).toHaveText(/^0\.94吨/)

    await page.getByRole('tab', { name: '转移量统计' }).click()
    const retry = page.locator('.statistics').getByRole('button', { name: '重试' })
    const moved = page.getByRole('button', { name: /今日转移量/ })
    await expect(retry).toBeVisible()
    await expect(moved).toHaveText(/^--/)
    await page.unroute(failing)
    await retry.click()
    await expect(moved).toHaveText(/^[\d.]+吨/)
  })
})

import { expect, test } from './fixtures'
import { acceptDialog, changeReplies } from './steps'

const collector = '13800000001'
const manyRoles = '13800000091'

test('an announcement is read once; logging out leaves the log-in page filled', async ({
  page,
}) => {
  await page.goto('/')
  const account = page.getByLabel('账号', { exact: true })
  await account.fill(collector)
  await page.getByLabel('密码', { exact: true }).fill('Demo@2026')
  await page.getByRole('checkbox', { name: '记住密码' }).click()
  await page.getByRole('checkbox', { name: '同意用户协议和隐私协议' }).click()
  await page.getByRole('button', { name: '登录', exact: true }).click()

  const mask = page.getByRole('dialog', { name: '关于冬季危险废物运输安全的通知' })
  await mask.getByRole('button', { name: '查看详情' }).click()
  await expect(page.getByText('灭火器在有效期内')).toBeVisible()
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.getByRole('button', { name: /条待办/ })).toContainText('13')
  await expect(mask).toBeHidden()
  await page.reload()
  await expect(page.getByRole('button', { name: /条待办/ })).toContainText('13')
  await expect(mask).toBeHidden()

  await page.getByRole('button', { name: '我的', exact: true }).click()
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(account).toHaveValue(collector)
})

test('a driver confirms the card that the office has entered', async ({ page, logIn }) => {
  // The driver has no card yet, so the question whether to bind one opens as well.
  await changeReplies<{ user: object }>(page, /user\/getInfo/, ([info]) =>
    Object.assign(info!.user, { bankCard: '' }),
  )
  await logIn('13800000093')
  const dialog = page.getByRole('dialog', { name: '确认银行卡信息' })
  await expect(dialog).toContainText('中国建设银行')
  // The office replaces the card while the driver still reads the old one.
  await changeReplies<{ bankCardInfo: object | null }>(page, /getWarnInfo/, ([warning]) =>
    Object.assign(warning!.bankCardInfo ?? {}, { bankCard: '6228480099999999999' }),
  )
  await dialog.getByRole('button', { name: '确认' }).click()
  await acceptDialog(page)
  await expect(dialog).toContainText('6228480099999999999')
  await dialog.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('提交成功！')).toBeVisible()
  await expect(dialog).toBeHidden()
  await logIn('13800000093')
  await expect(page.getByText('条待办')).toBeVisible()
  await expect(dialog).toBeHidden()
})

test('collecting is enabled once a warehouse is selected; the tab stays active', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn(collector)
  const work = page.getByRole('button', { name: '工作', exact: true })
  await work.click()
  await page.getByRole('button', { name: '门店收货' }).click()
  await expect(page.getByText('请先选择今日收货仓库！')).toBeVisible()
  const warehouse = page.getByRole('button', { name: '今日入库仓库' })
  await warehouse.click()
  const saved = page.waitForResponse(/updateBinding/)
  await page.getByRole('option', { name: '城南中转仓' }).click()
  await saved
  await page.reload()
  await expect(warehouse).toContainText('城南中转仓')
  await expect(work).toHaveAttribute('aria-current', 'page')

  // The server is slow, and the driver looks at another tab meanwhile.
  await desk.post('faults', { path: 'updateBinding', kind: 'slow', ms: 1200 })
  await warehouse.click()
  await page.getByRole('option', { name: '城北中转仓' }).click()
  await page.getByRole('button', { name: '首页', exact: true }).click()
  await work.click()
  await expect(warehouse).toContainText('城北中转仓')
  await page.getByRole('button', { name: '门店收货' }).click()
  await expect(page).toHaveURL(/driver\/batteryRegise$/)
})

test('a scanned store card opens the registration with its whole text', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn(collector)
  const scan = page.getByRole('button', { name: '扫一扫' })
  await scan.click()
  await page.getByRole('button', { name: '关闭扫码' }).click()
  await expect(page.getByText('内容识别失败')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()

  const card = 'https://t.example/?a=1&b=%25#M D001'
  await desk.post('phone', { codes: [card] })
  const lookup = page.waitForRequest(/getStoreInfoNew/)
  await scan.click()
  await expect(page).toHaveURL(/batteryRegise\?unitCode=/)
  expect(new URL((await lookup).url()).searchParams.get('unitCode')).toBe(card)
})

test.describe('when the user or the menus fail to load', () => {
  test.use({ expectedErrors: ['500 (Internal Server Error)'] })

  test('after a switch, the next tab already shows the new role', async ({ page, desk, logIn }) => {
    await logIn(manyRoles)
    await page.getByRole('button', { name: '我的', exact: true }).click()
    await page.getByRole('button', { name: '切换角色' }).click()
    await page.getByRole('radio', { name: '废电池收集司机' }).click()
    await desk.post('faults', { path: 'getInfo', kind: 'http500', times: 1 })
    await page.getByRole('button', { name: '确认切换' }).click()
    await expect(page.getByText('服务器开小差啦')).toBeVisible()
    await page.getByRole('button', { name: '返回' }).click()
    await page.getByRole('button', { name: '工作', exact: true }).click()
    await expect(page.getByText('谢全能/废电池收集司机')).toBeVisible()
    await expect(page.getByRole('button', { name: '扫一扫' })).toBeVisible()
  })

  test('after a log-in, the next start reloads them or opens the log-in page', async ({
    page,
    desk,
  }) => {
    const session = await desk.post<{ access_token: string }>('session', { userName: manyRoles })
    await page.addInitScript((token) => {
      if (!sessionStorage.getItem('begun')) localStorage.setItem('App-Token', token)
      sessionStorage.setItem('begun', '1')
    }, JSON.stringify(session.access_token))

    await page.goto('/')
    await expect(page.getByRole('button', { name: '我的', exact: true })).toBeVisible()

    await page.evaluate(() => localStorage.removeItem('roleMenuList'))
    await desk.post('faults', { path: 'getRouters', kind: 'http500' })
    await page.reload()
    await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()
  })
})

test.describe('when the connection drops', () => {
  test.use({ expectedErrors: ['net::ERR_FAILED', 'Failed to fetch'] })

  test("a role's work tab can be retried", async ({ page, logIn }) => {
    // Before the log-in, since the home loads the tab's code ahead.
    await page.route('**/batteryIndex-*.js', (route) => route.abort())
    await logIn(collector)
    await page.getByRole('button', { name: '工作', exact: true }).click()
    await expect(page.getByText('加载失败，请检查网络')).toBeVisible()
    await page.unroute('**/batteryIndex-*.js')
    await page.getByRole('button', { name: '重试' }).click()
    await expect(page.getByRole('button', { name: '出车检查' })).toBeVisible()
  })
})

test('switching role or company loads the matching menus', async ({ page, logIn }) => {
  await logIn(manyRoles)
  await page.getByRole('button', { name: '我的', exact: true }).click()
  await page.getByRole('button', { name: '切换角色' }).click()
  await page.getByRole('button', { name: '确认切换' }).click()
  await expect(page.getByText('您当前已经是该角色了！')).toBeVisible()
  await page.getByRole('radio', { name: '废电池收集司机' }).click()
  await page.getByRole('button', { name: '确认切换' }).click()
  await expect(page.getByText('切换成功！')).toBeVisible()
  await expect(page.getByRole('button', { name: '我的订单' })).toBeVisible()
  await expect(page.getByRole('button', { name: '扫一扫' })).toBeVisible()

  await page.getByRole('button', { name: '京A5D891' }).click()
  await page.getByRole('button', { name: '车牌号' }).click()
  await page.getByRole('button', { name: '京A5D895' }).click()
  await page.getByRole('button', { name: '确 定' }).click()
  await expect(page.getByRole('button', { name: '京A5D895' })).toBeVisible()

  await page.getByRole('button', { name: '切换公司' }).click()
  await page.getByRole('radio', { name: '中再资源再生利用有限公司' }).click()
  await page.getByRole('button', { name: '确认切换' }).click()
  await expect(page.getByRole('button', { name: '台账' })).toBeVisible()
  await page.getByRole('button', { name: '工作', exact: true }).click()
  await expect(page.getByRole('button', { name: '转运管理' })).toBeVisible()
})

test('an expired log-in claims no success and leads to the log-in page', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn(manyRoles)
  await page.getByRole('button', { name: '我的', exact: true }).click()
  await page.getByRole('button', { name: '切换角色' }).click()
  await page.getByRole('radio', { name: '废电池收集司机' }).click()
  await desk.post('expire')
  await page.getByRole('button', { name: '确认切换' }).click()
  await expect(page.getByText('您的登录状态已过期，请重新登录！')).toBeVisible()
  await expect(page.getByText('切换成功！')).toBeHidden()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()
})

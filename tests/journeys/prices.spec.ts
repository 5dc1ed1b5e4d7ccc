import type { Page } from '@playwright/test'
import { expect, expectNotice, openAddress, test } from './fixtures'
import { button, openTile } from './steps'

const common = '/pages/system/socialSources/common'
const review = `${common}/reviewProcess/price`
const clerk = '13800000007'
const approvers = ['13800000009', '13800000012', '13800000010', '13800000011'] as const

const row = (page: Page, name: string) => page.getByRole('row', { name })
const watermark = (page: Page) => page.locator('.table.is-pending:visible')
const vouchers = (page: Page) => page.getByRole('button', { name: /^查看(凭证|照片|图片)/ })
const cards = (page: Page) => page.getByRole('article')
const field = (page: Page, card: string, name: string) =>
  page.getByRole('region', { name: `${card}报价` }).getByRole('textbox', { name })

async function addVouchers(page: Page, name: string, count = 1) {
  const buffer = await page.screenshot({ clip: { x: 0, y: 0, width: 200, height: 200 } })
  const chooser = page.waitForEvent('filechooser')
  await button(page, name).click()
  await button(page, '从相册选择').click()
  const files = Array.from({ length: count }, (_, at) => ({
    name: `${at}.png`,
    mimeType: 'image/png',
    buffer,
  }))
  await expectNotice(page, '上传成功', async () => (await chooser).setFiles(files))
}

/** Decides the bundle on screen and waits until the page has gone back. */
async function decide(page: Page, name: '通过' | '驳回') {
  await button(page, name).click()
  await page.getByLabel('审批意见').fill(name === '通过' ? '同意' : '价格偏高')
  await expectNotice(page, '提交成功', () => button(page, '确认').dblclick())
  await expect(page.getByRole('heading', { name: /审批详情/ })).toBeHidden()
}

/** The newest bundle is first in the list. */
async function decideNewest(page: Page, list: string, name: '通过' | '驳回' = '通过') {
  await openAddress(page, `${review}/${list}`)
  await expect(cards(page)).toHaveCount(2)
  await cards(page)
    .first()
    .getByText(/提交的/)
    .click()
  await decide(page, name)
  await expect(cards(page)).toHaveCount(1)
}

test('a price set comes into force after four approvals', async ({ page, logIn }) => {
  test.slow()
  await logIn(clerk)
  await openTile(page, '入库报价')
  await expect(row(page, '动力电池')).toContainText('9200')
  await expect(watermark(page)).toHaveCount(0)

  await button(page, /发布$/).click()
  const submit = button(page, '新增并发布')
  await expectNotice(page, '请先选择品种！', () => submit.click())
  await page.getByRole('checkbox', { name: '储能电池' }).click()
  for (const [variety, price] of Object.entries({ 动力电池: '9325', 启动电池: '8700' })) {
    await page.getByRole('checkbox', { name: variety }).click()
    await field(page, variety, '入库价(不含税)').fill(price)
    await field(page, variety, '最高价').fill('9400')
    await field(page, variety, '最低价').fill('8600')
  }
  await button(page, '删除').first().dblclick()
  await expect(page.getByRole('region', { name: /报价$/ })).toHaveCount(2)
  await expect(page.getByRole('region', { name: '动力电池报价' })).toContainText('9471.47')
  await expectNotice(page, '请先上传凭证！', () => submit.click())
  await addVouchers(page, '添加照片', 3)
  await button(page, '删除照片1').dblclick()
  await expectNotice(page, '提交成功！', () => submit.dblclick())
  // Leaving before the form does so itself must not show the old list.
  await page.goBack()
  await expect(row(page, '动力电池')).toContainText('9325')
  await expect(watermark(page)).toHaveCount(1)

  const todayPrice = '/pages/system/socialSources/driver/mine/todayPrice'
  await logIn('13800000001')
  await openAddress(page, todayPrice)
  await expect(row(page, '动力电池')).toContainText('9200')

  await logIn(approvers[0])
  await openAddress(page, `${common}/messageReminder`)
  await button(page, /周静提交的入库价/)
    .first()
    .click()
  await expect(row(page, '启动电池')).toContainText('8836.72')
  await expect(watermark(page)).toHaveCount(1)
  await expect(vouchers(page)).toHaveCount(2)
  await decide(page, '通过')
  for (const phone of approvers.slice(1)) {
    await logIn(phone)
    await decideNewest(page, 'warehousingPrice')
  }

  await page.getByRole('tab', { name: '已处理' }).click()
  await cards(page)
    .first()
    .getByText(/提交的/)
    .click()
  await expect(page.getByText('蒋德胜：同意')).toBeVisible()
  await expect(watermark(page)).toHaveCount(0)
  await openTile(page, '入库报价')
  await expect(row(page, '动力电池')).toContainText('93259471.47')
  await expect(watermark(page)).toHaveCount(0)
  await expect(button(page, /发布$/)).toBeHidden()

  await logIn('13800000001')
  await openAddress(page, todayPrice)
  await expect(row(page, '动力电池')).toContainText('9325')

  await logIn('13800000004')
  await openTile(page, '自主入库')
  await button(page, '新增入库单').click()
  await page.getByRole('checkbox', { name: '动力电池' }).click()
  await page.getByRole('textbox', { name: '实际接收重量' }).fill('500')
  await expect(page.getByText('9.325')).toBeVisible()
  await expect(page.getByText(/共：￥4662\.5/)).toBeVisible()
})

test('a withdrawn oil set keeps its varieties, and starts over after a rejection', async ({
  page,
  logIn,
  desk,
}) => {
  test.slow()
  await logIn(clerk)
  await openTile(page, '入库价审批')
  await button(cards(page).filter({ hasText: '已撤回' }), '修改').click()
  await page.getByRole('checkbox', { name: '废机油' }).click()
  await field(page, '废液压油', '入库价(不含税)').fill('1999')
  const submit = button(page, '修改并发布')
  await desk.post('faults', { path: '/biz/priceTotal', kind: 'http500', times: 1 })
  await expectNotice(page, '服务器开小差啦', () => submit.click())
  await expectNotice(page, '提交成功！', () => submit.click())
  await expect(submit).toBeHidden()

  await logIn(approvers[0])
  await decideNewest(page, 'warehousingPrice')
  await logIn(approvers[1])
  await decideNewest(page, 'warehousingPrice', '驳回')

  await logIn(clerk)
  await openTile(page, '入库价审批')
  await button(cards(page).first(), '修改').click()
  await expect(page.getByRole('region', { name: /报价$/ })).toHaveText([
    /^废液压油报价.*2010/,
    /^废齿轮油报价/,
  ])
  await expect(vouchers(page)).toHaveCount(1)
  await expect(button(page, '删除')).toHaveCount(0)
  await submit.click()
  await expect(submit).toBeHidden()
  await logIn(approvers[0])
  await decideNewest(page, 'warehousingPrice')
})

test('a terminal quotation is published, withdrawn, corrected and exported', async ({
  page,
  logIn,
}) => {
  test.slow()
  async function pickUnit(name: string) {
    await button(page, /单位名称/).click()
    await page.getByRole('option', { name }).click()
  }
  await logIn(clerk)
  await openTile(page, '终端报价')
  await expect(page.getByRole('cell', { name: '动力电池' })).toHaveAttribute('rowspan', '3')
  const download = button(page, '下载')
  await expectNotice(page, '请先选择品种！', () => download.click())
  await row(page, '动力电池').getByRole('checkbox').click()
  await row(page, '启动电池').getByRole('checkbox').click()
  await expectNotice(page, '只能选择单一品种！', () => download.click())
  await row(page, '启动电池').getByRole('checkbox').click()
  await expectNotice(page, '终端报价.xlsx', () => download.click())
  await button(page, '关闭').click()

  await page.getByRole('tab', { name: '废矿物油' }).click()
  await button(page, /发布$/).click()
  await pickUnit('沧州绿能油品')
  await addVouchers(page, '添加照片')
  const missing = '请先填写【沧州绿能油品】的【废矿物油】【含3%专票】!'
  await expectNotice(page, missing, () => button(page, '新增并发布').click())
  await field(page, '废矿物油', '含3%专票').fill('3500')
  await button(page, '新增并发布').click()
  await expect(row(page, '废矿物油')).toContainText('3500')
  await expect(watermark(page)).toHaveCount(1)

  await openTile(page, '终端报价审批')
  await cards(page)
    .first()
    .getByText(/提交的/)
    .click()
  await expectNotice(page, '撤回成功', () => button(page, '撤回').click())
  await cards(page).first().getByText('已撤回').click()
  await button(page, '修改').click()
  await pickUnit('燕山再生油品有限公司')
  await addVouchers(page, '添加照片')
  await button(page, '修改并发布').click()
  await expect(row(page, '废矿物油')).toContainText('燕山再生油品有限公司3500')
  await expect(vouchers(page)).toHaveCount(2)
  await expect(button(page, '撤回')).toBeVisible()
  await button(page, '返回').click()
  await expect(cards(page).first()).not.toContainText('已撤回')
})

test('a one-click publication is previewed, submitted once and approved', async ({
  page,
  logIn,
}) => {
  test.slow()
  await logIn(clerk)
  await openTile(page, '一键发布报价')
  const edited = page.getByRole('img', { name: '已修改' })
  await page.getByRole('textbox', { name: '运费' }).fill('100')
  await expect(edited).toHaveCount(0)
  await expect(page.locator('.is-changed')).toHaveCount(0)
  await page.getByLabel('动力电池终端报价').fill('1o300')
  await page.getByRole('radio', { name: '唐山环科' }).click()
  await expect(page.getByRole('radio', { name: '中再资源再生...' })).toBeChecked()
  await page.getByLabel('动力电池终端报价').clear()
  await page.getByLabel('动力电池终端报价').pressSequentially('10,300')
  await expect(row(page, '动力电池')).toContainText('101979900')
  await expect(page.getByRole('radio', { name: '中再资源再生...' }).locator(edited)).toBeVisible()
  await page.getByRole('radio', { name: '唐山环科' }).click()
  await expect(page.getByRole('radio', { name: '否' })).toBeChecked()
  await expect(page.getByLabel('动力电池终端报价')).toHaveValue('9980')

  await button(page, '下一步').dblclick()
  const planned = page.getByLabel('动力电池计划回收单价')
  const missing = '请填写【动力电池】的计划回收单价(不含税)。'
  for (const price of ['', '0']) {
    await planned.fill(price)
    await expectNotice(page, missing, () => button(page, '预览').click())
  }
  await planned.fill('9300')
  await addVouchers(page, '添加图片')
  await button(page, '预览').click()

  // 9900 − 9300 − 146.08 tax − 100 freight − 30 labour
  const compared = row(page, '动力电池 中再资源')
  await expect(compared).toContainText('93009446.08146.0810030323.92')
  await expect(watermark(page)).toHaveCount(1)
  const submit = async () => {
    await button(page, '提交审批').dblclick()
    await expect(page.getByText('提交审批成功')).toBeVisible()
  }
  await submit()
  await button(page, '查看详情').click()
  await expectNotice(page, '撤回成功！', () => button(page, '撤回').click())
  await expect(page.getByText('报价已撤回')).toBeVisible()
  await page.goBack()
  await expect(planned).toHaveValue('9300')
  await button(page, '预览').click()
  await submit()
  expect(await page.evaluate(() => localStorage.getItem('publishPrice'))).toBeNull()
  await button(page, '查看详情').click()
  await expect(compared).toContainText('323.92')
  // Two terminal vouchers, the warehousing voucher in force and the new one.
  await expect(vouchers(page)).toHaveCount(4)
  await page.goBack()
  await expect(button(page, '查看详情')).toBeVisible()
  await page.goBack()
  await expect(button(page, '预览')).toBeDisabled()
  await expect(page.getByText('该报价已提交审批，请勿重复提交')).toBeVisible()

  for (const phone of approvers) {
    await logIn(phone)
    await decideNewest(page, 'publishPriceProcessList')
  }
  await openTile(page, '终端报价')
  await expect(row(page, '动力电池')).toContainText('10300')
  await logIn(clerk)
  expect(await page.evaluate(() => localStorage.getItem('oilDataList'))).toBeNull()
  await openTile(page, '一键发布报价')
  await button(page, '下一步').click()
  await expect(planned).toHaveValue('9300')
})

test('a set that is listed among the publications is approved by its own prices', async ({
  page,
  logIn,
}) => {
  // A server may take a missing sort for all of them.
  await page.route(/priceTotal\/list/, (route) =>
    route.continue({ url: `${route.request().url()}&priceType=RKJ` }),
  )
  await logIn(approvers[0])
  await openAddress(page, `${review}/publishPriceProcessList`)
  await page.getByText('提交的入库价审批').click()
  await expect(page.getByRole('columnheader', { name: '入库价(不含税)' })).toBeVisible()
  await expect(vouchers(page).first()).toBeVisible()
  await expect(button(page, '通过')).toBeVisible()
})

test.use({ expectedErrors: ['500 (Internal Server Error)'] })

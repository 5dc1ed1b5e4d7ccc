import type { Route } from '@playwright/test'
import { expect, expectNotice, openAddress, test } from './fixtures'
import { acceptDialog, changeReplies, choose, everyTry } from './steps'

const store = '/pages/system/socialSources/warehouseManagement'

test.use({ expectedErrors: ['net::ERR_FAILED'] })

test('a plan is loaded: transport, packages by their codes, weighbridge', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/outWarehouseApply`)
  await expect(page.getByText('查询结果（4）')).toBeVisible()
  const plans = page.getByRole('listitem')
  await plans.nth(2).getByRole('button', { name: '出库', exact: true }).click()

  const confirm = page.getByRole('button', { name: '确认', exact: true })
  await choose(page, '运输公司', '安顺危险货物运输有限公司')
  const contact = page.getByLabel('联系人')
  await expect(contact).toHaveValue('施大勇')
  await contact.fill('值班室')
  await choose(page, '运输公司', '安顺危险货物运输有限公司')
  await expect(page.getByRole('option')).toHaveCount(0)
  await expect(contact).toHaveValue('值班室')
  await page.getByLabel('车牌号').fill('京B7F301')
  await page.getByLabel('驾驶员').fill('孔令军')
  await confirm.click()
  await expect(page.getByText('请先填写驾驶员电话').first()).toBeVisible()
  await page.getByLabel('电话', { exact: true }).fill('13800000033')
  await page.getByRole('button', { name: /交付时间/ }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await confirm.click()

  const load = page.getByRole('button', { name: '确认出库' })
  await load.click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()

  const codes = await desk.get<{ kind: string; list: { name: string; code: string }[] }[]>('codes')
  const labels = codes.find((one) => one.kind === '仓库标签')!.list
  const codesOf = (name: string) =>
    labels.filter((one) => one.name.startsWith(name)).map((one) => one.code)
  const scan = page.getByRole('button', { name: '扫码', exact: true })
  const save = page.getByRole('button', { name: '保存' })

  await page.getByRole('button', { name: '实验室废液', exact: true }).click()
  await expect(page.getByText('未扫批次: 2')).toBeVisible()
  const [own, , other] = codesOf('实验室废液')
  await desk.post('phone', { codes: [codesOf('废包装桶')[0]] })
  await scan.click()
  await expect(page.getByText('与当前类目不同，请从新扫码。')).toBeVisible()
  await desk.post('phone', { codes: [own] })
  await scan.click()
  await expect(page.getByText('未扫批次: 1')).toBeVisible()
  // The package is bound to another plan, until the keeper takes it over.
  type Batch = { isScan: string; outApplyMainIds: string }
  await changeReplies<Batch>(page, /getOutBatchInfo/, ([batch]) =>
    Object.assign(batch!, { isScan: 'Y', outApplyMainIds: '88004' }),
  )
  await desk.post('phone', { codes: [other] })
  await scan.click()
  await acceptDialog(page)
  await expect(page.getByText('新增')).toBeVisible()
  await page.unroute(/getOutBatchInfo/)
  // Its removal arrives, but the reply is lost. Scanned again, it can be removed again.
  await page.route(/deleteOut/, (route) => route.fetch().then(() => route.abort()), everyTry)
  await page.getByRole('button', { name: '删除废物3' }).click()
  const removal = page.waitForRequest(/deleteOut/)
  await expectNotice(page, '服务器开小差啦', () => acceptDialog(page))
  expect((await removal).url()).not.toContain('88004')
  await desk.post('phone', { codes: [other] })
  await Promise.all([page.waitForResponse(/getOutBatchInfo/), scan.click()])
  await page.getByRole('button', { name: '删除废物3' }).click()
  await acceptDialog(page)
  await expect(page.getByText('已扫批次: 1')).toBeVisible()
  await page.getByLabel('重量(KG)').first().fill('')
  await save.click()
  await expect(page.getByText('请填写废物1的重量！').first()).toBeVisible()
  await page.getByLabel('重量(KG)').first().fill('200.5')
  await save.click()

  // Typed values are restored when the category is opened again.
  await page.getByRole('button', { name: '实验室废液', exact: true }).click()
  await expect(page.getByLabel('重量(KG)').first()).toHaveValue('200.5')
  await expect(page.getByText('新增')).toBeHidden()

  // A saved category follows later scans and deletions, even when it is left with the back key.
  await desk.post('phone', { codes: [other] })
  await scan.click()
  await expect(page.getByText('新增')).toBeInViewport()
  await page.goBack()
  const savedScans = () => page.evaluate(() => localStorage.getItem('scanOutWareInfo'))
  expect(await savedScans()).toContain(other)
  await page.getByRole('button', { name: '实验室废液', exact: true }).click()
  await page.getByRole('button', { name: '删除废物3' }).click()
  await acceptDialog(page)
  await expect(page.getByText('新增')).toBeHidden()
  await page.goBack()
  expect(await savedScans()).not.toContain(other)

  await page.getByRole('button', { name: '沾染废物', exact: true }).click()
  await expect(page.getByText('未扫批次: 2')).toBeVisible()
  await desk.post('phone', { codes: [codesOf('废包装桶')[0]] })
  await scan.click()
  await expect(page.getByText('未扫批次: 1')).toBeVisible()
  // The list still shows the category as not scanned.
  await page.route(/getOutInfo/, (route) => void setTimeout(() => void route.continue(), 1000))
  await save.click()
  await load.click()
  const submit = page.getByRole('button', { name: '提交出库' })
  await expect(submit).toBeVisible()
  // Back to look at a weight again, and on. What this phone has saved lacks the packages that a
  // colleague has scanned since.
  await page.goBack()
  await page.evaluate((key) => {
    const scans = localStorage.getItem(key)!
    localStorage.setItem(key, scans.replaceAll('"isScan":"Y"', '"isScan":"N"'))
  }, 'scanOutWareInfo')
  await load.click()

  await desk.post('bridge', { carNum: '京B7F301', weight: 12.5 })
  await page.getByRole('button', { name: '获取重量' }).first().click()
  await expect(page.getByLabel('毛重(KG)')).toHaveValue('12500')
  await page.getByLabel('皮重(KG)').fill('11800')
  await expect(page.getByText('700KG')).toBeVisible()
  // A colleague takes packages off the truck, and puts them back.
  const batches = /getOutBatchList/
  await changeReplies<{ wmsSubpackageDetailVoList: { isScan: string }[] }>(page, batches, ([one]) =>
    one!.wmsSubpackageDetailVoList.forEach((row) => (row.isScan = 'N')),
  )
  await expectNotice(page, '批次信息已更新，请核对！', () => submit.click())
  await page.unroute(batches)
  await expectNotice(page, '批次信息已更新，请核对！', () => submit.click())
  // It is recorded, but no reply arrives until the next tap.
  const lose = (route: Route) => route.fetch().then(() => route.abort())
  await page.route(/outboundOperation/, lose, everyTry)
  await submit.click()
  await expect(page.getByText('服务器开小差啦')).toBeVisible()
  await expectNotice(page, '提交出库计划成功', () => submit.dblclick())
  await expect(page.getByText('查询结果（3）')).toBeVisible()
  await expect(page.getByText('未提交')).toBeHidden()
})

test('starting another plan requires discarding the one in progress', async ({ page, logIn }) => {
  await logIn('13800000004')
  await page.evaluate(() =>
    localStorage.setItem(
      'scanOutWareInfo',
      JSON.stringify({ batteryList: [{ id: '1', outMainId: '88002', subPackageDetails: [] }] }),
    ),
  )
  await openAddress(page, `${store}/outWarehouseApply`)
  const plans = page.getByRole('listitem')
  await expect(plans.nth(1)).toContainText('未提交')
  const start = plans.first().getByRole('button', { name: '出库', exact: true })
  const question = page.getByRole('alertdialog', { name: '提示' })
  await start.click()
  await question.getByRole('button', { name: '取消' }).click()
  await start.click()
  await question.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('收货单位信息')).toBeVisible()
  await page.goBack()
  await expect(plans).toHaveCount(4)
  await expect(page.getByText('未提交')).toBeHidden()
  await plans.first().getByRole('heading').click()
  await expect(page.getByRole('heading', { name: '出库明细' })).toBeVisible()
})

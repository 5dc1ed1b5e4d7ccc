import type { Page } from '@playwright/test'
import { expect, expectNotice, openAddress, test } from './fixtures'

const driver = '/pages/system/socialSources/driver'
const approvals = '/pages/system/socialSources/common/processApproval'
const photo = 'public/static/images/common/nodata.png'

async function upload(page: Page, name: string) {
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name }).first().click()
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (await choosing).setFiles(photo)
}

async function place(page: Page, near: string) {
  await page.getByRole('button', { name: '选择定位', exact: true }).click()
  const map = page.getByRole('dialog', { name: '选择位置' })
  await map.getByRole('searchbox').fill(near)
  await map.getByRole('searchbox').press('Enter')
  await map.getByRole('button', { name: near }).click()
  await map.getByRole('button', { name: '确定' }).click()
}

test('a driver registers a store, finds and changes it, and has it deleted', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000001')
  await openAddress(page, `${driver}/storeRegise`)
  await page.getByRole('radio', { name: '无' }).click()
  await upload(page, '识别营业执照')
  await expect(page.getByLabel('单位名称')).toHaveValue('北京绿源汽车维修有限公司')
  await expect(page.getByLabel('统一社会信用代码')).toHaveValue('91110105MA01KY7T3P')
  await page.getByLabel('单位名称').fill('绿源汽修A&B店')
  await place(page, '老李修车铺')
  await expect(page.getByText('北京市海淀区建设路22号')).toBeVisible()
  const submit = page.getByRole('button', { name: '点击提交' })
  await expectNotice(page, '门头照片不能为空！！', () => submit.click())
  await upload(page, '添加图片')
  await submit.dblclick()
  await expect(page.getByText('保存成功！')).toBeVisible()
  const card = await page.getByRole('img', { name: '门店卡' }).getAttribute('src')
  const unitCode = new URL(card!, 'http://host').searchParams.get('text')!

  await page.getByRole('button', { name: '门店信息列表' }).click()
  await expect(page.getByText('共25家门店')).toBeVisible()
  await page.goBack()
  await expect(page.getByLabel('单位名称')).toHaveValue('绿源汽修A&B店')
  await expect(submit).toBeDisabled()
  await expect(page.getByLabel('单位名称')).toBeDisabled()
  await expect(page.getByText('已提交，请勿重复提交')).toBeVisible()
  await desk.post('faults', { path: 'getDistrictList', kind: '500', times: 2 })
  await openAddress(page, `${driver}/storeInfo`)
  await page.getByRole('button', { name: '所在区域' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '重试' }).click()
  for (const area of ['北京市', '北京市', '海淀区']) {
    await page.getByRole('option', { name: area }).click()
  }
  await expect(page.getByText('共9家门店')).toBeVisible()
  await page.getByRole('button', { name: '门店名称' }).click()
  await page.getByRole('searchbox').fill('A&B')
  await page.getByRole('searchbox').press('Enter')
  await page.getByRole('dialog').getByRole('button', { name: '绿源汽修A&B店' }).click()
  await expect(page.getByText('共1家门店')).toBeVisible()

  await page.getByRole('button', { name: '修改' }).click()
  await page.getByRole('textbox', { name: '联系人' }).fill('周敏')
  await page.getByRole('textbox', { name: '联系电话' }).fill('13900009999')
  // Another kind needs the company's codes.
  await desk.post('faults', { path: 'getPageWasteCodeInfo', kind: '500', times: 1 })
  await page.getByRole('radio', { name: '废铅蓄电池和废矿物油' }).click()
  const retry = page.getByRole('button', { name: '加载失败，点击重试' })
  await retry.waitFor()
  await expectNotice(page, '单位信息必填项不能为空！', () => submit.click())
  await retry.click()
  await expect(page.getByText('900-214-08')).toBeVisible()
  await page.getByRole('radio', { name: '废铅蓄电池', exact: true }).click()
  await expectNotice(page, '修改成功', () => submit.click())
  const stores = page.getByRole('listitem')
  await expect(stores.first()).toContainText('周敏 | 13900009999')

  await desk.post('phone', { codes: [unitCode, unitCode] })
  await openAddress(page, `${driver}/batteryRegise`)
  await page.getByRole('button', { name: '扫描门店卡' }).click()
  await expect(page.getByLabel('经办人')).toHaveValue('周敏')
  await page.goBack()

  const reason = page.getByRole('dialog', { name: '请填写删除原因' })
  await stores.nth(1).getByRole('button', { name: '删除' }).click()
  await reason.getByLabel('删除原因').fill('已停业')
  await reason.getByRole('button', { name: '取消' }).click()
  await stores.first().getByRole('button', { name: '删除' }).click()
  const confirm = reason.getByRole('button', { name: '确定' })
  await expectNotice(page, '请填写删除原因！', () => confirm.click())
  await reason.getByLabel('删除原因').fill('已搬迁')
  await confirm.click()
  await expect(page.getByRole('alertdialog')).toContainText('需要等待审核通过才可真正删除')
  await page.getByRole('alertdialog').getByRole('button').click()
  await expect(stores.first()).toContainText('绿源汽修A&B店')
  await expect(stores.first().getByRole('button', { name: '删除' })).toBeHidden()

  await logIn('13800000008')
  await openAddress(page, approvals)
  const waiting = page.getByRole('button', { name: '王志强提交的门店删除申请' })
  await waiting.click()
  await expect(page.getByText('删除理由：已搬迁')).toBeVisible()
  await page.getByRole('button', { name: '驳回' }).click()
  const rejection = page.getByRole('dialog', { name: '请填写驳回原因' })
  await expectNotice(page, '请填写驳回原因！', () =>
    rejection.getByRole('button', { name: '确定' }).click(),
  )
  await rejection.getByLabel('驳回原因').fill('还在营业')
  await rejection.getByRole('button', { name: '取消' }).click()
  // The text typed for a rejection is not sent with the approval.
  const agree = page.getByRole('button', { name: '通过' })
  const [sent] = await Promise.all([page.waitForRequest(/flowApprover\/approve/), agree.dblclick()])
  expect(sent.postDataJSON()).toMatchObject({ approverStatus: 'YTG', approverFollow: '' })
  await expect(page.getByText('已同意')).toBeVisible()
  await expect(agree).toBeHidden()
  await page.goBack()
  await expect(waiting).toBeHidden()
  await page.getByRole('tab', { name: '已处理' }).click()
  await expect(page.getByRole('listitem').first()).toContainText('绿源汽修A&B店')

  await logIn('13800000001')
  await openAddress(page, `${driver}/batteryRegise`)
  await expectNotice(page, '未找到该门店', () =>
    page.getByRole('button', { name: '扫描门店卡' }).click(),
  )
})

test('an oil store is registered with its drums, each bound once', async ({ page, logIn }) => {
  await logIn('13800000002')
  await openAddress(page, `${driver}/storeRegise`)
  await page.getByLabel('单位名称').fill('顺达汽修')
  // An unreadable licence keeps the typed values.
  await page.route('**/getBusinessLicenseInfo', (route) =>
    route.fulfill({ json: { code: 200, data: { companyName: null, creditCode: null } } }),
  )
  await upload(page, '识别营业执照')
  await place(page, '老李修车铺')
  await upload(page, '添加图片')
  await expect(page.getByText('添加油桶')).toBeHidden()
  await page.getByRole('radio', { name: '废矿物油', exact: true }).click()
  await expect(page.getByText('900-214-08')).toBeVisible()
  await page.getByRole('radio', { name: '是' }).click()
  await page.getByRole('button', { name: '添加油桶' }).click()
  const sheet = page.getByRole('dialog', { name: /请选择油桶的/ })

  await page.getByRole('button', { name: /^SN/ }).first().click()
  await sheet.getByRole('button', { name: 'YT2026126' }).click()
  await expect(page.getByText('860000000001026')).toBeVisible()
  await page.getByLabel('备注').first().fill('后院')
  const submit = page.getByRole('button', { name: '点击提交' })
  await expectNotice(page, '请选择SN或者IMEI！', () => submit.click())

  await page.getByRole('button', { name: /^IMEI/ }).last().click()
  await sheet.getByRole('searchbox').fill('102')
  await sheet.getByRole('searchbox').press('Enter')
  await expectNotice(page, '请勿选择重复数据！', () =>
    sheet.getByRole('button', { name: '860000000001026' }).click(),
  )
  await sheet.getByRole('button', { name: '860000000001027' }).click()
  await page.getByRole('button', { name: '删除油桶1' }).click()
  await expect(page.getByLabel('备注')).toHaveValue('')
  await expectNotice(page, '至少保留一项！', () =>
    page.getByRole('button', { name: '删除油桶1' }).click(),
  )
  await submit.click()
  await page.getByRole('button', { name: '门店信息列表' }).click()
  await page.getByRole('button', { name: '顺达汽修' }).click()
  await expect(page.getByRole('button', { name: /^YT2026127/ })).toContainText('未满')
  await page.getByRole('tab', { name: '收油记录' }).click()
  await expect(page.getByText('暂无数据')).toBeVisible()
})

test('waste codes open preselected and can be removed one by one', async ({ page, logIn }) => {
  await logIn('13800000003')
  await page.goto('/desk/gallery#/codeSelect')
  await page.getByRole('button', { name: '已选两项' }).click()
  const sheet = page.getByRole('dialog', { name: '请选择代码' })
  await sheet.getByRole('button', { name: /243-001-31/ }).click()
  await sheet.getByRole('button', { name: '确认' }).click()
  await expect(page.getByRole('main').getByRole('paragraph')).toHaveText('900-214-08')

  await page.getByRole('button', { name: '综合危废' }).click()
  await expect(sheet.getByRole('listitem')).toHaveCount(4)
  await sheet.getByRole('checkbox').first().click()
  await expect(sheet.getByRole('listitem')).toHaveCount(2)
  await sheet.getByRole('button', { name: '取消' }).click()
  await expect(page.getByRole('main').getByRole('paragraph')).toHaveText('未选择')
})

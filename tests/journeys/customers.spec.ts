/*
 * These journeys drive the CRM customer pages in a browser and assert on the text a salesperson
 * sees. Most steps go through the interface, while the desk fixture slows chosen replies or opens
 * a session for a direct request. Within a journey each step builds on the last: a customer is
 * saved, found by search, given a visit, and the visit's result is then traced back to the
 * customer. Totals such as 14 and 15 are literals, so they hold only for the data the journey
 * starts from.
 */
import { expect, expectNotice, openAddress, test } from './fixtures'

const crm = '/pages/system/crm'

test('a salesperson registers a customer, plans a visit and records its result', async ({
  page,
  logIn,
}) => {
  await logIn('13800000006')
  await openAddress(page, `${crm}/customer/customerList`)
  await expect(page.getByText('查询结果：共14个')).toBeVisible()
  await page.getByRole('button', { name: '新增客户' }).click()
  // A locator is looked up again at each use, so this one constant serves the customer form, the
  // edit form, the visit plan and the visit result in turn.
  const save = page.getByRole('button', { name: '保存' })
  await save.click()
  await expect(page.getByRole('status')).toHaveText('客户名称不能为空！')
  await page.getByLabel('企业名称').fill('绿野A&B #5%实验室')
  await save.click()
  await expect(page.getByRole('status')).toHaveText('请填写手机号！')
  await page.getByLabel('手机号').fill('13900008888')
  await page.getByRole('button', { name: '定位', exact: true }).click()
  const map = page.getByRole('dialog', { name: '选择位置' })
  await map.getByRole('searchbox').fill('老李修车铺')
  await map.getByRole('searchbox').press('Enter')
  await map.getByRole('button', { name: '老李修车铺' }).click()
  await map.getByRole('button', { name: '确定' }).click()
  await expect(page.getByLabel('公司详细地址')).toHaveValue('建设路22号(老李修车铺)')
  await expect(page.getByText('北京市海淀区', { exact: true })).toBeVisible()
  // A double click stands for an impatient tap. The total must go from 14 to 15, so a second
  // submission that got through would show up as 16.
  await save.dblclick()
  await expect(page.getByText('共15个')).toBeVisible()

  // The term contains a space, `&`, `#` and `%`, which would cut or garble a query string if they
  // were not encoded. One hit shows that the whole term reached the search.
  await page.getByRole('searchbox').fill('A&B #5%')
  await page.getByRole('searchbox').press('Enter')
  await expect(page.getByText('共1个')).toBeVisible()
  await page.getByRole('heading', { name: '绿野A&B #5%实验室' }).click()
  await page.getByRole('button', { name: '修改' }).click()
  await page.getByLabel('职位/姓名').fill('采购 周敏')
  await page.getByLabel('密码').fill('secret')
  await save.click()
  await expect(page.getByText('采购 周敏').first()).toBeVisible()
  // A hidden check also passes when nothing has been rendered yet, so the new contact is awaited
  // first. Only then does the absence of the password mean anything.
  await expect(page.getByText('secret')).toBeHidden()

  await page.getByRole('button', { name: '新增拜访计划' }).click()
  await expect(page.getByRole('button', { name: /单位客户/ })).toContainText('绿野A&B #5%实验室')
  await expectNotice(page, '请选择拜访时间', () => save.click())
  await page.getByRole('button', { name: /拜访时间/ }).click()
  // The picker is confirmed untouched, which accepts the time it opens with.
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await save.dblclick()
  const visits = page.getByRole('tab', { name: '拜访记录' })
  await visits.click()
  await expect(page.getByRole('article')).toHaveCount(1)

  await openAddress(page, `${crm}/visitPlan/visitPlanList`)
  await page.getByRole('tab', { name: '未拜访' }).click()
  // The filter goes by customer name and not by tab. The same locator therefore proves that the
  // plan leaves the open tab after saving and turns up in the finished one.
  const plan = page.getByRole('article').filter({ hasText: '绿野A&B #5%实验室' })
  await plan.getByRole('button', { name: '添加结果' }).click()
  await page.getByRole('button', { name: /完成时间/ }).click()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expectNotice(page, '请先填写拜访记录!', () => save.click())
  await page.getByLabel('拜访记录').fill('约定下周签合同')
  await save.click()
  await expect(plan).toBeHidden()
  await page.getByRole('tab', { name: '已拜访' }).click()
  await expect(plan).toContainText('约定下周签合同')
  await plan.getByRole('button', { name: '查看结果' }).click()
  await expect(page.getByRole('listitem')).toHaveText(/约定下周签合同/)
  await page.goBack()
  // Two steps back must lead from the result through the visit list to the customer's page,
  // because `visits` is a tab there.
  await page.goBack()
  await visits.click()
  await expect(page.getByText('约定下周签合同')).toBeVisible()
})

test('a licence that is recognised late replaces nothing, and is shown before it is sent', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000006')
  await openAddress(page, `${crm}/customer/addCustomer`)
  await page.getByLabel('企业名称').fill('待识别')
  await page.getByLabel('手机号').fill('13900008888')
  // The delay of 1500 ms leaves time to type another name while the recognition is still running.
  await desk.post('faults', { path: 'getBusinessLicenseInfo', kind: 'slow', ms: 1500 })
  // The listener has to exist before the tap that opens the chooser, so the promise is stored here
  // and awaited only afterwards. Awaiting it on this line would block the test.
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '识别营业执照' }).click()
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (await choosing).setFiles('public/static/images/common/nodata.png')
  await expect(page.getByRole('button', { name: '正在上传' })).toBeVisible()
  // The name is changed only once the button shows an upload in progress, so the late reply meets
  // a field that has been edited in the meantime.
  await page.getByLabel('企业名称').fill('仁和汽修')
  const save = page.getByRole('button', { name: '保存' })
  // The first save ends in a request to check the recognised data. Only the second save, below, is
  // expected to post the customer.
  await expectNotice(page, '营业执照已识别，请核对后再提交', () => save.click())
  const code = await page.getByLabel('统一社会信用代码').inputValue()
  expect(code).toMatch(/^\w{18}$/)
  const posted = page.waitForRequest(/clientInfo$/)
  await save.click()
  // The request body must carry the name typed by hand together with the code that was readable in
  // the form, so nothing is sent that the user could not see.
  expect((await posted).postDataJSON()).toMatchObject({
    clientName: '仁和汽修',
    socialCreditCode: code,
  })
})

test('a producer cannot read the customers', async ({ desk, request }) => {
  // The token is used for a direct request, without any page. This tests the refusal by the server
  // itself and not merely a missing menu entry.
  const session = await desk.post<{ access_token: string }>('session', { userName: '13800000021' })
  const reply = await request.get('/prod-api/crmApp/clientInfo/4001', {
    headers: { Authorization: `Bearer ${session.access_token}` },
  })
  // The refusal is read from the `code` in the JSON body, and `data` must be null so that no
  // customer details come along with it.
  expect(await reply.json()).toMatchObject({ code: 403, data: null })
})

test('nearby customers show their distance in every tab', async ({ page, logIn }) => {
  await logIn('13800000006')
  await openAddress(page, `${crm}/customer/customerList`)
  const first = page.getByRole('article').first()
  await expect(first).toBeVisible()
  await page.getByRole('button', { name: '周边' }).click()
  await expect(first).toContainText(/\d\.\dkm/)
  await page.getByRole('tab', { name: '尚未合作' }).click()
  // The new total is awaited before the distance is checked; otherwise a card left over from the
  // previous tab could satisfy the check.
  await expect(page.getByText('共4个')).toBeVisible()
  await expect(first).toContainText(/\d\.\dkm/)
  await page.getByRole('button', { name: '全部' }).click()
  await expect(first).toBeVisible()
  await expect(first).not.toContainText('km')
})

test('a salesperson signs in once, with location and photo', async ({ page, logIn, desk }) => {
  const folder = '/pages/system/socialSources/salesperson/signIn'
  await logIn('13800000006')
  await openAddress(page, `${folder}/index`)
  await page.getByRole('searchbox').fill('海淀')
  await page.getByRole('searchbox').press('Enter')
  await expect(page.getByText('查询结果（4）')).toBeVisible()
  await page.getByRole('button', { name: '签到打卡' }).click()
  // The button tapped above and this one share a name. The locator is resolved after the page has
  // changed, so it then means the one that submits the form.
  const signIn = page.getByRole('button', { name: '签到打卡' })
  await expectNotice(page, '请先填写拜访对象', () => signIn.click())
  await page.getByRole('textbox', { name: '拜访对象' }).fill('顺达A&B车间')
  await expect(page.getByRole('main').getByText(/^北京市/)).toBeVisible()

  // The sign-in waits for a photo that is still uploading.
  await desk.post('faults', { path: 'oss/upload', kind: 'slow', ms: 400, times: 1 })
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: /添加照片|添加图片/ }).click()
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (await choosing).setFiles('public/static/images/common/nodata.png')
  // Both taps fall while the photo may still be uploading. The record opened below must
  // nevertheless contain the photo.
  await signIn.dblclick()
  await expect(page.getByText('查询结果（13）')).toBeVisible()
  await page.getByRole('article').filter({ hasText: '顺达A&B车间' }).click()
  await expect(page.getByRole('button', { name: '查看照片1' })).toBeVisible()
  // A finished sign-in is read-only: neither text fields nor the submit button remain.
  await expect(page.getByRole('textbox')).toHaveCount(0)
  await expect(signIn).toBeHidden()
})

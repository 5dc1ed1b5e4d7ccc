import type { Page } from '@playwright/test'
import type { Contract } from '../../src/api/crm/crmContractApi'
import { expect, expectNotice, openAddress, test } from './fixtures'
import { button, changeReplies, savedName } from './steps'

const manage = '/pages/system/crm/contractManage'
const reviews = '/pages/system/socialSources/common/reviewProcess'

const card = (page: Page, hasText: string) => page.getByRole('article').filter({ hasText }).first()
const pdf = (name: string) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF') })

async function pick(page: Page, field: RegExp, option: string) {
  await page.getByRole('button', { name: field }).click()
  await page.getByRole('dialog').getByText(option, { exact: true }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
}

async function upload(page: Page, text: string, names: string[]) {
  const choosing = page.waitForEvent('filechooser')
  await button(page, text).click()
  await (await choosing).setFiles(names.map(pdf))
}

async function confirm(page: Page, opinion?: string) {
  const dialog = page.getByRole('dialog')
  if (opinion) await dialog.getByLabel('审批意见').fill(opinion)
  await expectNotice(page, '提交成功', () => dialog.getByRole('button', { name: '确认' }).click())
}

test('a model contract is recognised, approved, archived and then allows its waste', async ({
  page,
  logIn,
  desk,
  request,
}) => {
  test.slow()
  async function figures() {
    const session = await desk.post<{ access_token: string }>('session', {
      userName: '13800000008',
    })
    const headers = { Authorization: `Bearer ${session.access_token}` }
    const read = async (path: string) => (await request.get(`/prod-api${path}`, { headers })).json()
    const ranks = (await read('/crmApp/contract/getPerformanceRank')).data as Record<
      string,
      number
    >[]
    const home = await request.post('/prod-api/crm/contract/getContractCount', { headers })
    // Early in January the salesperson has not signed anything yet.
    const { count = 0, money = 0 } =
      ranks.find((row) => String(row['salesmanName']) === '孙晓明') ?? {}
    return { count, money, total: (await home.json()).data.contractTotal as number }
  }
  async function orderSolvent() {
    await logIn('13800000003')
    await openAddress(page, '/pages/system/socialSources/driver/zhwfRegise')
    await page.getByRole('button', { name: /公司名称/ }).click()
    await button(page, '仁和医院检验中心').click()
    await page.getByRole('button', { name: /废物名称/ }).click()
    await page.getByRole('button', { name: /废有机溶剂/ }).click()
  }
  const before = await figures()

  await logIn('13800000006')
  await openAddress(page, `${manage}/contractList`)
  await button(page, '新增合同').click()
  await expectNotice(page, '必填项不能为空！', () => button(page, '保存').click())
  await pick(page, /合同对象类型/, '工业企业')
  await expect(page.getByLabel('合同编号')).toHaveValue(/^HT\d{10}$/)
  await pick(page, /^客户 /, '仁和医院检验中心')
  await page.getByLabel('统一社会信用代码').fill('91110105MA0200002X')
  await page.route(/oss\/upload/, (route) => void setTimeout(() => void route.continue(), 1000), {
    times: 1,
  })
  await upload(page, '上传识别合同', ['合同 A&B.pdf'])
  // Typed while the file is on its way.
  await page.getByLabel('联系人').fill('林小涛')
  await expect(page.getByLabel('成交金额')).toHaveValue('36000')
  await expect(page.getByLabel('联系人')).toHaveValue('林小涛')
  await page.getByLabel('成交金额').fill('50000')
  await page.getByRole('checkbox', { name: /培训/ }).click()
  await page.getByRole('tab', { name: '危废信息' }).click()
  await pick(page, /危废类别/, 'HW06废有机溶剂与含有机溶剂废物')
  await expectNotice(page, '危废信息必填项不能为空！', () => button(page, '保存').click())
  await pick(page, /危废代码/, '900-404-06')
  await button(page, '保存').click()
  await expect(page.getByText('是否确认新增？')).toBeVisible()
  await button(page, '确认').click()
  await expect(page.getByText('共13个')).toBeVisible()
  await expect(card(page, '仁和医院')).toContainText('审批中')
  expect(await figures()).toEqual(before)
  await orderSolvent()
  await expect(page.getByText('该危废未签约，请先去创建合同。')).toBeVisible()

  for (const approver of ['13800000008', '13800000009']) {
    await logIn(approver)
    await openAddress(page, `${reviews}/index`)
    await button(page, '合同审批').click()
    // A reason outlives a tap on the wrong button.
    for (const [name, opinion] of [
      ['驳回', ''],
      ['通过', '已同意'],
      ['驳回', '缺少附件'],
    ] as const) {
      await card(page, '仁和医院').getByRole('button', { name }).click()
      await expect(page.getByLabel('审批意见')).toHaveValue(opinion)
      if (!opinion) await page.getByLabel('审批意见').fill('缺少附件')
      await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
    }
    await card(page, '仁和医院').getByRole('button', { name: '通过' }).click()
    await expect(page.getByLabel('审批意见')).toHaveValue('已同意')
    await confirm(page)
    await expect(card(page, '仁和医院')).toBeHidden()
  }
  expect(await figures()).toMatchObject({
    count: before['count']! + 1,
    money: before['money']! + 50000,
    total: before.total + 1,
  })

  await page.getByRole('tab', { name: '已处理' }).click()
  await card(page, '仁和医院').getByRole('heading').click()
  await desk.post('faults', { path: 'oss/upload', kind: 'garbage', times: 1 })
  const archived = page.waitForResponse(/uploadSeal/)
  await upload(page, '上传附件', ['盖章 #1.pdf', '盖章 #2.pdf'])
  await archived
  const archivedAgain = page.waitForRequest(/uploadSeal/)
  await button(page, '重新上传').click()
  expect((await archivedAgain).postDataJSON().attachmentlist).toHaveLength(2)
  for (const name of ['盖章 #2.pdf', '合同 A&B.pdf']) {
    expect(await savedName(page, () => button(page, name).click())).toBe(name)
  }

  await logIn('13800000006')
  await openAddress(page, `${manage}/extraServiceContract`)
  await card(page, '仁和医院').getByRole('button', { name: '上报完成情况' }).click()
  await button(page, '设为已完成').dblclick()
  await expect(card(page, '培训')).toContainText('已完成')
  await expect(button(page, '设为已完成')).toBeHidden()
  await page.goBack()
  await expect(card(page, '仁和医院')).toContainText(/完成数量\s*1\s*未完成数量\s*0/)

  await orderSolvent()
  await expect(page.getByRole('button', { name: /废物名称/ })).toContainText('废有机溶剂')
})

test("the number in a contract's file replaces one generated meanwhile", async ({
  page,
  logIn,
}) => {
  await logIn('13800000006')
  await openAddress(page, `${manage}/addContract`)
  await changeReplies<Contract>(page, /getFileContentApp/, ([read]) => {
    read!.contractCode = '采-2026-7'
  })
  let goOn = () => {}
  await page.route(/oss\/upload/, (route) => void (goOn = () => void route.continue()))
  await Promise.all([
    page.waitForRequest(/oss\/upload/),
    upload(page, '上传合同附件', ['合同.pdf']),
  ])
  await pick(page, /合同对象类型/, '工业企业')
  await expect(page.getByLabel('合同编号')).toHaveValue(/^HT/)
  goOn()
  await expect(page.getByLabel('合同编号')).toHaveValue('采-2026-7')
})

test('a salesperson withdraws a contract, edits it and resubmits it', async ({ page, logIn }) => {
  await logIn('13800000006')
  await openAddress(page, `${reviews}/crm/contractApproval`)
  await card(page, '清源水质').getByRole('heading').click()
  await page.getByRole('tab', { name: '危废信息' }).click()
  await expect(page.getByText('审批进度')).toBeHidden()
  await expectNotice(page, '撤回成功！', () => button(page, '撤回').dblclick())
  await expect(page.getByAltText('已撤回')).toBeVisible()
  await button(page, '修改').click()
  await expect(page.getByRole('button', { name: /^客户 / })).toBeDisabled()
  await page.getByLabel('成交金额').fill('0')
  // A wrong type and a wrong file, both taken back, leave the stored salesman and file.
  await pick(page, /合同对象类型/, '处置单位')
  await upload(page, '上传合同附件', ['别的.pdf'])
  await button(page, '删除别的.pdf').click()
  await pick(page, /合同对象类型/, '工业企业')
  await page.getByRole('tab', { name: '危废信息' }).click()
  for (const name of ['按实际生产量而定', '随市场价格而定']) {
    const follows = page.getByRole('switch', { name }).first()
    await follows.click()
    await expect(follows).toBeChecked()
    await follows.click()
  }
  const saved = page.waitForRequest((one) => one.method() === 'PUT')
  await expectNotice(page, '修改合同成功', () => button(page, '保存').dblclick())
  const body = (await saved).postDataJSON() as Contract
  expect(body.salesmanId).toBeTruthy()
  expect(body.fileList).toHaveLength(1)
  expect(body.fileList![0]!.imgName).not.toBe('别的.pdf')
  expect(body.utilizeDisposalWasteList![0]).toMatchObject({
    annualOutput: 2.5,
    yearYieldUnit: '吨',
    disposalPrice: 4800,
    disposalPriceUnit: '元/吨',
  })
  await expect(page.getByAltText('待处理')).toBeVisible()
  await page.goBack()
  await expect(card(page, '清源水质')).toContainText('待审核')
})

test("a collector's contract is read, approved and then offered as a PDF", async ({
  page,
  logIn,
}) => {
  await logIn('13800000004')
  await openAddress(page, `${reviews}/crm/contractApproval`)
  await card(page, 'HSFY').getByRole('heading').click()
  await expect(page.getByText(/^\d{6}\*+\w{4}$/)).toBeVisible()
  await button(page, '查看').click()
  await expect(page).toHaveURL(/userContract.*showType=FY/)
  await page.goBack()
  await button(page, '确认').click()
  await confirm(page)
  await expect(page.getByText('暂无数据')).toBeVisible()

  await logIn('13800000008')
  await openAddress(page, `${reviews}/crm/contractApprovalDetails?id=6504`)
  await expect(page.getByAltText('已完成')).toBeVisible()
  const name = await savedName(page, () => button(page, '下载合同').click())
  expect(name).toMatch(/-废矿物油合同\.pdf$/)
  await openAddress(page, '/pages/system/socialSources/adminRole/driverManage')
  await expect(card(page, name.split('-')[0]!)).toContainText('已完成')
})

test("a collector's contract shows its new state after a withdrawal", async ({ page, logIn }) => {
  await logIn('13800000008')
  await openAddress(page, `${reviews}/crm/contractApprovalDetails?id=6504`)
  await button(page, '撤回').click()
  await expect(page.getByAltText('已撤回')).toBeVisible()
  await expect(page.getByText('回收人员信息')).toBeVisible()
  await expect(button(page, '撤回')).toBeHidden()
})

test('warnings are narrowed by level, and hauls need a customer code', async ({ page, logIn }) => {
  const cards = page.getByRole('article')
  await logIn('13800000006')
  await openAddress(page, `${manage}/contractWarnning`)
  await expect(cards).toHaveCount(3)
  await page.getByRole('button', { name: /三级预警/ }).click()
  await expect(cards).toHaveText([/科达仪器厂.*三级.*20\s*天/])

  await openAddress(page, `${manage}/invoiceWarnning`)
  await page.getByRole('button', { name: /正常/ }).click()
  await expect(page.getByRole('button', { name: /预警总数/ })).toContainText('3')
  await page.getByRole('searchbox').fill('仁和')
  await page.getByRole('button', { name: /逾期/ }).click()
  await expect(cards).toHaveText([/仁和医院检验中心.*逾期/])

  await openAddress(page, `${manage}/contractList?searchKey=宏达`)
  await button(page, '拉运记录').click()
  await expect(cards.first()).toContainText(/产废单位\s*宏达精密机械有限公司/)
  await page.goBack()
  await page.getByRole('searchbox').fill('盛世')
  await page.getByRole('searchbox').press('Enter')
  await card(page, '盛世').getByRole('button', { name: '拉运记录' }).click()
  await expect(page.getByText('暂无数据')).toBeVisible()
})

test('a worker request is rejected, corrected and approved four times', async ({ page, logIn }) => {
  test.slow()
  async function decide(account: string, action: string, opinion: string) {
    await logIn(account)
    await openAddress(page, `${reviews}/temporaryWorker`)
    await card(page, '夜间装车').getByRole('heading').click()
    await button(page, action).click()
    await confirm(page, opinion)
  }

  await logIn('13800000006')
  await openAddress(page, `${reviews}/temporaryWorker`)
  await page.getByRole('tab', { name: '已发起' }).click()
  await button(page, '新增用工申请').click()
  await page.getByPlaceholder('请填写用工事由').fill('夜间装车')
  await expectNotice(page, '请先填写用工类型!', () => button(page, '提交并发起审批').click())
  const typed = { 用工类型: '装卸', 用工人数: '2', 用工时长: '3小时', 用工费用预算: '0' }
  for (const [label, text] of Object.entries(typed)) await page.getByLabel(label).fill(text)
  await page.getByText('是', { exact: true }).click()
  await button(page, '提交并发起审批').dblclick()
  await expect(page.getByRole('article').filter({ hasText: '夜间装车' })).toHaveCount(1)

  await decide('13800000007', '驳回', '请填写预算')
  await logIn('13800000006')
  await openAddress(page, `${reviews}/temporaryWorker`)
  await card(page, '夜间装车').getByRole('button', { name: '修改' }).click()
  await page.getByLabel('用工费用预算').fill('450')
  await expectNotice(page, '提交成功', () => button(page, '提交并重新发起审批').click())

  for (const account of ['07', '09', '13', '12'])
    await decide(`138000000${account}`, '通过', '同意')
  await expect(page.getByRole('tab', { name: '已处理' })).toBeVisible()
  await page.getByRole('tab', { name: '已处理' }).click()
  await expect(card(page, '夜间装车')).toContainText(/已完成.*450 元/)
  await card(page, '夜间装车').getByRole('heading').click()
  await expect(page.getByText(/是否包含个人所得税\s*是/)).toBeVisible()
})

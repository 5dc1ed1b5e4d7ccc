import { expect, openAddress, test } from './fixtures'

test('oil by the drum, from a scanned store card to the national system', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000002')
  await desk.post('driver/ready', { userName: '13800000002' })
  await desk.post('phone', { codes: ['MD20263002'] })
  await page.getByRole('button', { name: '扫一扫' }).click()
  await expect(page.getByLabel('经办人')).toHaveValue('王秀兰')
  await page.getByLabel('数量').fill('3')
  await page.getByLabel('单价').fill('12.5')
  await expect(page.getByText('0.54吨').first()).toBeVisible()
  await expect(page.getByText('37.5元')).toBeVisible()
  await page.getByRole('button', { name: '确认并报送国家平台' }).click()
  await expect(page.getByRole('heading', { name: '新增联单上报' })).toBeVisible()

  // The form beneath is reset, and the next order is complete.
  await page.getByRole('button', { name: '返回' }).click()
  await page.getByRole('button', { name: '离开' }).click()
  await expect(page.getByLabel('数量')).toHaveValue('')
  await page.getByRole('button', { name: /门店名称/ }).click()
  await page.getByRole('button', { name: '恒通汽配批发部' }).click()
  await page.getByLabel('数量').fill('2')
  await page.getByRole('button', { name: '确认并报送国家平台' }).click()
  await expect(page.getByRole('heading', { name: '新增联单上报' })).toBeVisible()
  type Order = { generationOrderVoList: { wasteId: string; weight: number }[] }
  const [second, first] = await desk.get<Order[]>('orders')
  expect(second!.generationOrderVoList).toMatchObject([{ wasteId: '8002', weight: 0.36 }])
  expect(first!.generationOrderVoList).toMatchObject([{ wasteId: '8002', weight: 0.54 }])
})

test('mixed waste: an unsigned one is refused, two lines go straight to the store', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000003')
  await desk.post('driver/ready', { userName: '13800000003' })
  await openAddress(page, '/pages/system/socialSources/driver/zhwfRegise')
  await page.getByRole('button', { name: /废物名称/ }).click()
  await expect(page.getByText('请先填写公司信息')).toBeVisible()

  await page.getByRole('button', { name: /公司名称/ }).click()
  await page.getByRole('button', { name: '仁和医院检验中心' }).click()
  await page.getByRole('button', { name: /废物名称/ }).click()
  const wastes = page.getByRole('dialog', { name: '请选择' })
  await wastes.getByRole('button', { name: /废有机溶剂/ }).click()
  await expect(page.getByText('该危废未签约，请先去创建合同。')).toBeVisible()
  await wastes.getByRole('button', { name: /实验室废液/ }).click()
  await page.getByLabel('重量').fill('1.5')
  await page.getByLabel('处置价格').fill('300')

  await page.getByRole('button', { name: '添加废物信息' }).click()
  await page.getByRole('button', { name: '提交订单' }).click()
  await expect(page.getByText('请先填写【危废信息2】的【废物名称】')).toBeVisible()
  await page
    .getByRole('button', { name: /废物名称/ })
    .last()
    .click()
  await wastes.getByRole('button', { name: /实验室废液/ }).click()
  await page.getByLabel('重量').last().fill('0.25')
  await page.getByLabel('处置价格').last().fill('80')
  await expect(page.getByText('1.75吨')).toBeVisible()
  await expect(page.getByText('380元')).toBeVisible()
  await page.getByRole('button', { name: '提交订单' }).click()
  await expect(page.getByRole('heading', { name: '请向门店出示二维码' })).toBeVisible()
})

test('mixed waste: the foot sums the prices of a stored order', async ({ page, logIn }) => {
  await logIn('13800000003')
  const generationOrderVoList = [
    { weight: '1.5', wastePrice: '300.00', totalMoney: null },
    { weight: 0.25, wastePrice: 80 },
  ]
  await page.route(/cfGetInfo/, (route) =>
    route.fulfill({ json: { code: 200, data: { id: 1, generationOrderVoList } } }),
  )
  await openAddress(page, '/pages/system/socialSources/driver/zhwfRegise?orderId=1')
  await expect(page.locator('.frame-foot').last()).toContainText(/1\.75\s*吨.*380\s*元/)
})

test('an order that is accepted without data cannot be sent again', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000002')
  await desk.post('driver/ready', { userName: '13800000002' })
  await openAddress(page, '/pages/system/socialSources/driver/oilRegise?unitCode=MD20263002')
  await expect(page.getByLabel('经办人')).toHaveValue('王秀兰')
  await page.getByLabel('数量').fill('3')
  await page.route('**/socialSource/add', (route) => route.fulfill({ json: { code: 200 } }))
  const submit = page.getByRole('button', { name: '确认并报送国家平台' })
  await submit.click()
  await expect(page.getByText('已提交，请勿重复提交')).toBeVisible()
  await expect(submit).toBeDisabled()
  await page.getByLabel('数量').fill('4')
  await expect(submit).toBeEnabled()

  // Nor is one entered again because the national system gave no link for it.
  const json = { code: 200, data: { orderId: '1' } }
  await page.route('**/socialSource/add', (route) => route.fulfill({ json }))
  await submit.click()
  await expect(page.getByRole('alertdialog')).toContainText('订单已提交，请勿重复提交！')
})

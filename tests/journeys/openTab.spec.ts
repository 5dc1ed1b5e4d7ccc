import { expect, openAddress, test } from './fixtures'
import { cards, openTab, top } from './steps'

const plant = '/pages/system/recovery'

for (const { path, tab, label } of [
  { path: 'index/outWarehouseInfo/index', tab: '待出库', label: '出库重量' },
  { path: 'work/otherWaste/weighingConfirmation/index', tab: '待发起', label: '偏差说明' },
]) {
  test(`a tap on the open tab keeps the tick and ${label}`, async ({ page, logIn }) => {
    await logIn('13800000041')
    await openAddress(page, `${plant}/${path}`)
    await openTab(page, tab)
    const card = cards(page).first()
    await card.getByLabel(label).fill('0.125')
    await card.getByRole('checkbox').click()

    await top(page).getByRole('tab', { selected: true }).tap()
    await expect(card.getByLabel(label)).toHaveValue('0.125')
    await expect(card.getByRole('checkbox')).toBeChecked()
  })
}

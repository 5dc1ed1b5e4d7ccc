/*
 * Changes what the signed-in user is currently acting as: role, company, warehouse or vehicle.
 * Each change is checked against the user's own permits or the vehicle's state and then written
 * straight to the shared user record, where later requests read it. The first entry in `roles` is
 * the acting role, so switching means reordering that list. Confirming a new bank card works on
 * the same record.
 */
import type { Api } from '../core/api'
import { refuse } from '../core/engine'
import type { Account } from '../records/accounts'
import { staffOf } from '../records/staff'
import { vehicleOf, vehicles, vehiclesFor } from '../records/vehicles'

function act(user: Account, role: unknown): void {
  if (!user.roles.includes(String(role))) refuse('您没有该角色的权限')
  // Moves the chosen role to the front and keeps the others in order: choosing c from a, b, c
  // gives c, a, b.
  user.roles = [String(role), ...user.roles.filter((key) => key !== role)]
}

/** Switching role, company, warehouse or vehicle; the user record and menus update immediately. */
export default function switchingArea(api: Api): void {
  api.post('/system/user/changeRole', ({ body, user }) => act(user, body['roleKey']))
  api.put('/system/role/cutRole', ({ body, user }) => act(user, body['roleKey']))

  api.get('/system/companyPermit/getCompanyPermit', ({ user }) =>
    user.companyPermits.map(({ companyId, companyName }) => ({ companyId, companyName })),
  )
  api.post('/system/company/changeCompany', ({ body, user }) => {
    const permit =
      user.companyPermits.find((one) => one.companyId === body['companyId']) ??
      refuse('您没有该公司的权限')
    // The roles are split off so that they do not end up inside the user's company.
    const { roles, ...company } = permit
    user.company = company
    // A permit without roles leaves the current ones in place. The list is copied so that the
    // permit and the user do not share one array.
    if (roles) user.roles = [...roles]
  })

  api.get('/system/warehousePermit/getWarehousePermit', ({ user }) => user.warehousePermits)
  api.post('/system/warehousePermit/changeWarehouse', ({ body, user }) => {
    const permit =
      user.warehousePermits.find((one) => one.warehouseId === body['warehouseId']) ??
      refuse('您没有该仓库的权限')
    user.warehouseId = permit.warehouseId
  })

  // A user without a staff entry or vehicle gets undefined fields, not an error.
  api.get('/biz/driverInfo/cutRoleGetDriver', ({ user }) => ({
    id: staffOf(user)?.id,
    personnelType: staffOf(user)?.personnelType,
    carId: vehicleOf(user.carNum)?.id,
  }))
  api.get('/biz/carDriver/cutRoleGetCarList', ({ query }) =>
    vehiclesFor(query['accountType']).map(({ id, carNum, companyName }) => ({
      id,
      carNum,
      companyName,
    })),
  )
  api.post('/biz/carDriver/cutCar', ({ body, user }) => {
    const vehicle = vehicles.get(body['id'])
    if (vehicle.carState !== '0') refuse('该车辆已停用')
    user.carNum = vehicle.carNum
  })

  api.get('/biz/socialSourceRole/bankCardDriverVerify', ({ query, user }) => {
    // Only the card's owner can confirm, and only while a new card is waiting.
    if (query['userId'] !== user.id || !user.newCard) refuse('没有待确认的银行卡')
    Object.assign(user, user.newCard)
    // Clearing the pending card makes a second confirmation fail.
    user.newCard = undefined
  })
}

import { Role } from '../../../src/utils/roles'
import type { Api } from '../core/api'
import { filter, page, refuse, type Values } from '../core/engine'
import type { Account } from '../records/accounts'
import { settle } from '../records/messages'
import { isRunning, ordersOn } from '../records/orderTracks'
import { checkOffice, cityCodeOf, cityNameOf, managerOf } from '../records/staff'
import { storeTour, tracks } from '../records/tracks'
import {
  accountsOn,
  collectionVehicles,
  crewOf,
  ownerFields,
  type Vehicle,
  vehicleOf,
  vehicleOwners,
  vehicles,
} from '../records/vehicles'

const requiredFields = [
  'approvedDriveModel',
  'carNum',
  'carLoadCapacity',
  'insuranceValidityStart',
  'insuranceValidityEnd',
  'annualReviewTime',
  'imageDriving',
  'imageOperation',
] as const
const privateOwnerFields = ['driver', 'driverIdCard', 'driverPhone'] as const

function required<K extends string>(body: Values, keys: readonly K[]) {
  const entries = keys.map((key) => [key, String(body[key] ?? '') || refuse('车辆信息不完整')])
  return Object.fromEntries(entries) as Record<K, string>
}

function checkedFields(body: Values, stored?: Vehicle) {
  const owner =
    vehicleOwners.find((one) => one.companyId === String(body['transportCompanyId'])) ??
    refuse('车辆归属不存在')
  const fields = {
    ...ownerFields(owner),
    ...required(body, requiredFields),
    carState: String(body['carState'] ?? stored?.carState ?? '0'),
    ...(owner.contract === 0 ? required(body, privateOwnerFields) : {}),
  }
  if ((vehicleOf(fields.carNum) ?? stored) !== stored) refuse('该车牌号已存在')
  if (fields.insuranceValidityEnd < fields.insuranceValidityStart) refuse('保险有效期不正确')
  return fields
}

function readBack(vehicle: Vehicle) {
  const bound = accountsOn(vehicle)
  const { drivers, escorts } = crewOf(vehicle)
  const isOnRoad = isRunning(vehicle.carNum)
  const driversName = drivers.length
    ? drivers.map((one) => one.driver)
    : bound.map((user) => user.nickName)
  return {
    ...vehicle,
    userId: bound[0]?.id ?? '0',
    cityName: cityNameOf(vehicle.cityCode),
    licenseCode: vehicle.roadTransportLicenseNumber,
    departureStatus: isOnRoad ? '运输中' : '空闲中',
    driverName: driversName[0],
    patcher: escorts[0]?.driver ?? (isOnRoad ? ordersOn(vehicle.carNum)[0]?.patcher : null),
    driversName,
  }
}

function managedVehicle(id: unknown, user: Account): Vehicle {
  checkOffice(user, [Role.businessManager])
  return collectionVehicles().find((one) => one.id === String(id)) ?? refuse('数据不存在')
}

function rebind(vehicle: Vehicle, carNum: string): void {
  for (const user of accountsOn(vehicle)) user.carNum = carNum
}

/** The collection business's register of vehicles. */
export default function vehicleArea(api: Api): void {
  const base = '/biz/carDriver'

  api.get('/system/company/trackingList', () => vehicleOwners)

  api.get(`${base}/societyList`, ({ query, user }) => {
    checkOffice(user)
    const rows = filter(collectionVehicles().map(readBack), query, {
      carState: 'is',
      approvedDriveModel: 'is',
      carNum: 'has',
      driverName: ['driversName', 'has'],
      cityCode: 'is',
    })
    return page(rows, query)
  })

  api.get(`${base}/societyGetInfo/:id`, ({ params, user }) => {
    const vehicle = vehicles.get(params['id'])
    if (vehicle.companyId !== user.company.companyId) refuse('无权查看该数据！')
    return readBack(vehicle)
  })

  api.post(`${base}/societyAdd`, ({ body, user }) => {
    checkOffice(user, [Role.businessManager])
    if (!Array.isArray(body) || !body.length) refuse('请填写车辆信息')
    for (const given of body as Values[]) {
      const { carNum } = vehicles.add({
        ...checkedFields(given),
        companyId: user.company.companyId,
        cityCode: cityCodeOf(user),
        carNumHang: '',
        carModel: '',
        isInRepair: false,
        crewIds: [],
      })
      // A new vehicle's GPS unit reports at once.
      tracks.add(storeTour(carNum, 0.1))
    }
  })

  api.put(`${base}/societyUpdate`, ({ body, user }) => {
    const vehicle = managedVehicle(body['id'], user)
    const fields = checkedFields(body, vehicle)
    if (accountsOn(vehicle).length && fields.approvedDriveModel !== vehicle.approvedDriveModel) {
      refuse('该车辆已绑定账号，不能修改车型')
    }
    rebind(vehicle, fields.carNum)
    Object.assign(vehicle, fields)
    settle(vehicle.id)
  })

  for (const [action, state] of [
    ['societyStart', '0'],
    ['carBlock', '1'],
  ] as const) {
    api.put(`${base}/${action}/:id`, ({ params, user }) => {
      managedVehicle(params['id'], user).carState = state
    })
  }

  api.delete(`${base}/removeCar/:id`, ({ params, user }) => {
    const vehicle = managedVehicle(params['id'], user)
    rebind(vehicle, '')
    vehicles.remove(vehicle.id)
    settle(vehicle.id)
  })

  api.post(`${base}/carMigration`, ({ body, user }) => {
    const vehicle = managedVehicle(body['id'], user)
    vehicle.cityCode = managerOf(body['managerId']).cityCode
    rebind(vehicle, '')
  })
}

import { Role } from '../../../src/utils/roles'
import type { Api, Call } from '../core/api'
import { filter, page, refuse } from '../core/engine'
import { requireRole } from '../records/partners'
import type { Staff } from '../records/staff'
import { crewOf, type Vehicle, vehiclesOfCompany } from '../records/vehicles'

const papersOf = ({ licenseValidityPeriod, professionalValidityPeriod }: Staff) => ({
  licenseValidityPeriod: licenseValidityPeriod || null,
  professionalValidityPeriod: professionalValidityPeriod || null,
})

function carRow(car: Vehicle) {
  const { drivers, escorts } = crewOf(car)
  return {
    id: car.id,
    carNum: car.carNum,
    carNumber: car.carNum,
    carNumHang: car.carNumHang || null,
    carModel: car.carModel,
    carLoadCapacity: car.carLoadCapacity,
    annualReviewTime: car.annualReviewTime,
    approvedDriveModel: car.carNumHang ? 'A2' : 'B2',
    insuranceValidityPeriod: car.insuranceValidityEnd,
    driver: drivers.map((one) => one.driver).join(','),
    driverList: drivers.map((one) => ({
      driver: one.driver,
      driverPhone: one.driverPhone,
      userId: one.userId,
      ...papersOf(one),
    })),
    supercargoList: escorts.map((one) => ({
      supercargo: one.driver,
      supercargoPhone: one.driverPhone,
      ...papersOf(one),
    })),
  }
}

/** The company's cars that fit the query; `queryLimit` leaves out those in repair. */
function carsOf({ user, query }: Call) {
  requireRole(user, Role.carrierAdmin, Role.dispatcher, Role.transportDriver)
  const cars = vehiclesOfCompany(user.company.companyId).filter(
    (car) => !(query['queryLimit'] === 'true' && car.isInRepair),
  )
  return filter(cars.map(carRow), query, { id: 'is', carNumber: 'has', driver: 'has' })
}

/** A transport company's cars with their crews. */
export default function carrierCarArea(api: Api): void {
  const root = '/biz/app/carDriver'

  api.get('/biz/carDriver/list', (call) => page(carsOf(call), call.query))
  api.get(`${root}/getList`, carsOf)
  api.get(`${root}/getCarInfoListByDriver`, carsOf)
  api.get(`${root}/getInfoListByDriver`, (call) => {
    const [car] = carsOf({ ...call, query: { id: call.query['id'] ?? refuse('请选择车辆') } })
    return car ?? refuse('数据不存在')
  })
  api.get(`${root}/getDriverSupercargoList`, (call) => {
    const cars = carsOf(call)
    return {
      driverList: cars.flatMap((car) => car.driverList),
      supercargoList: cars.flatMap((car) => car.supercargoList),
    }
  })
}

import type { HaulStart, NewPickup, Pickup } from '../../../src/api/driver/tripartiteTransferApi'
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import { filter, move, newId, page, pick, refuse, round, when } from '../core/engine'
import type { Account } from '../records/accounts'
import {
  amountsOf,
  dayCode,
  haulDestination,
  receiptMoves,
  wasteFields,
} from '../records/haulOrders'
import {
  departedVehicles,
  hauls,
  pickups,
  type StoredHaul,
  vehicleFields,
} from '../records/pickups'
import { collectorRoles } from '../records/staff'
import {
  depot,
  distanceOf,
  durationText,
  pointsOf,
  type Position,
  timeOf,
  tracks,
} from '../records/tracks'
import { vehiclesOf } from '../records/vehicles'

const pickupsOf = (user: Account) => pickups.rows.filter((one) => one.driverId === user.id)
const haulsOf = (user: Account) => hauls.rows.filter((one) => one.driverId === user.id)
const loadsOf = (haul: StoredHaul) => pickups.rows.filter((one) => one.ysCode === haul.id)

const byId = <T extends { id: string }>(rows: T[], id: unknown) =>
  rows.find((one) => one.id === String(id)) ?? refuse('数据不存在')

const contains = (keyword: unknown, ...texts: string[]) =>
  texts.some((text) => text.includes(String(keyword ?? '')))

function summaryOf(haul: StoredHaul) {
  const track = tracks.get(haul.id)
  const { carNum, startTime, endTime } = track
  const [hsLng, hsLat] = haul.destination
  return {
    ysCode: haul.id,
    status: endTime ? 'YWC' : 'YS',
    carNum,
    driver: haul.driver,
    date: startTime.slice(0, 10),
    startTime,
    endTime,
    dateStr: endTime && durationText(timeOf(endTime) - timeOf(startTime)),
    distance: distanceOf(track),
    hsCompanyName: haul.hsCompanyName,
    childList: loadsOf(haul)
      .toReversed()
      .map((one) => ({
        cfCompanyName: one.genCompanyName,
        // Waste is registered beforehand, and picked up when its haul starts.
        cfDateTime: startTime,
        hsLat,
        hsLng,
      })),
  }
}

/** A collection vehicle's departure, its pickups and its hauls. */
export default function pickupArea(open: Api): void {
  const api = restricted(open, ({ role }) =>
    isOneOf(role, [...collectorRoles, Role.transportDriver, Role.admin]),
  )
  const path = '/biz/tripartiteCompany1'
  const ownPlate = (user: Account, plate: unknown) =>
    vehiclesOf(user).find((one) => one.carNum === plate)?.carNum ?? refuse('车辆不存在')

  api.get(`${path}/getCarNumber`, ({ user }) =>
    vehiclesOf(user).map(({ carNum }) => ({ carNum, driver: user.nickName })),
  )

  api.get(`${path}/depart`, ({ query, user }) => {
    const carNum = ownPlate(user, query['trackCarNumber'])
    const departed = departedVehicles.find(user.id)
    if (departed) departed.carNum = carNum
    else departedVehicles.add({ id: user.id, carNum })
  })

  // Tracks are simulated, so a point is only checked.
  api.post('/biz/carTracks', ({ body, user }) => {
    ownPlate(user, body['plateNum'])
    if (!Number(body['longitude']) || !Number(body['latitude'])) refuse('经纬度不能为空')
  })

  api.post(path, ({ body, user }) => {
    const { carNum } = departedVehicles.find(user.id) ?? refuse('请先发车后再登记')
    const given = body as unknown as NewPickup
    const load = given.generationOrder
    if (!given.name || !load) refuse('必填项不能为空！')
    const waste = wasteFields(load.wasteId)
    pickups.add({
      ...vehicleFields(user, carNum),
      ...waste,
      ...amountsOf(load),
      wasteName: load.wasteAliasName || waste.wasteName,
      generationId: newId(),
      genCode: dayCode('RK'),
      genCompanyName: given.name,
      ...(given.longitude && { position: [+given.longitude, +given.latitude] as Position }),
      province: given.province,
      city: given.city,
      district: given.district,
      address: given.address,
      contact: given.contact,
      contactPhone: given.contactPhone,
      sceneImgUrl: given.sceneImgUrl ?? '',
      licenseNumber: given.licenseNumber,
      businessImgUrl: given.businessImgUrl,
      packType: load.packType,
      packTypeRemark: load.packTypeRemark,
      packQuantity: load.packQuantity,
      remark: load.remark,
      payStatus: 0,
      receiptStatus: 'YL',
      hsCompanyName: '',
      trackingCompanyName: '',
      createTime: when(),
    })
  })

  api.get(`${path}/tripartiteList`, ({ query, user }) => {
    const found = pickupsOf(user).filter((one) =>
      contains(query['queryCode'], one.genCompanyName, one.genCode, one.trackCarNumber, one.driver),
    )
    return page(filter(found, query, { receiptStatus: 'is' }), query)
  })

  api.get(`${path}/getTripartiteInfo`, ({ query, user }) => byId(pickupsOf(user), query['id']))

  api.put(`${path}/alterUnit`, ({ body, user }) => {
    const pickup = byId(pickupsOf(user), body['id'])
    if (pickup.receiptStatus === 'YQR') refuse('已入库的登记不能修改')
    Object.assign(
      pickup,
      pick<Pickup, keyof Pickup>(body, [
        'contact',
        'contactPhone',
        'packType',
        'packTypeRemark',
        'packQuantity',
        'remark',
      ]),
    )
  })

  api.put(`${path}/affirmUnit`, ({ body, user }) => {
    const { companyId, branchId, generationIds } = body as Partial<HaulStart>
    const unit = haulDestination(companyId, branchId)
    const loads = (generationIds ?? []).map(
      (id) =>
        pickupsOf(user).find((one) => one.generationId === id && one.receiptStatus === 'YL') ??
        refuse('所选登记不是待拉运状态'),
    )
    const { trackCarNumber: carNum } = loads[0] ?? refuse('请先选中数据！')
    const { hsCompanyName, hsAddress } = unit
    const destination: Position = [
      +(unit.pointLongitude || unit.hsLongitude),
      +(unit.pointLatitude || unit.hsLatitude),
    ]
    const id = dayCode('YS')
    for (const load of loads) {
      move(load, 'receiptStatus', receiptMoves.load)
      Object.assign(load, { ysCode: id, hsCompanyName, trackingCompanyName: hsAddress })
    }
    hauls.add({ id, driverId: user.id, driver: user.nickName, hsCompanyName, destination })
    const stops = [...loads.map((one) => one.position ?? depot), destination]
    tracks.add({ id, carNum, stops, startTime: when(), endTime: '' })
    return id
  })

  api.put(`${path}/endHaul`, ({ body, user }) => {
    const haul = byId(haulsOf(user), Array.isArray(body) ? body[0] : refuse('请求格式错误'))
    for (const load of loadsOf(haul)) move(load, 'receiptStatus', receiptMoves.deliver)
    tracks.get(haul.id).endTime = when()
  })

  api.get('/biz/carTracksRecord/list', ({ query, user }) => {
    const found = haulsOf(user).filter((haul) =>
      contains(
        query['query'],
        haul.id,
        ...loadsOf(haul).flatMap((one) => [one.genCompanyName, one.wasteName]),
      ),
    )
    const rows = filter(found.map(summaryOf), query, {
      beginTime: ['date', 'from'],
      endTime: ['date', 'to'],
    })
    const withDayTotals = rows.map((row) => {
      const day = rows.filter((one) => one.date === row.date)
      const totalDistance = round(
        day.reduce((sum, one) => sum + one.distance, 0),
        1,
      )
      return { ...row, num: day.length, totalDistance }
    })
    return page(withDayTotals, query)
  })

  api.get('/biz/carTracksRecord/getInfoByCode', ({ query, user }) => {
    const haul = byId(haulsOf(user), query['ysCode'])
    const summary = summaryOf(haul)
    const tracksList = pointsOf(tracks.get(haul.id)).map(({ longitude, latitude }) => ({
      longitude,
      latitude,
    }))
    return { ...summary, totalDistance: summary.distance, tracksList }
  })
}

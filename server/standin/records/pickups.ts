/*
 * Supplies the pickups that a transport driver collects from producers and the hauls that bring
 * them to a plant. Seeded pickups come from one driver and cycle through the first four producers.
 * Those already hauled carry a `ysCode`, and seeding the hauls reads them, creates one haul for
 * each and stores its track under the same id. Positions are written longitude first.
 */
import type { Pickup } from '../../../src/api/driver/tripartiteTransferApi'
import { earlierOn, round, table, today } from '../core/engine'
import { type Account, accountOf } from './accounts'
import { wasteFields } from './haulOrders'
import { producers, receivers } from './partners'
import { documentPicture } from './staff'
import { type Position, tracks } from './tracks'
import { vehicleOf } from './vehicles'

export interface StoredPickup extends Pickup {
  id: string
  driverId: string
  /** Missing when the address was only typed. */
  position?: Position
  /** The haul that carries it. */
  ysCode?: string
}

/** Keyed by `ysCode`, like its track. */
export interface StoredHaul {
  id: string
  driverId: string
  driver: string
  hsCompanyName: string
  destination: Position
}

/**
 * Takes the vehicle number apart from the user, so it need not be the one on the account. The
 * company is that of the vehicle, not of the driver.
 */
export const vehicleFields = (user: Account, trackCarNumber: string) => ({
  driverId: user.id,
  driver: user.nickName,
  driverPhone: user.userName,
  trackCarNumber,
  trackCompanyName: vehicleOf(trackCarNumber)?.companyName ?? '',
})

/**
 * A function, so the account is looked up during seeding and not when the module loads.
 */
const seedDriver = () => accountOf('13800000033')!
const seedUnit = receivers[0]!
const compactDay = (days: number) => today(days).replaceAll('-', '')

/** The first three still wait; each of the others has been hauled on a day of its own. */
function seedPickup(at: number): StoredPickup {
  const user = seedDriver()
  const producer = producers[at % 4]!
  // Position 3 is the first hauled one and, being odd, a battery load: 0.4 tonnes at 8800 yuan
  // make 3520. It is still DRK, while the later ones are YQR.
  const weight = round(0.1 + at * 0.1)
  const isHauled = at > 2
  const isBattery = at % 2 === 1
  const wastePrice = isBattery ? 8800 : 2800
  // `ysCode` can end in a fixed 9001 because the hauled pickups lie on different days.
  return {
    ...vehicleFields(user, user.carNum),
    ...wasteFields(isBattery ? '770' : '772'),
    id: String(7501 + at),
    generationId: String(7601 + at),
    genCode: `RK${compactDay(-at)}9${String(at).padStart(3, '0')}`,
    genCompanyName: producer.companyName,
    position: [producer.lng, producer.lat],
    province: producer.city,
    city: producer.city,
    district: producer.district,
    address: producer.address,
    contact: producer.contact,
    contactPhone: producer.contactPhone,
    sceneImgUrl: at % 2 ? '' : documentPicture('现场照片'),
    licenseNumber: producer.licenseNumber,
    businessImgUrl: '',
    weight,
    wastePrice,
    totalMoney: round(weight * wastePrice, 2),
    packType: at === 1 ? '2' : '桶装',
    packTypeRemark: '',
    packQuantity: at + 1,
    remark: '',
    payStatus: at === 2 ? 1 : 0,
    receiptStatus: isHauled ? (at === 3 ? 'DRK' : 'YQR') : 'YL',
    hsCompanyName: isHauled ? seedUnit.companyName : '',
    trackingCompanyName: isHauled ? seedUnit.address : '',
    ...(isHauled && { ysCode: `YS${compactDay(-at)}9001` }),
    createTime: earlierOn(-at, 3),
  }
}

export const pickups = table(() => Array.from({ length: 15 }, (_, at) => seedPickup(at)))

/**
 * `at` counts the waiting pickups too, so it equals the day offset from `seedPickup` and the track
 * falls on the day in the `ysCode`.
 */
export const hauls = table<StoredHaul>(() =>
  pickups.rows.flatMap(({ ysCode: id, position, trackCarNumber: carNum, driverId, driver }, at) => {
    if (!id || !position) return []
    const destination: Position = [seedUnit.lng, seedUnit.lat]
    const stops = [position, destination]
    // A side effect of seeding: the tracks of these hauls exist only once this function has run.
    tracks.add({ id, carNum, stops, startTime: earlierOn(-at, 2), endTime: earlierOn(-at, 0.75) })
    return { id, driverId, driver, hsCompanyName: seedUnit.companyName, destination }
  }),
)

/** The vehicle with which each driver has departed, by account id. */
export const departedVehicles = table<{ id: string; carNum: string }>(() => [])

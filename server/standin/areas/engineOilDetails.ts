/*
 * Serves the detail pages and edit forms for oil drums and units, reading and writing the tables
 * that the oil server's lists also use. All routes are limited to collectors. `unitOil` supplies
 * the drum levels and past collections for both the drum page and the unit page, and `unitFields`
 * checks the form for adding as well as editing a unit.
 */
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import { refuse, round, type Values } from '../core/engine'
import {
  agentName,
  drumsOf,
  isCollector,
  isFull,
  oilCollections,
  oilDrums,
  oilRoutes,
  oilUnits,
  readingsOf,
  regionText,
  tasksOf,
  unpaidOf,
} from '../records/engineOil'

const noPhoto = '/mobile/images/pho.png'
const photoSlots = [1, 2, 3, 4, 5]

/**
 * A level counts tenths, so 7 is shown as 70%. The price is worked out per barrel: 900 yuan for 4
 * barrels gives 225. A drum without readings has a null time.
 */
const unitOil = (unitId: string) => ({
  oilDetails: drumsOf(unitId).map((drum) => ({
    dataId: Number(drum.id),
    sn: drum.sn,
    snPercent: `${drum.level * 10}%`,
    snTime: readingsOf(drum)[0]?.create_time ?? null,
  })),
  oilRecords: oilCollections.rows
    .filter((one) => one.unitId === unitId)
    .map((one) => ({
      recieveTime: one.create_time,
      oilCount: Number(one.barrels),
      oilPrice: round(Number(one.price_oil) / Number(one.barrels), 2),
    })),
})

/**
 * Missing values become empty texts, and the first empty required field refuses the whole form
 * before the table is touched. Empty photo slots are dropped, so pictures in slots 1 and 3 are
 * stored as two entries and come back in slots 1 and 2.
 */
function unitFields(body: Values) {
  const text = (field: string) => String(body[field] ?? '')
  const required = (field: string) => text(field) || refuse('必填项不能为空')
  return {
    companyName: required('companyName'),
    companyUser: required('companyUser'),
    companyPhone: required('companyPhone'),
    agent: required('agent'),
    provinceid: required('provinceid'),
    cityid: required('cityid'),
    areaid: required('areaid'),
    address: required('address'),
    routeid: text('routeid'),
    companyLng: text('companyLng'),
    companyLat: text('companyLat'),
    companyData: text('companyData'),
    companyPhoto: text('companyPhoto'),
    drumPhotos: photoSlots.flatMap((slot) => text(`CompanyImgList${slot}`) || []),
  }
}

/** The main server's view of the oil server's drums and units. */
export default function engineOilDetailsArea(open: Api): void {
  const api = restricted(open, ({ user }) => isCollector(user))

  api.get('/biz/oil/homeLoad', ({ user }) => ({
    oilFull: oilDrums.rows.filter((drum) => drum.iemi && isFull(drum)).length,
    task: tasksOf(user).length,
    oilPay: unpaidOf(user).length,
  }))
  api.get('/biz/oil/viewLoad', ({ query }) => {
    // `unitId` carries a drum's id on this route, whereas `viewunitLoad` and `dataunitLoad` expect
    // a unit's id.
    const drum = oilDrums.get(query['unitId'])
    const unit = oilUnits.find(drum.unitId)
    return {
      imei: drum.iemi,
      sn: drum.sn,
      icCid: drum.iccid,
      electricQuantity: drum.iemi ? `${drum.volts}V` : null,
      oidMass: `${drum.level * 10}%`,
      oilSize: '200L',
      oilType: drum.iemi && '智能油桶',
      address: regionText(unit),
      companyName: unit?.companyName ?? null,
      contact: unit ? `${unit.companyUser} / ${unit.companyPhone}` : null,
      ...unitOil(drum.unitId),
    }
  })
  api.post('/biz/oil/editOilInfo', ({ body: { dataid, sn, iccid, unit } }) => {
    const drum = oilDrums.get(dataid)
    if (!sn || !iccid) refuse('必填项不能为空')
    // The drum itself is excluded, so saving it with an unchanged SN works.
    if (oilDrums.rows.some((other) => other !== drum && other.sn === sn)) refuse('SN已存在')
    // Binding to a unit also sets the status to '1'; without a unit in the form, the present
    // binding and status stay.
    if (unit) Object.assign(drum, { unitId: oilUnits.get(unit).id, status: '1' })
    Object.assign(drum, { sn: String(sn), iccid: String(iccid) })
  })
  api.get('/biz/oil/viewunitLoad', ({ query }) => {
    const unit = oilUnits.get(query['unitId'])
    return {
      companyName: unit.companyName,
      companyId: unit.id,
      address: unit.address.includes(regionText(unit))
        ? unit.address
        : regionText(unit) + unit.address,
      contact: unit.companyUser,
      contactPhone: unit.companyPhone,
      agentName: agentName(unit),
      areaLine: oilRoutes.find(({ RouteId }) => RouteId === unit.routeid)?.RouteName ?? null,
      companyRemark: unit.companyData,
      headPicture: unit.companyPhoto || null,
      imgs: unit.drumPhotos,
      ...unitOil(unit.id),
    }
  })
  api.get('/biz/oil/dataunitLoad', ({ query }) => {
    const unit = oilUnits.get(query['unitId'])
    return {
      companyName: unit.companyName,
      contactName: unit.companyUser,
      contactPhone: unit.companyPhone,
      agent: Number(unit.agent),
      areaPath: unit.routeid,
      // This endpoint swaps the coordinates.
      companyLat: unit.companyLng,
      companyLng: unit.companyLat,
      provinceId: Number(unit.provinceid),
      cityId: Number(unit.cityid),
      areaId: Number(unit.areaid),
      address: unit.address,
      companyData: unit.companyData,
      gatePhotos: unit.companyPhoto ? [unit.companyPhoto] : [],
      phoneImgs: photoSlots.map((slot) => unit.drumPhotos[slot - 1] ?? noPhoto),
    }
  })
  // With 12 units stored the next id is 5013. Counting rows gives unique ids only as long as no
  // unit is removed.
  api.post('/biz/oil/addUnit', ({ body }) => {
    oilUnits.add({
      ...unitFields(body),
      id: String(5001 + oilUnits.rows.length),
      km: 1,
      operator: '',
    })
  })
  // Replaces every form field, so an optional one left out is emptied; id, distance and operator
  // are kept.
  api.post('/biz/oil/editUnit', ({ body }) => {
    Object.assign(oilUnits.get(body['dataid']), unitFields(body))
  })
}

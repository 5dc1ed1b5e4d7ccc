/*
 * Covers work on oil drums and their units: recording collections, logging data, assigning units
 * and reading the lists this needs. Most calls go to the oil server through `writeOil`,
 * `getOilRows` and `getOilReference`, while drum details are read and edited through `getData` and
 * `post`. An oil write resolves with a bare code, so callers must compare it with "1" rather than
 * rely on a rejection.
 */
import { getData, post } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import { getOilReference, getOilRows, type UnitOil, writeOil } from './oilServer'

export interface fyDrumStatus {
  create_time: string
  /** A percentage for board kinds 2 to 4, otherwise a step from 0 to 4. */
  monitor_status: string
  /** The board kind. */
  oil_usr: string
  isrepair: string
  buoy_status: string
  /** Volts. */
  collect_oil: string
  /** "2" is abnormal. */
  judge_status: string
}

export type DrumDetail = Served<
  UnitOil & {
    imei: string
    sn: string
    icCid: string
    electricQuantity: string
    /** The fill level, such as "70%". */
    oidMass: string
    oilSize: string
    oilType: string
    address: string
    companyName: string
    /** Name and phone, joined by " / ". */
    contact: string
  }
>

/**
 * Passing 'create' replaces the default kind 'change' in `writeOil`; the request still goes out as
 * a GET.
 */
export const addOilCollect = (collection: object) =>
  writeOil('/oilcollect!gocollectionyes.do', collection, 'create')

export const addOilAllCollect = (collection: object) =>
  writeOil('/oilcollect!gocollectionyes_all.do', collection, 'create')

export const addOilDataLog = (entry: { dataid: string; data_type: Id; data_data: string }) =>
  writeOil('/oillog!addoildatalog.do', entry, 'create')

/** Assigns a unit to a collector. */
export const addOilInfoGucollection = (params: {
  isxuni: string
  unit: string
  operator: string
}) => writeOil('/oilinfo!gucollection.do', params)

/** Revokes an assignment. */
export const addOilInfoGuretrieve = (params: { unit: string }) =>
  writeOil('/oilinfo!guretrieve.do', params)

/**
 * Asks for the whole list in one window. An empty reply gives code 200 with no rows, and a reply
 * that is not a list gives code 500, also with no rows.
 */
export const getAreaLine = () =>
  getOilReference<{ RouteId: string; RouteName: string }>('/commonroute!getMapList.do')

export const getCarsList = (params: object) =>
  getOilRows<{ vehicleplate: string }>('/commonvehicle!getMapList.do', params)

export const getMapUserList = (params: object) =>
  getOilRows<{ UserId: string; UserName: string }>('/commonaccountdata!getMapUser.do', params)

export const getUnitCompanyList = (params: object) =>
  getOilRows<{ CompanyId: string; CompanyName: string }>(
    '/commoncompany!getMapList_ajax.do',
    params,
  )

export const getOilStatusList = (params: object) =>
  getOilRows<fyDrumStatus>('/mobileoil!getStatusList.do', params)

/** `unitId` holds the drum's id. */
export const getOilDetails = (params: { unitId: string; type: 1 }) =>
  getData<DrumDetail>('/biz/oil/viewLoad', params)

export const updateOilDetails = (drum: object) => post('/biz/oil/editOilInfo', drum)

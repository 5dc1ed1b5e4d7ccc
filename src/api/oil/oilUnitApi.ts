/*
 * Reads and saves registered units and hands their tasks back. The register and the hand-back use
 * the oil server, while details, form data and saving use the main server. `addUnitSave` and
 * `updateUnitSave` pass the object on as given, so nothing here undoes the swapped coordinates.
 */
import { create, getData, post } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import { getOilRows, type OilPlace, type UnitOil, writeOil } from './oilServer'

export interface RegisteredUnit extends OilPlace {
  CompanyID: string
  CompanyName: string
  CompanyUser: string
  CompanyPhone: string
  address: string
}

export type UnitDetail = Served<
  UnitOil & {
    companyName: string
    companyId: Id
    address: string
    contact: string
    contactPhone: string
    agentName: string
    areaLine: string
    companyRemark: string
    headPicture: string
    imgs: string[]
  }
>

/**
 * Carries `agent` and `areaPath` as ids for editing, where `UnitDetail` has the display texts
 * `agentName` and `areaLine`.
 */
export type UnitFormData = Served<{
  companyName: string
  contactName: string
  contactPhone: string
  agent: Id
  areaPath: Id
  /** The server swaps these two: `companyLat` holds the longitude. */
  companyLat: Id
  /**
   * The other half of the swap: this one holds the latitude.
   */
  companyLng: Id
  provinceId: Id
  cityId: Id
  areaId: Id
  address: string
  companyData: string
  gatePhotos: string[]
  phoneImgs: string[]
}>

export const getUnitList = (params: object) =>
  getOilRows<RegisteredUnit>('/mobileoil!getUnitList.do', params)

/** Hands a task back; `datadata` is the reason. */
export const sendBackOrder = (params: { unit: string; datadata: string }) =>
  writeOil('/oilcollect!gocollection_backall.do', params)

export const getUnitInfo = (unitId: string, isMore: number) =>
  getData<UnitDetail>('/biz/oil/viewunitLoad', { unitId, isMore })

export const dataunitLoad = (unitId: string) =>
  getData<UnitFormData>('/biz/oil/dataunitLoad', { unitId })

export const addUnitSave = (unit: object) => create('/biz/oil/addUnit', unit)

export const updateUnitSave = (unit: object) => post('/biz/oil/editUnit', unit)

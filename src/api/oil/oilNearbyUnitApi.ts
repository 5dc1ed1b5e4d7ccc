import { type fyUnit, getOilRows } from './oilServer'

/** Nearby units whose sensor drums hold oil. */
export const getMyTaskUnitList = (params: object) =>
  getOilRows<fyUnit>('/mobileoil!getNearOilUnitList.do', params)

/** Nearby units with drums that have no sensor. */
export const getNearXuniList = (params: object) =>
  getOilRows<fyUnit>('/mobileoil!getNearXuniList.do', params)

/*
 * Reads the units of the task list from the oil server.
 */
import { type fyUnit, getOilRows } from './oilServer'

export const getMyTaskUnitList = (params: object) =>
  getOilRows<fyUnit>('/mobileoil!getMyTaskUnitList.do', params)

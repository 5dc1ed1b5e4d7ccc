import { type fyDrum, getOilRows } from './oilServer'

/** The drum register; with `isrepair` and `isnear`, the abnormal drums nearby. */
export const getAbnormalOilNearbyList = (params: object) =>
  getOilRows<fyDrum>('/mobileoil!getAllList.do', params)

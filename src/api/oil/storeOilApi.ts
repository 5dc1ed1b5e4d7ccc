/*
 * Handles the drums located at stores and their sensor boards. Reading narrows step by step:
 * `getSmartList` gives totals with a page of stores, `getStoreOilList` one store with a page of
 * drums, and `getOilInfo` one drum with a page of readings. Other calls bind, edit, replace, untie
 * and cancel. No state is kept here, so a screen must read again to show what a write changed.
 */
import { create, getData, getRows, type Params, post, put, serverRequest } from '@/api/request'
import type { ShopOil, StoreOil } from '@/api/socialStore/socialStoreApi'
import type { Id, Served } from '@/utils/serverData'

/** The store where a drum is located; `userName` is its phone number. */
export interface DrumStore {
  storeId: Id
  unitCode: string
  /** Empty for a drum without a store. */
  companyName: string
  address: string
  latitude: number
  longitude: number
  nickName: string
  userName: string
}

/**
 * `rows` holds a single page, so use `total` rather than `rows.length` to decide whether more
 * pages follow.
 */
export interface Paged<T> {
  rows: T[]
  total: number
}

interface DrumCounts {
  sumOil: number
  fullOil: number
}

interface StoreSummary extends DrumStore, DrumCounts {
  unitname: string
  /** Kilometres. */
  distance: number
  estimateKg: number
}

export interface SmartTotals extends DrumCounts {
  /** The number of stores. */
  howMany: number
  estimateKg: number
  wmsStoreOilVoList: Paged<StoreSummary>
}

export interface StoreDrums extends DrumStore, DrumCounts {
  wmsStoreOilListVoList: Paged<ShopOil>
}

export interface DrumReading {
  createTime: string
  curCapacityPercent: number
  curVoltage: number
  /** 2 is abnormal. */
  judgeStatus: number
}

export interface DrumDetails extends StoreOil, DrumStore {
  heartTime: string
  curCapacityPercent: number
  curVoltagePercent: number
  oilInfoList: Paged<DrumReading>
}

/**
 * The fill level is `oilCurCapacity` here but `curCapacityPercent` in `DrumDetails`, so code that
 * serves both must read the right name.
 */
export interface NearbyDrum extends StoreOil, DrumStore {
  distance: number
  /** The fill level in percent. */
  oilCurCapacity: number
  curVoltage: number
  heartTime: string
}

/** The identifiers of a sensor board. */
export type Board = Pick<StoreOil, 'oilId' | 'oilIemi' | 'iccid' | 'oilSn'>

export type BoardRow = Served<Board & { status: Id; cityName: string }>

export type DrumEdit = Board & Pick<StoreOil, 'oilPositionList'>

/**
 * One `storeId` applies to the whole `oilList`, so drums for two stores need two bindings.
 */
export interface DrumBinding {
  storeId: Id
  oilList: StoreOil[]
}

export const getSmartList = (params: Params) =>
  getData<Served<SmartTotals>>('/biz/storeOil/getSmartList', params)

/** One store with a page of its drums. */
export const getStoreOilList = (params: Params) =>
  getData<Served<StoreDrums>>('/biz/storeOil/getOilList', params)

/** One drum with a page of its readings. */
export const getOilInfo = (params: Params) =>
  getData<Served<DrumDetails>>('/biz/storeOil/getOilInfo', params)

/**
 * The id travels encoded in the path, and the PUT carries no body.
 */
export const oilUntie = (oilId: Id) =>
  serverRequest({ url: `/biz/storeOil/oilUntie/${encodeURIComponent(oilId)}`, method: 'put' })

export const getNearbyOilList = (params: Params) =>
  getRows<Served<NearbyDrum>>('/biz/storeOil/getNearbyOilList', params)

/** Searches the drums available for binding by part of their `oilSn` or `oilIemi`. */
export const getOilListByIMEIOrSn = (params: Params) =>
  getRows<StoreOil>('/biz/storeOil/getOilListByIMEIOrSn', params)

export const addStoreOilAdd = (binding: DrumBinding) => create('/biz/storeOil/add', binding)

/**
 * One endpoint takes two shapes: a `DrumEdit` has only board identifiers and positions, while a
 * binding with `oilId` also names the store and its drum list.
 */
export const updateOilDetails = (drum: DrumEdit | (DrumBinding & { oilId: Id })) =>
  put('/biz/storeOil', drum)

/**
 * Sends two sets of board identifiers: one at the top level beside the positions, the other nested
 * in `wmsStoreOilVo`.
 */
export const postStoreOilReplace = (drum: DrumEdit & { wmsStoreOilVo: Board }) =>
  post('/biz/storeOil/replace', drum)

export const getElectricList = (params: Params) =>
  getRows<BoardRow>('/biz/storeOil/getList', params)

export const getElectricTotal = (params: Params) =>
  getData<number>('/biz/storeOil/getElectricTotal', params)

/**
 * A new board has no `oilId` yet, so the type leaves it out; `putElectricData` requires it to tell
 * which board changes.
 */
export const postElectricData = (board: Omit<Board, 'oilId'>) => create('/biz/storeOil', board)

export const putElectricData = (board: Board) => put('/biz/storeOil', board)

export const postCancellation = (board: { oilId: Id }) => post('/biz/storeOil/cancellation', board)

export const updateInfoByIMEIOrSn = (body: Params) =>
  post('/biz/storeOil/updateInfoByIMEIOrSn', body)

export const addOilDataLog = (entry: { oilId: Id; type: Id; content: string }) =>
  create('/biz/oilDrumLog', entry)

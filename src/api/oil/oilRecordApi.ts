/*
 * Lists oil collection records and saves edits to them. Both calls name their endpoint to
 * `callAssumed` instead of giving a URL.
 */
import { callAssumed } from '@/api/assumedEndpoints'
import type { fyResultCode, OilList } from './oilServer'

export interface fyCollection {
  id: string
  /** The unit's name. */
  unit: string
  iemi: string
  sn: string
  licenseplate: string
  create_time: string
  oil_count: string
  barrels: string
  price_oil: string
  singlecopy: string
  /** "1" is paid, anything else unpaid. */
  pay_status: string
  pay_create_username: string
  pay_create_time: string
  payimg_qrcode: string
  payimg_qrcode2d: string
  payimg_img22d: string
  payimg_img33d: string
}

export type CollectionEdit = { dataid: string } & Pick<
  fyCollection,
  'barrels' | 'price_oil' | 'singlecopy' | 'payimg_qrcode'
>

/**
 * The double cast only informs the compiler and checks nothing at run time, so callers must rule
 * out null and a string before they use the result as a list.
 */
export const getRecycleOilRecordList = (params: object) =>
  callAssumed('getRecycleOilRecordList', params) as Promise<unknown> as Promise<
    OilList<fyCollection> | string
  >

export const updateOilCollection = (edit: CollectionEdit) =>
  callAssumed('updateOilCollection', edit) as Promise<unknown> as Promise<fyResultCode>

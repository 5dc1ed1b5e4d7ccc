/*
 * Lets a plant list outside batches, load one by its id, and confirm batches or send them back.
 * The paths share their root with those of own waste.
 */
import { create, getData, getRows, type Params, put } from '@/api/request'
import type { Packing, StoredLabel } from './generationConfirmApi'
import type { GenerationOrder } from './generationOrderApi'

export { getDept } from './generationConfirmApi'

const orders = '/biz/waste/generationOrder'

export const getHSGetVerifyList = (query: Params) =>
  getRows<GenerationOrder>(`${orders}/hsGetVerifyList`, query)

export const hsGetVerifyById = (id: string) =>
  getData<GenerationOrder>(`${orders}/hsGetVerifyById`, { id })

/** Confirms outside batches, each with its place and either `packType` or the packing fields. */
export const sendHSVerify = (
  batches: readonly (GenerationOrder & Pick<Packing, 'warehouseId' | 'areaId'>)[],
) => create<StoredLabel | null>(`${orders}/hsVerify`, batches)

/**
 * Takes the full batches, not just their ids, and sends them with `put`, while `sendHSVerify` uses
 * `create`.
 */
export const wlwfSendBack = (batches: readonly GenerationOrder[]) =>
  put(`${orders}/wlwfSendBack`, batches)

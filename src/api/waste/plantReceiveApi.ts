import { create, getData, type Params, post, readByPost } from '@/api/request'
import type { Served } from '@/utils/serverData'
import type { Packing, StoredLabel } from './generationConfirmApi'

/** A batch that was delivered to the plant and is not yet stored. */
export type ToStoreRow = Served<
  {
    id: string
    figureCode: string
    /** The producer. */
    companyName: string
    wasteName: string
    wasteType: string
    wasteCode: string
    transportNumber: string
    carNumber: string
    /** The tonnes that left the producer. */
    weight: number | string
  },
  'id'
>

export interface ReceivedWeight {
  /** Tonnes: text when typed, a number when read from the weighbridge. */
  checkWeight: string | number
  diffRemark: string
}

/** These lists return their page inside `data`. */
export type ToStorePage = { rows?: ToStoreRow[] | null; total?: number | string | null } | null

type SweepResult = Served<{
  OK: (ToStoreRow & { receiveCompanyName: string })[]
  fail: unknown[]
}> | null

const orders = '/biz/waste/generationOrder'

export const hsSweep = (codes: { figureCode: string }[]) =>
  create<SweepResult>(`${orders}/hsSweep`, codes)

export const hsSweepDeletePitch = (body: { id: string }) =>
  post(`${orders}/hsSweepDeletePitch`, body)

/** The batches whose labels were scanned. */
export const getHsManual = (query: Params) => getData<ToStorePage>(`${orders}/getHsManual`, query)

/** The batches waiting to be stored. */
export const hsManual = (search: Params) => readByPost<ToStorePage>(`${orders}/hsManual`, search)

export const enterRegister = (
  rows: readonly (ToStoreRow & ReceivedWeight & Packing & { whetherCheckout: 'N' })[],
) => create<StoredLabel | null>(`${orders}/enterRegister`, rows)

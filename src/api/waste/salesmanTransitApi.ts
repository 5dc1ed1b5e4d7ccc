/*
 * Lets a salesperson apply for the transfer of producers' packages. The contract tree offers the
 * licence, contract and waste codes, and the application sends one of each with the chosen
 * packages.
 */
import { create, getData, type ListReply, type Params } from '@/api/request'
import type { Id } from '@/utils/serverData'
import type { TransitApplication } from './producerTransitApi'

/** Three levels: producers (licence number), their contracts (code), their wastes (waste code). */
export interface ContractNode {
  text: string
  value: Id
  /** Tonnes that the contract allows; only on a waste. */
  contractWeight?: number | string | null
  children?: ContractNode[] | undefined
}

export interface SalesmanApplication {
  cfLicenseNumber: Id
  contractCode: Id
  wasteCode: Id
  /**
   * The key is required, but its value may be null or undefined, so check it before comparing it
   * with `transferWeight`.
   */
  contractWeight: ContractNode['contractWeight']
  transferWeight: number
  transitListVoList: readonly TransitApplication[]
  transitTime: string
}

/**
 * Both lists return this page inside `data`, so the packages are at `data.rows`, not at the top
 * level of the reply.
 */
type ApplicationPage = Pick<ListReply<TransitApplication>, 'rows' | 'total'>

const root = '/biz/waste/transitOrder'

export const getSsalesmanGetOrg = () => getData<ContractNode[]>(`${root}/salesmanGetOrg`)

export const getSalesmanGetWasteList = (query: Params) =>
  getData<ApplicationPage>(`${root}/salesmanGetWasteList`, query)

export const getSalesmanGetApplyList = (query: Params) =>
  getData<ApplicationPage>(`${root}/salesmanGetApplyList`, query)

export const postSalesmanApplyTransit = (application: SalesmanApplication) =>
  create(`${root}/salesmanApplyTransit`, application)

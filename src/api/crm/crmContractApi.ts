import type { ApprovalRecord } from '@/api/approval/approvalRecord'
import type { ContractAttachment, DriverInfo } from '@/api/fleet/driverInfoApi'
import {
  create,
  type DataReply,
  decide,
  getData,
  getRows,
  type ListReply,
  type Params,
  post,
  put,
  serverRequest,
} from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

/** A waste that a contract covers. */
export interface ContractWaste {
  wasteTypeId: Id
  wasteTypeName: string
  wasteItemId: Id
  wasteItemCode: string
  /** The name in the national list. */
  name: string
  /** The name in the contract. */
  wasteName: string
  /** The quantity follows the actual output. */
  isMarketNian: boolean
  annualOutput: string | number
  yearYieldUnit: string
  /** The prices follow the market. */
  isMarketPrice: boolean
  recyclingPrice: string | number
  recyclingPriceUnit: string
  disposalPrice: string | number
  disposalPriceUnit: string
  process: string
  wasteRemark: string
}

/** A value-added service. `isCheck` is 1 when the customer has chosen it. */
export type ContractExtraService = Served<{ id: Id; content: string; isCheck: Id }>

export type ContractFile = Served<{ imgUrl: string; imgName: string }>

/** The single-valued fields of the contract form. */
export interface ContractFields {
  customerId: Id
  customerName: string
  /** Unified social credit code, or an individual's ID number. */
  customerCode: string
  salesmanId: Id
  salesmanName: string
  contractObjectType: Id
  contractType: Id
  customerType: Id
  archivedCopies: string | number
  contractCode: string
  signDate: string
  validStartDate: string
  validEndDate: string
  contractFiler: string
  address: string
  contractMoney: string | number
  contacts: string
  contactsPhone: string
  fixedTelephone: string
  wasteType: Id | null
}

export interface ContractBody extends ContractFields {
  fileList: ContractFile[]
  contractExtraServiceList: ContractExtraService[]
  utilizeDisposalWasteList: ContractWaste[]
}

/** A customer's contract or, with `driverInfo`, a collector's recycling contract. */
export type Contract = Served<
  ContractBody & {
    contractId: Id
    createTime: string
    /** "YFQ" submitted, "SBZ" in review, "YWC" completed, "CH" withdrawn, "BH" rejected. */
    sstatus: string
    approvalProcessRecords: ApprovalRecord[]
    attachmentList: ContractAttachment[]
    driverInfo: DriverInfo
    /** For a collector's contract: "DC" batteries, "FY" oil. */
    type: string
  }
>

export type ContractRow = Contract &
  Served<{
    /** Display text. */
    isExpired: string
    warningDay: number
    /** "一级", "二级" or "三级". */
    warning: string
  }>

/** All warnings, then those of each level. */
export type WarnStatics = Served<Record<'count' | 'oneCount' | 'twoCount' | 'threeCount', number>>

export type HaulRecord = Served<{
  transportationStartTime: string
  plateNumber: string
  driver: string
  wasteUnit: string
  recyclingUnit: string
  transportationTonnage: number
}>

export type ExtraServiceSummary = Contract & Served<{ successNum: number; notSuccessNum: number }>

export type ExtraServiceDetails = Served<{
  contractInfo: Contract
  successSum: number
  notSuccessSum: number
  /** `status` 0 is open; any other value is done. */
  contractExtraServiceList: { id: Id; status: Id; content: string; successTime: string }[]
}>

type ContractKeys = Record<'contractId' | 'customerId', Id | null | undefined>

const root = '/crmApp/contract'
const services = '/crmApp/app/contractExtraService'
const encode = encodeURIComponent

export const contractFilePath = `${root}/ossDownloadSimple`

export const getContractList = (params: Params) => getRows<ContractRow>(`${root}/list`, params)

export const getContractWarnCount = () => getData<WarnStatics>(`${root}/getContractCount`)

export const getContractDetails = ({ id }: { id: Id }) => getData<Contract>(`${root}/${encode(id)}`)

export const postContract = (contract: ContractBody) => create(root, contract)

export const putContract = (contract: ContractBody & { contractId: Id }) => put(root, contract)

/** Reads the contract's fields out of an uploaded file. */
export const getContractFileInfo = (body: { url: string }) =>
  post<Contract>(`${root}/getFileContentApp`, body)

/** Generates a contract number. It arrives beside `code`, not in `data`. */
export const automatically = () =>
  serverRequest<DataReply & Served<{ contractCode: string }>>({ url: `${root}/automatically` })

export const getSalesmanList = () =>
  getData<Served<{ userId: Id; nickName: string }>[]>('/system/user/getSalesmanList')

export const getTransportRecord = (params: Params) =>
  getRows<HaulRecord>('/biz/waste/contractInfo/crmGetContractInfoList', params)

export const getContractExtraService = (data: Params) =>
  serverRequest<ListReply<ExtraServiceSummary>>({
    url: `${services}/page2`,
    method: 'post',
    kind: 'read',
    data,
  })

export const getContractExtraServiceDetails = ({ id }: { id: Id }) =>
  getData<ExtraServiceDetails>(`${services}/getMoreInfoByContractId/${encode(id)}`, { id })

export const getContractExtraServiceSetSuccess = ({ id }: { id: Id }) =>
  put(`${services}/setSuccess/${encode(id)}`, { id })

export const getContractAuditList = (params: Params) =>
  getRows<Contract>(`${root}/auditList`, params)

export const postContractAudit = (
  body: ContractKeys & { states: 'TY' | 'BH'; role: string; result: string },
) => decide(`${root}/audit`, body)

export const postContractWithdraw = (body: ContractKeys) => post(`${root}/withdraw`, body)

/** Replaces the contract's whole list of sealed attachments. */
export const postContractUploadSeal = (
  body: Pick<ContractKeys, 'contractId'> & { attachmentlist: ContractAttachment[] },
) => post(`${root}/uploadSeal`, body)

const postEmpty = (path: string) => serverRequest({ url: `${root}/${path}`, method: 'post' })

export const applyInvoice = (id: Id) => postEmpty(`add/audit/${encode(id)}/1`)

export const applyInvoiceAgree = (id: Id) => postEmpty(`success/audit/${encode(id)}`)

export const applyInvoiceRefuse = (id: Id, value: string) =>
  postEmpty(`failure/${encode(id)}/1/${encode(value)}`)

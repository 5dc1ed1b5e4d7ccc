import { create, getData, getRows, type Params, post, put, remove } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

export type ContractAttachment = Served<{ id: Id; name: string; position: string }>

/** A staff member's recycling contract. */
export type StaffContract = Served<{
  contractId: Id
  /** "DC" batteries, "FY" oil. */
  type: string
  validStartTime: string
  validEndTime: string
  /** The same dates under the names that approval records use. */
  validStartDate: string
  validEndDate: string
  attachmentList: ContractAttachment[]
  signature: string
  /** "YFQ" submitted, "SBZ" in review, "YWC" completed, "CH" withdrawn, "BH" rejected. */
  sstatus: string
}>

/** A member of the transport staff. A new one has no `id`. */
export type DriverInfo = Served<{
  id: Id
  /** 0 internal, 1 external. */
  type: Id
  /** Code of the dictionary "personnel_type"; list rows may join several with commas. */
  personnelType: Id
  driver: string
  driverPhone: string
  driverIdCard: string
  /** 0 enabled, 1 disabled. */
  state: Id
  isCreateContract: string
  licenseValidityImg: string
  licenseValidityPeriodStart: string
  licenseValidityPeriod: string
  riskImg: string
  professionalValidityPeriodImg: string
  professionalValidityPeriodStart: string
  professionalValidityPeriod: string
  bothImg: string
  bankCard: string
  bankName: string
  address: string
  idCardFront: string
  idCardBack: string
  bankCardFront: string
  /** The bound log-in account; 0 for none. */
  userId: Id
  cityName: string
  companyName: string
  contractList: StaffContract[]
}>

export type StoredDriverInfo = DriverInfo & { id: Id }

const base = '/biz/driverInfo'
const pathOf = (action: string, id: Id) => `${base}/${action}/${encodeURIComponent(id)}`

export const contractPdfPath = `${base}/downloadContractPdf`

export const getDriverList = (params: Params) => getRows<StoredDriverInfo>(`${base}/list`, params)

export const getDriverInfo = (id: Id) => getData<DriverInfo>(pathOf('societyGetInfo', id))

export const driverAdd = (records: DriverInfo[]) => create(`${base}/societyAdd`, records)

/** Also voids the member's contracts. */
export const driverUpdate = (record: DriverInfo) => post(`${base}/societyEdit`, record)

export const driverActivate = (id: Id) => put(pathOf('personnelStart', id))

export const driverDestroy = (id: Id) => put(pathOf('personnelBlock', id))

export const removeDriver = (id: Id) => remove(pathOf('societyRemove', id))

export const driverMigration = (record: DriverInfo & { managerId: Id }) =>
  post(`${base}/driverMigration`, record)

export const createContract = (record: DriverInfo) => create(`${base}/createContract`, record)

export const updateContractFile = (body: Pick<StaffContract, 'contractId' | 'attachmentList'>) =>
  post(`${base}/updateContract`, body)

export const deleteContractAttachment = ({ id }: { id: Id }) =>
  remove(pathOf('deleteContractAttachment', id))

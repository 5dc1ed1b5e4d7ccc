import { create, getData, getRows, type Params, post, put, remove } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

export { getDistrictList } from '@/api/socialSources/socialSourceDriverApi'

/** A vehicle of the collection business. */
export type CarDriver = Served<
  {
    id: Id
    /** Code of the dictionary "car_type". */
    approvedDriveModel: string
    /** The owner; -1 for a private person. */
    transportCompanyId: Id
    /** 0 owner car, 1 company car. */
    contract: Id
    carNum: string
    /** Tonnes. */
    carLoadCapacity: Id
    insuranceValidityStart: string
    insuranceValidityEnd: string
    annualReviewTime: string
    /** 0 enabled, 1 disabled. */
    carState: Id
    imageDriving: string
    imageOperation: string
    /** The private owner, or the company's contact. */
    driver: string
    driverIdCard: string
    driverPhone: string
    companyName: string
    address: string
    licenseNumber: string
    roadTransportLicenseNumber: string
    /** The bound account; empty or 0 for none. */
    userId: Id
    cityName: string
    departureStatus: string
    driverName: string
    patcher: string
    driversName: string[]
    /** The road transport permit number, as named in responses. */
    licenseCode: string
  },
  'id'
>

export type CarOwnerCompany = Served<
  {
    companyId: Id
    companyName: string
    /** 0 the entry for owner cars, 1 a company. */
    contract: Id
    businessRegistrationAddress: string
    licenseNumber: string
    contactPerson: string
    contactPhone: string
    roadTransportLicenseNumber: string
  },
  'companyId'
>

export type BusinessManager = Served<
  {
    userId: Id
    nickName: string
    companyName: string
    province: string
    provinceCode: Id
    city: string
    cityCode: Id
    district: string
    districtCode: Id
  },
  'userId'
>

const base = '/biz/carDriver'
const pathOf = (action: string, id: Id) => `${base}/${action}/${encodeURIComponent(id)}`

export const getSocietyList = (params: Params) => getRows<CarDriver>(`${base}/societyList`, params)

export const getCarInfo = (id: Id) => getData<CarDriver>(pathOf('societyGetInfo', id))

export const societyAdd = (vehicles: Partial<CarDriver>[]) => create(`${base}/societyAdd`, vehicles)

export const societyUpdate = (vehicle: Partial<CarDriver>) => put(`${base}/societyUpdate`, vehicle)

export const carDestroy = (id: Id) => put(pathOf('carBlock', id))

export const carActivate = (id: Id) => put(pathOf('societyStart', id))

export const removeCar = (id: Id) => remove(pathOf('removeCar', id))

export const carMigrationr = (vehicle: CarDriver & { managerId: Id; managerCityCode: Id }) =>
  post(`${base}/carMigration`, vehicle)

export const getManagerList = () => getData<BusinessManager[]>('/system/user/getManagerList')

export const getTrackingList = (params?: Params) =>
  getData<CarOwnerCompany[]>('/system/company/trackingList', params)

import { create, getData, getRows, type Params, put } from '@/api/request'
import type { Id, Served, ServedRow } from '@/utils/serverData'

/** "ZZRK" for waste the warehouse stores itself, "YLRK" for waste that came with a joint order. */
export type LabelType = 'ZZRK' | 'YLRK'

export interface LabelPrint {
  createTime: string
  operatorName: string
  printNumber: number | string
}

/** The waste attributes of a label, copied from a catalogue row or an earlier label. */
interface WasteTraits {
  /** Codes of the hazards, joined by commas, and their names in the same order. */
  features: string
  featuresName: string
  pattern: string
  patternName: string
  mainComponents: string
  harmfulComponents: string
  emergencyMeasure: string
  emergencyMeasureName: string
}

export interface FigureCodeLabel extends WasteTraits {
  id?: string
  type: LabelType
  ylRegisterType: string
  licenseNumber: string
  wasteCode: string
  genDate: string
  serialNumber: string
  figureCode: string
  wasteType: string
  wasteTypeName: string
  wasteId: string
  wasteName: string
  /** The name that the label shows. */
  wasteAlias: string
  /** Kilograms, as typed. */
  weight: string | number
  companyId: string
  companyName: string
  contacts: string
  contactPhone: string
  /** Millimetres and copies of the latest print; empty before the first. */
  printSize: number | ''
  printNumber: number | string
  remark: string
  infoList?: LabelPrint[]
}

export interface WasteCodeRow extends Partial<WasteTraits> {
  code: string
  /** Key of the code: `wasteId` in the list of a waste kind, `id` in that of a category. */
  wasteId?: string
  id?: string
  name?: string
  aliasName?: string
  /** Name of the code's category. */
  typeName?: string
}

export interface WasteCategory {
  typeName: string
  itemTypeId: string
}

export interface LabelUnit {
  companyName: string
  licenseNumber: string
}

export interface OwnCompany extends LabelUnit {
  companyId: string
  contactPerson: string
  contactPhone: string
}

export type ServedLabel = ServedRow<FigureCodeLabel>

const labels = '/biz/figureCodeLabel'

export const addFigureCodeLabel = (label: FigureCodeLabel) => create(`${labels}/add`, label)

export const updateFigureCodeLabel = (label: FigureCodeLabel) =>
  put('/bizpc/figureCodeLabel', label)

export const getFigureCodeLabel = ({ id }: { id: string }) =>
  getData<ServedLabel>(`${labels}/${encodeURIComponent(id)}`)

/** Gets the latest label for a prefix. Despite its name, `date` holds the whole prefix. */
export const getDateFigureCode = (query: { date: string }) =>
  getData<ServedLabel>(`${labels}/getFigureCode`, query)

export const getFigureCodeInfo = ({ figureCode }: { figureCode: string }) =>
  getData<ServedLabel>(`${labels}/getFigureCodeInfo/${encodeURIComponent(figureCode)}`)

export const getFigureCodeCompanyInfo = (query: Params) =>
  getRows<Served<LabelUnit>>(`${labels}/getCompanyInfo`, query)

export const getCompanyInfo = () => getData<Served<OwnCompany>>('/system/company/getInfo')

export const getWasteCompanyRelationType = (query: { type: string }) =>
  getData<Served<{ wasteTypeId: Id; wasteTypeName: string }>[]>(
    '/biz/wasteCompanyRelation/getWasteType',
    query,
  )

export const getWasteCompanyRelationWasteCode = (query: Params) =>
  getRows<Served<WasteCodeRow>>('/biz/wasteCompanyRelation/getWasteCode', query)

export const getWasteType = (query?: { typeName: string }) =>
  getData<Served<WasteCategory>[]>('/biz/wasteType/getAllList', query)

export const getWasteTypeCode = (query?: { type: string }) =>
  getData<Served<WasteCodeRow>[]>('/biz/waste/getAllList', query)

export const getWarehouseList = () =>
  getData<{ id: string; name: string }[]>('/bizpc/warehouse/getWarehouseList')

export const getArea = (query: { provinceCode: string }) =>
  getData<{ areaName: string; areaCode: string }[]>('/system/area/getCityList', query)

import { getData, serverRequest, type DataReply, type Params } from './request'

export interface ListedWaste {
  code: string
  aliasName: string
  features: string
}

export const getWasteTypeList = () => getData<{ typeName: string }[]>('/biz/wasteType/list')

export const getCategoryIndustry = () =>
  getData<{ name: string }[]>('/system/categoryIndustry/allList')

/** The note to the list stands beside `data`. */
export const getKnHazardousWasteList = (params: Params) =>
  serverRequest<DataReply<{ wasteList?: ListedWaste[] }> & { explain?: string }>({
    url: '/biz/app/know/getKnHazardousWasteList',
    params,
  })

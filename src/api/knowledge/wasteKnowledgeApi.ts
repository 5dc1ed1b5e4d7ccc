import { type DataReply, getData, type Params, serverRequest } from '@/api/request'
import type { Served } from '@/utils/serverData'

export interface ListedWaste {
  code: string
  aliasName: string
  features: string
}

export const getWasteTypeList = () => getData<Served<{ typeName: string }>[]>('/biz/wasteType/list')

export const getCategoryIndustry = () =>
  getData<Served<{ name: string }>[]>('/system/categoryIndustry/allList')

/** The explanatory note comes beside `data`, not inside it. */
export const getKnHazardousWasteList = (params: Params) =>
  serverRequest<DataReply<Served<{ wasteList: ListedWaste[] }>> & { explain?: string | null }>({
    url: '/biz/app/know/getKnHazardousWasteList',
    params,
  })

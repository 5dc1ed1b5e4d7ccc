import { getData } from './request'

/** A waste of the national list by its code. */
export const getCodeWasteInfo = (query: { code: string }) =>
  getData<{ id: string }>('/biz/waste/getInfo', query)

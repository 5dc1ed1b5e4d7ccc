/*
 * Fetches three oil counters from the main server in one call.
 */
import { getData } from '@/api/request'
import type { Served } from '@/utils/serverData'

export type OilCounters = Served<{ oilFull: number; task: number; oilPay: number }>

export const getHomeLoad = () => getData<OilCounters>('/biz/oil/homeLoad')

/*
 * Reads three oil counters from the main server with one parameterless request.
 */
import type { Served } from '@/utils/serverData'
import { getData } from './request'

export type OilCounters = Served<{ oilFull: number; task: number; oilPay: number }>

export const getHomeLoad = () => getData<OilCounters>('/biz/oil/homeLoad')

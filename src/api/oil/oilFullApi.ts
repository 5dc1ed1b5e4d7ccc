/*
 * Queries the oil server for a window of drums and for the whole agent list.
 */
import { type fyDrum, getOilReference, getOilRows } from './oilServer'

export const getOilFullList = (params: object) =>
  getOilRows<fyDrum>('/mobileoil!getFullList.do', params)

export const getAgentList = () =>
  getOilReference<{ AgentId: string; AgentName: string }>('/commonagent!getMapList.do')

import { companies } from './accounts'
import { table } from '../core/engine'

export interface Vehicle {
  id: string
  carNum: string
  companyName: string
  /** Role key of the collectors who drive it. */
  accountType: string
}

const { companyName } = companies.transport

export const vehicles = table<Vehicle>(() => [
  { id: '7101', carNum: '京A5D821', companyName, accountType: 'dc' },
  { id: '7102', carNum: '京A5D822', companyName, accountType: 'fy' },
  { id: '7103', carNum: '京A5D823', companyName, accountType: 'zhwf' },
  { id: '7104', carNum: '京A5D891', companyName, accountType: 'dc' },
  { id: '7105', carNum: '京A5D895', companyName, accountType: 'dc' },
  { id: '7106', carNum: '京A5D896', companyName, accountType: 'fy' },
  { id: '7107', carNum: '京A5D892', companyName, accountType: 'dc' },
])

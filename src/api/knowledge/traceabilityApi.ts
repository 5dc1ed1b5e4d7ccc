import { getData, type Params } from '@/api/request'
import type { Served } from '@/utils/serverData'

type Text = string | null | undefined

/** The package and the companies that handle it. */
interface TracedWaste {
  figureCode: string
  cfCompanyName: string
  wasteName: string
  typeName: string
  weight: number | string
  ysCompanyName: string
  hsCompanyName: string
  hsPCYSCompany: string
  czCompanyName: string
}

/** The person and time of each step, from the producer to the disposal plant. */
type Deeds =
  | 'cfUser'
  | 'cfTime'
  | 'rkUser'
  | 'rkTime'
  | 'zyUser'
  | 'zyTime'
  | 'pcUser'
  | 'pcTime'
  | 'carNum'
  | 'ysUser'
  | 'ysStartTime'
  | 'roadTime'
  | 'ckUser'
  | 'ckTime'
  | 'toDestinationTime'
  | 'ysEndTime'
  | 'bdUser'
  | 'bdTime'
  | 'hsGenUser'
  | 'hsGenTime'
  | 'hsReUser'
  | 'hsReTime'
  | 'hsZYUser'
  | 'hsZYTime'
  | 'hsPCUser'
  | 'hsPCTime'
  | 'hsPCCarNum'
  | 'hsPCDriver'
  | 'hsYSUser'
  | 'hsYSStartTime'
  | 'hsYSEndTime'

export interface TraceabilityInfo extends Partial<Record<Deeds, Text>> {
  wasteInfo?: Served<TracedWaste> | null
  /** Part of the title of the current step. */
  status: Text
  /** "WFRC" into a warehouse, "WWLYCZ" to another unit, else the producer's own. */
  disposition: Text
  /** "WLWF" waste from outside. */
  wasteSource: Text
  /** Whether the flow includes a weigh ticket. */
  isConfirmWeight?: boolean | null
}

export const getFigureCodeList = (query?: Params) =>
  getData<string[]>('/biz/app/traceability/getFigureCodeList', query)

export const getTraceabilityInfo = (query: { figureCode: string }) =>
  getData<TraceabilityInfo>('/biz/app/traceability/getTraceabilityInfo', query)

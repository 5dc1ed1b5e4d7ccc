import { getData } from './request'

type Text = string | null | undefined

/** The package itself, and the companies on its way. */
export interface TracedWaste {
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

/** Who did what and when, from the producer to the disposal plant. */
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
  wasteInfo: Partial<TracedWaste>
  /** Words of the title of the step that the package has reached. */
  status: Text
  /** "WFRC" into a warehouse, "WWLYCZ" to another unit, else the producer's own. */
  disposition: Text
  /** "WLWF" waste from outside. */
  wasteSource: Text
  /** The way includes a weigh ticket. */
  isConfirmWeight?: boolean | null
}

export const getFigureCodeList = () => getData<string[]>('/biz/app/traceability/getFigureCodeList')

export const getTraceabilityInfo = (query: { figureCode: string }) =>
  getData<TraceabilityInfo>('/biz/app/traceability/getTraceabilityInfo', query)

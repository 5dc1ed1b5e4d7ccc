import { getData } from '@/api/request'

/** A standard, a policy or a regulation, with its children. */
export interface PolicyNode {
  name?: string | null
  childList?: PolicyNode[] | null
  /** HTML; empty for a mere heading. */
  details?: string | null
}

export const getPolicyRegulationList = () =>
  getData<PolicyNode[]>('/biz/app/know/getPolicyRegulationList')

import type { TraceabilityInfo } from '@/api/knowledge/traceabilityApi'

export interface TraceStep {
  title: string
  desc: string
  /** Whether the record has a time for this step. */
  isDone: boolean
}

const join = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' ')

const step = (
  titles: (string | null | undefined)[],
  user?: string | null,
  time?: string | null,
): TraceStep => ({ title: join(...titles), desc: join(user, time), isDone: !!time })

/** Returns a package's steps from the producer's registration to the disposal plant. */
export function traceSteps(info: TraceabilityInfo): TraceStep[] {
  const waste = info.wasteInfo ?? {}
  const { carNum, ysUser, hsPCCarNum, hsYSUser } = info
  return [
    step(['产废登记'], info.cfUser, info.cfTime),
    step(['产废入库确认'], info.rkUser, info.rkTime),
    step(['发起转运申请'], info.zyUser, info.zyTime),
    step(['派车信息', waste.ysCompanyName, carNum, ysUser], info.pcUser, info.pcTime),
    step(['开始出发', carNum, ysUser], ysUser, info.ysStartTime),
    step(['司机已到达', waste.cfCompanyName], ysUser, info.roadTime),
    step(['出库操作'], info.ckUser, info.ckTime),
    step(['前往', waste.hsCompanyName, carNum, ysUser], ysUser, info.toDestinationTime),
    step(['运输结束 司机已到达', waste.hsCompanyName], ysUser, info.ysEndTime),
    ...(info.isConfirmWeight ? [step(['是否磅单确认'], info.bdUser, info.bdTime)] : []),
    step(['收集单位入库登记'], info.hsGenUser, info.hsGenTime),
    step(['收集单位入库确认'], info.hsReUser, info.hsReTime),
    step(['收集单位发起转运申请'], info.hsZYUser, info.hsZYTime),
    step(
      ['收集单位派车信息', waste.hsPCYSCompany, hsPCCarNum, info.hsPCDriver],
      info.hsPCUser,
      info.hsPCTime,
    ),
    step(['收集单位运输开始', hsPCCarNum, hsYSUser], hsYSUser, info.hsYSStartTime),
    step(['收集单位运输结束 司机已到达', waste.czCompanyName], hsYSUser, info.hsYSEndTime),
    step(['结束']),
  ]
}

/**
 * Returns the index of the current step. The status text may match several titles; the last
 * completed match wins. Without a status it is the last completed step.
 */
export function activeStep(steps: readonly TraceStep[], status: string | null | undefined): number {
  const named = steps.flatMap(({ title }, at) => (title.includes(status ?? '') ? [at] : []))
  const done = named.filter((at) => steps[at]!.isDone)
  const active = done.at(-1) ?? (status ? named.at(-1) : undefined) ?? 0
  return active === steps.length - 2 ? active + 1 : active
}

const dispositions: Record<string, string> = { WFRC: '危废入仓', WWLYCZ: '委外利用处置' }

export const flowLabel = ({ disposition, wasteSource }: TraceabilityInfo) =>
  `${dispositions[disposition ?? ''] ?? '自行利用处置'}- ${wasteSource === 'WLWF' ? '外来危废' : '自产危废'}`

import type { fyResultCode, UnitOil } from '@/api/oil/oilServer'
import type { StatusStates } from '@/components/common/display/status'
import { sumText } from '@/utils/decimal'
import { validateFormat } from '@/utils/formatRules'
import type { Id, Served } from '@/utils/serverData'

/** Storage key under which the unit details pass the unit's drums to the collection form. */
export const unitDrumsKey = 'companyOilList'

export type UnitDrum = Served<UnitOil['oilDetails'][number]>

export const payStates: StatusStates = {
  1: { text: '已付款', tone: 'theme' },
  '*': { text: '待付款', tone: 'warn' },
}

/** Returns a count of barrels for sending; 0 counts as not filled in. */
export const barrelsOf = (count: string) =>
  validateFormat(Number(count), 'quantity') ? '' : String(Number(count))

/** Adds up the counts of a unit's drums and names the drums that have one. */
export function unitTotals(drums: readonly { dataId?: Id | null; count: string }[]) {
  const counted = drums.filter(({ count }) => barrelsOf(count))
  return {
    barrels: barrelsOf(sumText(counted.map(({ count }) => count))),
    alldataid: counted.map(({ dataId }) => dataId).join(','),
  }
}

const missingTexts = [
  ['barrels', '收油数量至少为1桶，请填写！'],
  ['price_oil', '付款数不能为空，请填写！'],
  ['licenseplate', '车牌号不能为空，请选择！'],
  ['payimg_qrcode', '收款码不能为空，请上传！'],
  ['payimg_img22', '服务前照片不能为空，请上传！'],
  ['payimg_img33', '服务后照片不能为空，请上传！'],
] as const

/** Returns the message for the first required value that is missing. */
export const validateCollection = (record: Record<(typeof missingTexts)[number][0], string>) =>
  missingTexts.find(([field]) => !record[field])?.[1]

const refusals: Record<string, string> = {
  2: '你没有确认收油权限！',
  3: '最近2分钟有收油！',
  7: '预付款不足！',
}

export const refusalText = (result: fyResultCode) => refusals[result] ?? '确认收油失败！'

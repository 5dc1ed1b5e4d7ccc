import type { StoredLabel } from '@/api/waste/generationConfirmApi'
import type { GenerationOrder } from '@/api/waste/generationOrderApi'
import type { ReceivedWeight, ToStoreRow } from '@/api/waste/plantReceiveApi'
import type { LabelledWaste } from '@/api/waste/wasteCommonApi'
import { weightRule } from '@/components/system/waste/numberRules'
import { minus, sum } from '@/utils/decimal'
import { pickFields, textOf } from '@/utils/serverData'

type Received = Pick<ToStoreRow, 'weight'> & ReceivedWeight

export const receivedWeightRule = weightRule('入库重量')

/** Transfer weight minus received weight. */
export const deviationOf = ({ weight, checkWeight }: Omit<Received, 'diffRemark'>): number =>
  minus(weight, checkWeight)

/** What was entered for a batch, as it is posted: the remark is hidden while nothing deviates. */
export const postedEntry = (row: Received): ReceivedWeight => ({
  checkWeight: row.checkWeight,
  diffRemark: deviationOf(row) ? row.diffRemark : '',
})

export const unexplainedText = (number: number) => `请先填写第${number}行偏差值说明！`

/**
 * Returns why the rows cannot be stored, or "". A missing remark counts on every loaded row, chosen
 * or not. A weighbridge reading may have any number of decimals.
 */
export function validateStoring(loaded: readonly Received[], chosen: readonly Received[]): string {
  if (!chosen.length) return '暂无数据提交！'
  const at = loaded.findIndex((row) => row.checkWeight && deviationOf(row) && !row.diffRemark)
  if (at >= 0) return unexplainedText(at + 1)
  const typed = chosen.map((row) => row.checkWeight).filter((weight) => typeof weight === 'string')
  return typed.map(receivedWeightRule).find(Boolean) ?? ''
}

export const hasOneWaste = (rows: readonly Pick<GenerationOrder, 'wasteName'>[]): boolean =>
  new Set(rows.map((row) => textOf(row.wasteName))).size <= 1

/** Returns the batches' generation time; undefined when there is none or a later batch differs. */
function commonTime(batches: readonly Pick<GenerationOrder, 'generateTime'>[]): string | undefined {
  const times = batches.map((row) => row.generateTime || undefined)
  const first = times.find(Boolean)
  return times.slice(times.indexOf(first)).every((time) => time === first) ? first : undefined
}

/** Returns one label for batches confirmed together. Only its two codes come from the reply. */
export const jointLabel = (
  batches: readonly Pick<GenerationOrder, 'generateTime' | 'weight'>[],
  waste: LabelledWaste | undefined,
  reply: StoredLabel,
): StoredLabel => ({
  ...pickFields(waste, [
    'typeName',
    'pattern',
    'mainComponents',
    'harmfulComponents',
    'emergencyMeasure',
    'features',
  ]),
  ...pickFields(reply, ['figureCode', 'qrCode']),
  wasteName: waste?.name ?? null,
  wasteCode: waste?.wasteCode ?? waste?.code ?? null,
  generateTime: commonTime(batches) ?? null,
  weight: sum(batches.map((row) => row.weight)),
})

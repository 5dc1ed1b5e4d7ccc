import type { GenerationForm, GenerationOrder } from '@/api/waste/generationOrderApi'
import type { CompanyWaste } from '@/api/waste/wasteCommonApi'
import type { StatusStates } from '@/components/common/display/status'
import { showToast } from '@/runtime/notices'
import { fillForm, keepNulls, pickFields, sameId, textOf } from '@/utils/serverData'

/** The fields of a batch that the lab report page takes. */
export type ReportedBatch = Partial<
  Pick<GenerationOrder, 'id' | 'code' | 'wasteId' | 'weight' | 'wasteName'>
>

export const blankRegistration = (): GenerationForm => ({
  id: '',
  generateTime: '',
  genFacility: '',
  wasteId: '',
  wasteRelationId: '',
  wasteName: '',
  name: '',
  text: '',
  value: '',
  typeName: '',
  wasteCode: '',
  features: '',
  mainComponents: '',
  harmfulComponents: '',
  disposition: '',
  weight: '',
  packQuantity: '',
  packCode: '',
  packCapacity: '',
  packTexture: '',
  packVessel: '',
  code: '',
  remark: '',
  detailedDestination: '',
  containerMaterialLabel: '',
  whetherImg: '',
  wasteSource: 'ZCWF',
  whetherCheckout: false,
})

export function blankPlantRegistration(): GenerationForm {
  const form = { ...blankRegistration(), packType: '' }
  delete form.whetherImg
  return form
}

export const wasteOption = (waste: CompanyWaste) => ({
  ...waste,
  text: textOf(waste.name),
  value: textOf(waste.id),
})

const traitFields = [
  'typeName',
  'wasteCode',
  'features',
  'mainComponents',
  'harmfulComponents',
] as const

type Traits = Record<(typeof traitFields)[number], string>

/** The form fields that come from the company's waste entry; all empty without an entry. */
export function wasteTraits(waste: CompanyWaste | undefined) {
  const [id, name] = [textOf(waste?.id), textOf(waste?.name)]
  return {
    ...(Object.fromEntries(traitFields.map((field) => [field, textOf(waste?.[field])])) as Traits),
    wasteId: textOf(waste?.wasteId),
    wasteRelationId: id,
    value: id,
    name,
    text: name,
  }
}

const wasteOf = (batch: GenerationOrder, wastes: readonly CompanyWaste[]) =>
  wastes.find((one) => sameId(one.id, batch.wasteRelationId))

/** Returns false, with a toast, for a batch that was confirmed since the list or form was opened. */
export function isEditable({ status }: GenerationOrder): boolean {
  if (status !== 'YQR') return true
  showToast('该批次已确认，不能修改！')
  return false
}

/** The form of a saved batch. A waste that the company has since removed must be chosen again. */
export const editedBatch = (
  batch: GenerationOrder,
  wastes: readonly CompanyWaste[],
  blank = blankRegistration(),
): GenerationForm => {
  const { wasteSource, ...form } = fillForm(blank, batch)
  return {
    // The server expects the whole record back, including the fields that the form does not show.
    ...batch,
    ...form,
    ...keepNulls({ wasteSource }, batch),
    ...wasteTraits(wasteOf(batch, wastes)),
  }
}

/** A saved batch for viewing. The waste entry's values take precedence over the record's. */
export const viewedBatch = (
  batch: GenerationOrder,
  wastes: readonly CompanyWaste[],
): GenerationOrder => ({
  ...batch,
  ...pickFields(wasteOf(batch, wastes), ['name', ...traitFields]),
})

export const batchStates: StatusStates = {
  DRK: { text: '待入库', tone: 'warn' },
  YQR: { text: '已确认', tone: 'theme' },
  '*': { text: '已退回', tone: 'danger' },
}

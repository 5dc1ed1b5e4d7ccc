import type { GenerationForm } from '@/api/generationOrderApi'
import type { CompanyWaste } from '@/api/wasteCommonApi'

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

/** What a registration takes over from the company's own entry for the waste; nothing of none. */
export function wasteTraits(waste: CompanyWaste | undefined) {
  const { id = '', wasteId = '', name = '', typeName = '', wasteCode = '' } = waste ?? {}
  const { features = '', mainComponents = '', harmfulComponents = '' } = waste ?? {}
  return {
    wasteId,
    wasteRelationId: id,
    value: id,
    name,
    text: name,
    typeName,
    wasteCode,
    features,
    mainComponents,
    harmfulComponents,
  }
}

/**
 * A saved batch for its form: with the waste as the company has it now, which has to be chosen anew
 * when it is gone.
 */
export const withOwnWaste = <T extends GenerationForm>(
  batch: T,
  wastes: readonly CompanyWaste[],
) =>
  batch.wasteRelationId
    ? { ...batch, ...wasteTraits(wastes.find((one) => one.id === batch.wasteRelationId)) }
    : batch

/** How the state of a batch reads to whoever registered it. */
export function batchState(status: string) {
  if (status === 'DRK') return { text: '待入库', tone: 'warn' } as const
  if (status === 'YQR') return { text: '已确认', tone: 'theme' } as const
  return { text: '已退回', tone: 'danger' } as const
}

import type { LabelReprint } from '@/api/socialSources/socialSourceDriverApi'
import type { FigureCodeLabel } from '@/api/warehouse/figureCodeLabelApi'
import type { StoredLabel } from '@/api/waste/generationConfirmApi'
import type { CompanyDetails, LabelledBatch, LabelledWaste } from '@/api/waste/wasteCommonApi'
import { timeToString } from '@/utils/ranvo'

/** The label record that the printer component takes. */
export interface TagFrom {
  wasteName: string
  typeName: string
  code: string
  pattern: string
  mainComponents: string
  harmfulComponents: string
  emergencyMeasure: string
  /** Names of the hazards to tick. */
  features: string[]
  figureCode: string
  unit: string
  user: string
  phone: string
  generateTime: string
  weight: number | string
  /** Address of the QR picture. */
  qrCode: string
  remark: string
}

/** Splits the comma-joined hazard names of a record. */
export const hazardList = (names: string | null | undefined): string[] =>
  (names ?? '').split(/[,，]/).filter(Boolean)

/** Builds the label for a warehouse record, which has no QR picture. */
export const tagFromLabel = (label: FigureCodeLabel): TagFrom => ({
  wasteName: label.wasteAlias,
  typeName: label.wasteTypeName,
  code: label.wasteCode,
  pattern: label.patternName,
  mainComponents: label.mainComponents,
  harmfulComponents: label.harmfulComponents,
  emergencyMeasure: label.emergencyMeasureName,
  features: hazardList(label.featuresName),
  figureCode: label.figureCode,
  unit: label.companyName,
  user: label.contacts,
  phone: label.contactPhone,
  generateTime: label.genDate,
  weight: label.weight,
  qrCode: '',
  remark: label.remark,
})

export function tagFromReprint(label: LabelReprint): TagFrom {
  const { wasteCode, companyName, contacts, contactPhone, features, ...same } = label
  return {
    ...same,
    code: wasteCode,
    unit: companyName,
    user: contacts,
    phone: contactPhone,
    features: hazardList(features),
  }
}

/** Builds the label for newly stored waste; the weight is in tonnes. */
export const tagFromStored = (
  stored: StoredLabel | null | undefined,
  company: CompanyDetails,
  weight: number | string = stored?.weight ?? '',
): TagFrom => ({
  wasteName: stored?.wasteName ?? '',
  typeName: stored?.typeName || stored?.wasteType || '',
  code: stored?.wasteCode ?? '',
  pattern: stored?.pattern ?? '',
  mainComponents: stored?.mainComponents ?? '',
  harmfulComponents: stored?.harmfulComponents ?? '',
  emergencyMeasure: stored?.emergencyMeasure ?? '',
  features: hazardList(stored?.features),
  figureCode: stored?.figureCode ?? '',
  unit: company.companyName ?? '',
  user: company.contactUserName ?? '',
  phone: company.contactPhone ?? '',
  generateTime: stored?.generateTime ?? timeToString(new Date()),
  weight,
  qrCode: stored?.qrCode ?? '',
  remark: '',
})

/** Builds the label for a batch. Missing waste fields fall back to the catalogue entry. */
export function tagFromBatch(
  batch: LabelledBatch,
  waste?: LabelledWaste,
  company?: CompanyDetails,
): TagFrom {
  const textOrCatalogue = (
    field: 'typeName' | 'pattern' | 'mainComponents' | 'harmfulComponents' | 'emergencyMeasure',
  ) => batch[field] || waste?.[field] || ''
  return {
    wasteName: batch.wasteName || waste?.name || '',
    typeName: textOrCatalogue('typeName'),
    code: batch.wasteCode || waste?.code || '',
    pattern: textOrCatalogue('pattern'),
    mainComponents: textOrCatalogue('mainComponents'),
    harmfulComponents: textOrCatalogue('harmfulComponents'),
    emergencyMeasure: textOrCatalogue('emergencyMeasure'),
    // An empty string is a real value: the batch has no hazards.
    features: hazardList(batch.features ?? waste?.features),
    figureCode: batch.figureCode,
    unit: company?.companyName ?? '',
    user: company?.contactUserName ?? '',
    phone: company?.contactPhone ?? '',
    generateTime: batch.generateTime,
    weight: batch.weight,
    qrCode: batch.qrCode,
    remark: batch.remark,
  }
}

import type { FigureCodeLabel } from '@/api/figureCodeLabelApi'
import type { LabelReprint } from '@/api/socialSourceDriverApi'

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

/** Names joined by commas, as records keep them. */
export const hazardList = (names: string | null | undefined): string[] =>
  (names ?? '').split(/[,，]/).filter(Boolean)

/** A label of the warehouse; it carries no code picture. */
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

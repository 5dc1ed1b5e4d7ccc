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

export function tagFromReprint(label: LabelReprint): TagFrom {
  const { wasteCode, companyName, contacts, contactPhone, features, ...same } = label
  return {
    ...same,
    code: wasteCode,
    unit: companyName,
    user: contacts,
    phone: contactPhone,
    features: features === undefined || features === null ? [] : features.split(','),
  }
}

import type { ClientForm, CrmClient } from '@/api/crm/crmClientApi'
import type { Tone } from '@/components/common/display/status'
import type { ChosenPlace } from '@/components/common/map/choosePlace'
import { divisionsOf } from '@/utils/divisions'
import { fillForm, keepNulls, pickFields } from '@/utils/serverData'

const empty: ClientForm = {
  clientName: '',
  socialCreditCode: '',
  salesmanId: '',
  salesmanName: '',
  businessScope: '',
  pointOfContact: '',
  tel: '',
  landline: '',
  province: '',
  city: '',
  county: '',
  lat: '',
  lng: '',
  address: '',
  typesOfWasteProduced: '',
  clientSourceType: '',
  clientType: '',
  clientLevel: '',
  customerStarRating: '',
  comprehensiveEvaluation: '',
  annualPurchaseFrequency: '',
  salesPeriod: '',
  salesMethod: '',
  progress: '',
  originalServiceProvider: '',
  solidWasteAccount: '',
  solidWastePwd: '',
  theManagementPlan: '0',
}

/** Returns the form for a stored or a new customer. Codes become text; coordinates stay numbers. */
export const clientForm = (client?: Partial<CrmClient>): ClientForm => ({
  ...fillForm(empty, client),
  ...pickFields(client, ['lat', 'lng']),
})

const codes = [
  'typesOfWasteProduced',
  'clientSourceType',
  'clientType',
  'clientLevel',
  'customerStarRating',
  'salesMethod',
] as const

/** Returns an edit as it is sent. The dictionary codes are always text. */
export const editedClient = (form: ClientForm, stored?: Partial<CrmClient>): ClientForm => ({
  ...keepNulls(form, stored),
  ...pickFields(form, codes),
})

/** Returns the form fields for a picked place; only its coordinates if the address names no region. */
export function placeFields({ latitude: lat, longitude: lng, address, name }: ChosenPlace) {
  const divisions = divisionsOf(address)
  if (!divisions) return { lat, lng }
  const { province, city, district: county } = divisions
  const street = address.slice(address.indexOf(county) + county.length)
  return { lat, lng, province, city, county, address: name ? `${street}(${name})` : street }
}

export const shortScope = (scope: string) =>
  scope.length > 40 ? `${scope.slice(0, 40)}...` : scope

const tones: Record<string, Tone | undefined> = { 0: 'warn', 1: 'warn', 2: 'theme' }

export const clientTone = (type: unknown) => tones[String(type)]

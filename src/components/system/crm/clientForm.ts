import type { ClientForm, CrmClient } from '@/api/crmClientApi'
import type { ChosenPlace } from '@/components/common/map/choosePlace'
import { divisionsOf } from '@/utils/divisions'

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

/** What the form edits, of a customer or for a new one; codes may have come as numbers. */
export function clientForm(client: Partial<CrmClient> = {}): ClientForm {
  const fields = Object.entries(empty).map(([key, nothing]) => {
    const value = client[key as keyof ClientForm] ?? nothing
    return [key, key === 'lat' || key === 'lng' ? value : String(value)]
  })
  return Object.fromEntries(fields) as ClientForm
}

/** A place of which the address names no region moves the customer on the map only. */
export function placeFields({ latitude: lat, longitude: lng, address, name }: ChosenPlace) {
  const divisions = divisionsOf(address)
  if (!divisions) return { lat, lng }
  const { province, city, district: county } = divisions
  const street = address.slice(address.indexOf(county) + county.length)
  return { lat, lng, province, city, county, address: name ? `${street}(${name})` : street }
}

export const shortScope = (scope: string) =>
  scope.length > 40 ? `${scope.slice(0, 40)}...` : scope

/** Orange until the customer has become a regular one. */
export const clientTone = (type: unknown) =>
  ({ 0: 'warn', 1: 'warn', 2: 'theme' })[String(type)] as 'warn' | 'theme' | undefined

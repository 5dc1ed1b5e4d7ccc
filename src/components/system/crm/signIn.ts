import type { SignIn } from '@/api/crm/attendanceRecordApi'
import type { Place } from '@/runtime/phone'
import { addressText } from '@/utils/divisions'
import type { Served } from '@/utils/serverData'

/** Returns the location fields of a sign-in, as far as the phone knows them. */
export function signInPlace(place: Place | undefined): Partial<SignIn> {
  if (!place) return {}
  const { longitude, latitude, address } = place
  if (!address) return { longitude, latitude }
  const { province = '', city = '', district = '', street = '', streetNum = '' } = address
  const rest = street + streetNum + (address.poiName ?? '')
  return { longitude, latitude, province, city, district, address: rest }
}

export const signInAddress = ({ province, city, district, address }: Served<SignIn>) =>
  addressText(province, city, district, address)

import type { SignIn } from '@/api/attendanceRecordApi'
import type { Place } from '@/runtime/phone'

/** The part of a sign-in that says where it was: as much as the phone knows. */
export function signInPlace(place: Place | undefined): Partial<SignIn> {
  if (!place) return {}
  const { longitude, latitude, address } = place
  if (!address) return { longitude, latitude }
  const { province = '', city = '', district = '', street = '', streetNum = '' } = address
  const rest = street + streetNum + (address.poiName ?? '')
  return { longitude, latitude, province, city, district, address: rest }
}

/** The place as one text. */
export const signInAddress = ({ province, city, district, address }: Partial<SignIn>) =>
  [province, city, district, address].join('')

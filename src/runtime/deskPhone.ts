import { deskCall } from './deskCall'
import {
  androidPermission,
  type PermissionState,
  type Phone,
  type Place,
  systemInfo,
} from './phone'

export const deskPhone: Phone = {
  permission: async (name) =>
    (await deskCall<{ state: PermissionState }>(`permission?name=${name}`)).state,
  async requestPermission(name) {
    const { osName, osVersion } = systemInfo()
    const asked = osName === 'iOS' ? name : androidPermission(name, osVersion)
    return (await deskCall<{ state: PermissionState }>('permission', { name, asked })).state
  },
  openSettings: () => deskCall('settings', {}),
  async position(coordinates) {
    const place = await deskCall<Place>('position')
    if (coordinates !== 'WGS84') return place
    const { transform, WGS84, GCJ02 } = (await import('gcoord')).default
    const [longitude, latitude] = transform([place.longitude, place.latitude], GCJ02, WGS84)
    return { longitude, latitude }
  },
  openUri: async (uri) => (await deskCall<{ isTaken: boolean }>('uri', { uri })).isTaken,
}

import type { PermissionState, Phone, Place } from './phone'

/** The phone as the desk plays it: its answers come from the host, under `/desk/phone`. */
export async function deskCall<T>(path: string, body?: unknown): Promise<T> {
  const reply = await fetch(`/desk/phone/${path}`, {
    method: body === undefined ? 'GET' : 'POST',
    headers: body === undefined ? {} : { 'Content-Type': 'application/json' },
    body: body === undefined ? null : JSON.stringify(body),
  })
  if (!reply.ok) throw new Error(`desk: ${path} ${reply.status}`)
  return (await reply.json()) as T
}

export const deskPhone: Phone = {
  permission: async (name) =>
    (await deskCall<{ state: PermissionState }>(`permission?name=${name}`)).state,
  requestPermission: async (name) =>
    (await deskCall<{ state: PermissionState }>('permission', { name })).state,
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

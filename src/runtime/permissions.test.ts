import { expect, it, vi } from 'vitest'
import { explained, requestPermissions } from './permissions'
import { androidPermission, type Permission, type Phone } from './phone'

const phone = vi.hoisted(() => ({ osName: 'Android', asked: [] as string[] }))

vi.mock(import('./phone'), async (original) => ({
  ...(await original()),
  systemInfo: () => ({ osName: phone.osName }) as never,
  thePhone: () =>
    Promise.resolve({
      permission: () => Promise.resolve('ask'),
      requestPermission: (name) => {
        phone.asked.push(`${name}${explained.value ? ', explained' : ''}`)
        return Promise.resolve('granted')
      },
    } as Partial<Phone> as Phone),
}))

it.each<[string, Permission, string[]]>([
  ['Android', 'camera', ['camera, explained']],
  ['Android', 'phone', ['phone, explained']],
  ['iOS', 'camera', ['camera']],
  ['iOS', 'phone', []],
])('%s, not yet decided on %s: requests %j', async (osName, name, asked) => {
  Object.assign(phone, { osName, asked: [] })
  expect(await requestPermissions([name])).toBe(true)
  expect(phone.asked).toEqual(asked)
  expect(explained.value).toBeUndefined()
})

it('requests the picture permission that matches the Android version', () => {
  expect(androidPermission('storage', '12')).toBe('android.permission.WRITE_EXTERNAL_STORAGE')
  expect(androidPermission('storage', '13.1')).toBe('android.permission.READ_MEDIA_IMAGES')
})

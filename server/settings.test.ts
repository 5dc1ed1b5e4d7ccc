import { expect, test } from 'vitest'
import { missingSettings, readSettings } from './settings'

test.each([
  ['MAIN_SERVER', 'example.org'],
  ['OIL_SERVER', 'https://user:secret@example.org'],
  ['MAP_SERVER', 'https://example.org?key=secret'],
  ['NATIONAL_ORIGIN', 'https://example.org/path'],
  ['FILE_ORIGINS', 'https://example.org,*'],
  ['RELAY_ORIGIN', 'https://report.example.org'],
  ['MAP_CENTER', '108.32'],
  ['PORT', '80a'],
  ['APP_ENV', 'production'],
  ['GF_URL', 'javascript:1'],
  ['BLUETOOTH_SERVICES', 'ff0'],
])('a malformed %s prevents startup', (name, value) => {
  const read = () => readSettings({ [name]: value })
  expect(read).toThrow(name)
  expect(read).not.toThrow('secret')
})

test.each(['https://app.example.org', 'http://app.example.org'])(
  'national pages may not share the app’s host: %s',
  (relay) => {
    const read = () => readSettings({ APP_ORIGIN: 'https://app.example.org', RELAY_ORIGIN: relay })
    expect(read).toThrow('RELAY_ORIGIN')
  },
)

test('addresses and Bluetooth services are normalised', () => {
  const { upstreams, app } = readSettings({
    MAIN_SERVER: 'https://example.org/prod-api/',
    OIL_SERVER: 'https://Example.org:443/oil/',
    FILE_ORIGINS: 'http://a.example:9000/, https://b.example',
    BLUETOOTH_SERVICES: '0xFFB0',
  })
  expect(upstreams.main).toBe('https://example.org')
  expect(upstreams.oil).toBe('https://example.org/oil')
  expect(upstreams.fileOrigins).toEqual(['http://a.example:9000', 'https://b.example'])
  expect(app['bluetoothServices']).toEqual(['0000ffb0-0000-1000-8000-00805f9b34fb'])
  expect(app['desk']).toBeUndefined()
})

test.each(['MAP_SERVER', 'NATIONAL_ORIGIN', 'FILE_ORIGINS'])(
  '%s alone ends the stand-in',
  (name) => {
    const { hasRealServers, app } = readSettings({ [name]: 'https://example.org' })
    expect([hasRealServers, app['desk']]).toEqual([true, undefined])
  },
)

test('missing settings are named with their effect', () => {
  const lines = missingSettings({ MAIN_SERVER: 'https://example.org', MAP_SERVER: ' ' }).join('\n')
  expect(lines).toMatch(/MAP_SERVER：.*门店/)
  expect(lines).toMatch(/GF_URL.*SC_URL.*CRM_URL.*CW_URL.*SITE_URL/s)
  expect(lines).not.toContain('MAIN_SERVER')
})

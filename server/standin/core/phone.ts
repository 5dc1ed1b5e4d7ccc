import { setTimeout } from 'node:timers/promises'
import type { FastifyInstance } from 'fastify'
import type { Permission, PermissionState, Place } from '../../../src/runtime/phone'
import { onReset, when } from './engine'

/** The simulated phone's state: permissions, location, and a log of its actions. */
export interface PhoneState {
  permissions: Record<Permission, PermissionState>
  /** How long the simulated user reads before granting a permission. */
  answerMs: number
  place: Place
  isLocationOn: boolean
  /** Codes that the camera will read, in order. */
  codes: string[]
  /** Whether a map app is installed to handle URIs. */
  hasMapApps: boolean
  /** Calls, map apps and saved files, newest first. */
  log: { time: string; what: string; value: string }[]
}

const atStart = (): PhoneState => ({
  permissions: {
    storage: 'granted',
    camera: 'granted',
    location: 'granted',
    microphone: 'granted',
    phone: 'granted',
  },
  answerMs: 1200,
  place: {
    latitude: 39.9219,
    longitude: 116.4435,
    address: {
      province: '北京市',
      city: '北京市',
      district: '朝阳区',
      street: '朝阳北路',
      streetNum: '101号',
      poiName: '朝阳汽车维修服务部',
    },
  },
  isLocationOn: true,
  codes: [],
  hasMapApps: true,
  log: [],
})

let phone = atStart()
onReset(() => (phone = atStart()))

const note = (what: string, value: string) => void phone.log.unshift({ time: when(), what, value })

export function servePhone(app: FastifyInstance): void {
  app.get('/desk/phone', () => phone)

  app.post<{ Body: Partial<PhoneState> }>('/desk/phone', ({ body }) => {
    const permissions = { ...phone.permissions, ...body.permissions }
    phone = { ...phone, ...body, permissions }
    return phone
  })

  app.get<{ Querystring: { name: Permission } }>('/desk/phone/permission', ({ query }) => ({
    state: phone.permissions[query.name],
  }))

  // The simulated user grants a permission on the first request.
  app.post<{ Body: { name: Permission; asked: string } }>(
    '/desk/phone/permission',
    async (request) => {
      const { body } = request
      if (phone.permissions[body.name] === 'ask') {
        note('询问权限', body.asked)
        await setTimeout(phone.answerMs)
        phone.permissions[body.name] = 'granted'
      }
      const isOff = body.name === 'location' && !phone.isLocationOn
      return { state: isOff ? 'off' : phone.permissions[body.name] }
    },
  )

  // Opening the settings grants the permissions that were denied.
  app.post('/desk/phone/settings', () => {
    for (const name of Object.keys(phone.permissions) as Permission[]) {
      phone.permissions[name] = 'granted'
    }
    note('打开系统设置', '')
    return {}
  })

  app.get('/desk/phone/position', (_, reply) =>
    phone.isLocationOn && phone.permissions.location === 'granted'
      ? phone.place
      : reply.code(503).send({}),
  )

  app.get('/desk/phone/code', () => ({ text: phone.codes.shift() ?? null }))

  app.post<{ Body: { uri: string } }>('/desk/phone/uri', ({ body }) => {
    note('打开应用', body.uri)
    return { isTaken: phone.hasMapApps || body.uri.startsWith('tel:') }
  })

  app.post<{ Body: { name: string; size: number } }>('/desk/phone/saved', ({ body }) => {
    note('保存文件', `/收转运/${body.name}（${body.size} 字节）`)
    return {}
  })
}

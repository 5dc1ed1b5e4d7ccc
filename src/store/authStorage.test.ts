import { beforeEach, expect, test } from 'vitest'
import { setStored } from '@/runtime/storage'
import { adoptSession, getToken, isSessionReplaced, oilSession, removeToken } from './authStorage'

const userInfo = (userId: string, role: string, carNum = '京A1') => ({
  user: { userId, carNum },
  roles: [role],
})

/** Writes a session as another tab would. */
function store(token: string, info: unknown, JSESSIONID: string) {
  setStored('App-Token', token)
  setStored('loginUserInfo', info)
  setStored('userCookies', { JSESSIONID })
}

beforeEach(() => {
  store('T1', userInfo('1', 'fy'), 'J1')
  adoptSession()
})

test.each([
  ['the same user logs in again', 'T2', userInfo('1', 'fy'), ['T2', 'J2', false]],
  ['somebody else logs in', 'T2', userInfo('2', 'fy'), ['T1', 'J1', true]],
  ['a log-in has not loaded its user', 'T2', undefined, ['T1', 'J1', false]],
  ['the role is switched', 'T1', userInfo('1', 'dc'), ['T1', 'J1', true]],
  ['the vehicle is switched', 'T1', userInfo('1', 'fy', '京A2'), ['T1', 'J1', true]],
])('when %s in another tab', (_, token, info, expected) => {
  store(token, info, 'J2')
  expect([getToken(), oilSession()?.['JSESSIONID'], isSessionReplaced()]).toEqual(expected)
})

test('a tab ends its own session only', () => {
  store('T2', userInfo('2', 'fy'), 'J2')
  removeToken()
  expect(getToken()).toBe('')
  adoptSession()
  expect(getToken()).toBe('T2')
  removeToken()
  adoptSession()
  expect(getToken()).toBe('')
})

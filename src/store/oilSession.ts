import type { LoginResult } from '@/api/authApi'
import { getStored, setStored } from '@/runtime/storage'
import { dropOilSession } from './authStorage'

/**
 * Stores the legacy oil server's session. Only a password log-in returns one, so an SMS log-in of
 * the same account keeps the previous session.
 */
export function keepOilSession(result: LoginResult, phone: string): void {
  if (result.sonModule === 'FY' && result.jsessionId) {
    setStored('userCookies', {
      iscomplexpassword: '1',
      userRoleName: result.userRoleName ?? '',
      userID: result.userId ?? '',
      language: 'zh_CN',
      userCompanyID: '',
      userCompanyName: '',
      userCDateUser: result.userCDateUser ?? '',
      userProvinceId: '',
      userCityId: '',
      userAreaId: '',
      userAgenti: '',
      userAgentname: '',
      JSESSIONID: result.jsessionId,
    })
    setStored('userCookiesOwner', phone)
  } else if ((getStored('userCookiesOwner') ?? phone) !== phone) {
    dropOilSession()
  }
}

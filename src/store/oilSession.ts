import type { LoginResult } from '@/api/authApi'
import { getStored, removeStored, setStored } from '@/runtime/storage'

/**
 * The session on the legacy oil server comes with the log-in by password and stays with its account,
 * whose log-in by SMS brings none.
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
    removeStored('userCookies')
    removeStored('userCookiesOwner')
  }
}

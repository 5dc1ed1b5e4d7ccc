import { Role } from '../../../src/utils/roles'
import type { Api } from '../core/api'
import { refuse } from '../core/engine'
import { checkSms, closeSession, logIn, openMainSession, sendSms } from '../core/session'
import { type Account, accountOf, accounts, roleNames } from '../records/accounts'
import { dictionary } from '../records/dictionaries'
import { menuTree } from '../records/menus'

/** Log-in, the current user, menus and dictionaries. */
export default function account(api: Api): void {
  const open = { isOpen: true }

  api.post('/auth/applogin', ({ body }) => logIn(body['username'], body['password']), open)

  api.post(
    '/auth/smslogin',
    ({ body }) => {
      const user = accountOf(String(body['phonenumber'])) ?? refuse('该手机号未注册')
      checkSms(body['phonenumber'], body['smsCode'])
      return openMainSession(user)
    },
    open,
  )

  api.get('/auth/sms/code', ({ query }) => sendSms(String(query['phonenumber'] ?? '')), open)

  api.post(
    '/auth/resetPasswords',
    ({ body }) => {
      const user = accountOf(String(body['phonenumber'])) ?? refuse('该手机号未注册')
      checkSms(body['phonenumber'], body['smsCode'])
      user.password = String(body['password'])
    },
    open,
  )

  api.post('/auth/logout', ({ token }) => void closeSession(token))

  api.get('/system/user/getInfo', ({ user }) => userInfo(user))
  api.get('/system/menuApp/getRouters', ({ user }) => menuTree(user))
  api.get('/system/dict/data/type/:type', ({ params }) => dictionary(params['type'] ?? ''))
  api.get('/system/dict/data/list', ({ query }) => dictionary(String(query['dictType'] ?? '')))

  api.get('/biz/socialSourceRole/getWarnInfo', ({ query }) => {
    const { id, nickName, cardNum, phonenumber, newCard } = accounts.get(query['userId'])
    return {
      isBankCardUpload: newCard ? 'Y' : 'N',
      bankCardInfo: newCard && { userId: id, nickName, cardNum, phonenumber, ...newCard },
    }
  })
}

function userInfo(user: Account) {
  const { company, id } = user
  const roles = user.roles.map((roleKey) => ({ roleKey, roleName: roleNames[roleKey] ?? roleKey }))
  return {
    user: {
      userId: id,
      userName: user.userName,
      nickName: user.nickName,
      avatar: user.avatar,
      city: user.city,
      carNum: user.carNum,
      roles,
      ...company,
      transCompanyName: company.companyName,
      sonModules: user.sonModules,
      bankCard: user.bankCard,
      cardNum: user.cardNum,
      openBank: user.openBank,
      phonenumber: user.phonenumber,
      email: user.email,
      sex: user.sex,
      warehouseId: user.warehouseId,
    },
    roles: user.roles,
    permissions: user.roles.includes(Role.admin) ? ['*:*:*'] : ['app:use'],
    isSpecial: user.roles.includes(Role.chairman),
    roleSetList: roles,
    isHaveOil: user.isHaveOil,
  }
}

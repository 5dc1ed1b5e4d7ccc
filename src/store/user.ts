import { createPinia, defineStore } from 'pinia'
import { getUserMenuList, type RoleMenuItem } from '@/api/account/userMenuApi'
import {
  type BankCard,
  getInfo,
  getWarnInfo,
  type LoginForm,
  type LoginResult,
  type LoginUserInfo,
  logout,
  passwordLogin,
} from '@/api/authApi'
import { isOk } from '@/api/request'
import { setSessionEnd } from '@/api/session'
import { hideLoading } from '@/runtime/notices'
import { relaunch } from '@/runtime/pages'
import { type SystemInfo, systemInfo } from '@/runtime/phone'
import { getStored, removeStored, setStored } from '@/runtime/storage'
import { Role } from '@/utils/roles'
import { fillForm } from '@/utils/serverData'
import {
  adoptSession,
  getToken,
  isSessionReplaced,
  ownsStorage,
  removeToken,
  setClientId,
  setToken,
  setUserInfo,
} from './authStorage'
import { keepOilSession } from './oilSession'
import { tabsOf } from './roleMenus'
import { storageHelper } from './storageHelper'

export const defaultAvatar = '/static/images/system/socialSources/common/touxiang.png'

const emptyCard = (): BankCard => ({
  bankCard: '',
  cardNum: '',
  nickName: '',
  openBank: '',
  phonenumber: '',
  userId: '',
})

/** The fields that survive a restart, with their storage keys. */
export const storeKeyMap = {
  avatar: 'store_avatar',
  name: 'store_name',
  nickName: 'store_nickName',
  city: 'store_city',
  carNum: 'store_carNum',
  roleName: 'store_roleName',
  roles: 'store_roles',
  companyName: 'store_companyName',
  permissions: 'store_permissions',
  isSpecial: 'isSpecial',
  isBankCard: 'store_isBankCard',
  isBankCardUpload: 'store_isBankCardUpload',
  bankCardInfo: 'store_bankCardInfo',
} as const

interface Persisted {
  avatar: string
  name: string
  nickName: string
  city: string
  carNum: string
  roleName: string
  roles: string[]
  companyName: string
  permissions: string[]
  isSpecial: boolean
  isBankCard: boolean
  isBankCardUpload: boolean
  /** A bank card awaiting the driver's confirmation; survives a restart. */
  bankCardInfo: BankCard
}

const emptyUser = (): Persisted => ({
  avatar: '',
  name: '',
  nickName: '',
  city: '',
  carNum: '',
  roleName: '',
  roles: [],
  companyName: '',
  permissions: [],
  isSpecial: false,
  isBankCard: false,
  isBankCardUpload: false,
  bankCardInfo: emptyCard(),
})

function persistedUser(): Persisted {
  const user = emptyUser()
  const stored = Object.entries(storeKeyMap).flatMap(([field, key]) => {
    const value = storageHelper.get(key)
    return value === undefined ? [] : [[field, value]]
  })
  return Object.assign(user, Object.fromEntries(stored))
}

function refuse(reply: { code: number }): never {
  throw reply.code
}

/** Accepts a response only if it succeeded and its session is still the current one. */
async function ofThisSession<T extends { code: number }>(request: Promise<T>): Promise<T> {
  const token = getToken()
  const reply = await request
  if (token !== getToken() || !ownsStorage()) refuse({ code: 401 })
  if (!isOk(reply)) refuse(reply)
  return reply
}

/** Numbers of the last user record that was requested, and of the one that is stored. */
const infos = { asked: 0, stored: 0 }

/** Creates the mutation for a persisted field. */
function persisted<K extends keyof Persisted>(field: K) {
  return function (this: unknown, value: Persisted[K]): void {
    ;(this as Persisted)[field] = value
    storageHelper.set(storeKeyMap[field], value)
  }
}

const useAppStore = defineStore('user', {
  state: () => ({
    ...persistedUser(),
    token: getToken(),
    systemInfo: {} as Partial<SystemInfo>,
    loginUserInfo: getStored<LoginUserInfo>('loginUserInfo'),
    roleMenuList: getStored<RoleMenuItem[]>('roleMenuList') ?? [],
    /** Index in `roleMenuList` of the tab that the tab bar marks. */
    tabBarActive: 0,
  }),

  getters: {
    /**
     * The active role is the first one; "" when the account has none. Any key may arrive, but
     * comparing with a misspelt one does not compile.
     */
    actingRole: (state) => (state.roles[0] ?? '') as Role | '',
  },

  actions: {
    SET_NAME: persisted('name'),
    SET_NICKNAME: persisted('nickName'),
    SET_AVATAR: persisted('avatar'),
    SET_ROLENAME: persisted('roleName'),
    SET_CITY: persisted('city'),
    SET_CARNUM: persisted('carNum'),
    SET_ROLES: persisted('roles'),
    SET_PERMISSIONS: persisted('permissions'),
    SET_COMPANYNAME: persisted('companyName'),
    SET_ISBANKCARD: persisted('isBankCard'),
    SET_ISBANKCARDUPLOAD: persisted('isBankCardUpload'),
    SET_ISSPECIAL: persisted('isSpecial'),
    SET_ISBANKCARDINFO: persisted('bankCardInfo'),

    SET_TOKEN(token: string) {
      this.token = token
    },
    SET_SYSTEM_INFO(info: SystemInfo) {
      this.systemInfo = info
    },
    LOGIN_USER_INFO(info: LoginUserInfo | undefined) {
      this.loginUserInfo = info
    },
    SET_ROLEMENULIST(menus: RoleMenuItem[]) {
      this.roleMenuList = menus
    },
    SET_TABBAR_ACTIVE(index: number) {
      this.tabBarActive = index
    },
    /** Clears the user's data in memory; device data stays. */
    CLEAR_USER_INFO() {
      Object.assign(this, emptyUser())
      this.token = ''
      this.loginUserInfo = undefined
      this.roleMenuList = []
      this.tabBarActive = 0
    },

    /**
     * Starts a session for any log-in method, clearing the previous account's records and oil
     * session.
     */
    openSession(result: LoginResult, phone: string) {
      // Another tab's records go too.
      adoptSession()
      this.dropUserRecords()
      keepOilSession(result, phone)
      setToken(result.access_token)
      setClientId(result.client_id ?? '')
      this.SET_TOKEN(result.access_token)
    },

    dropUserRecords() {
      this.CLEAR_USER_INFO()
      storageHelper.clean()
      removeStored('loginUserInfo')
      removeStored('roleMenuList')
      for (const key of ['userContractData', 'publishPrice', 'oilDataList', 'rkDataList'])
        removeStored(key)
    },

    async Login(form: LoginForm) {
      const username = form.username.trim()
      const reply = await passwordLogin({ ...form, username })
      if (!isOk(reply) || !reply.data?.access_token) refuse(reply)
      this.openSession(reply.data, username)
    },

    async GetInfo(type?: string | number) {
      const own = ++infos.asked
      const reply = await ofThisSession(getInfo(type))
      const info = reply.data ?? refuse(reply)
      const user = info.user ?? {}
      const role = info.roles?.[0] ?? ''
      const hasCard = role === Role.oilCollector || role === Role.batteryCollector
      const warn = hasCard ? await ofThisSession(getWarnInfo(user.userId ?? '')) : undefined
      // A late reply would bring back the role or company from before a switch.
      if (own < infos.stored) return reply
      infos.stored = own

      this.LOGIN_USER_INFO(info)
      setUserInfo(info)
      if (info.roles?.length) {
        this.SET_ROLES(info.roles)
        this.SET_PERMISSIONS(info.permissions ?? [])
      } else {
        this.SET_ROLES(['ROLE_DEFAULT'])
      }
      this.SET_NAME(user.userName ?? '')
      this.SET_NICKNAME(user.nickName ?? '')
      this.SET_AVATAR(user.avatar || defaultAvatar)
      this.SET_CITY(user.city ?? '')
      this.SET_CARNUM(user.carNum ?? '')
      this.SET_ROLENAME(user.roles?.[0]?.roleName ?? '')
      this.SET_COMPANYNAME(user.companyName ?? '')
      this.SET_ISSPECIAL(info.isSpecial ?? false)
      if (warn?.data) this.SET_ISBANKCARDINFO(fillForm(emptyCard(), warn.data.bankCardInfo))
      this.SET_ISBANKCARDUPLOAD(warn?.data?.isBankCardUpload === 'Y')
      this.SET_ISBANKCARD(!user.bankCard)
      return reply
    },

    async GetUseRole(type?: string | number) {
      const reply = await ofThisSession(getUserMenuList(type))
      const menus = tabsOf(reply.data ?? [])
      setStored('roleMenuList', menus)
      this.SET_ROLEMENULIST(menus)
      return reply
    },

    /**
     * Reloads the user after a switch of role, company, warehouse or vehicle. Returns false on
     * failure and drops the previous role's menus, so that the next tab reloads them.
     */
    async GetUseInfoAll() {
      const loads = await Promise.allSettled([this.GetInfo(1), this.GetUseRole(1)])
      if (loads.some((load) => load.status === 'rejected')) {
        removeStored('roleMenuList')
        this.SET_ROLEMENULIST([])
        return false
      }
      this.SET_TABBAR_ACTIVE(this.roleMenuList.length - 1)
      return true
    },

    /** Logs out at the user's request; the session is kept if the request fails. */
    async LogOut() {
      await logout()
      this.closeSession()
    },

    closeSession() {
      removeToken()
      storageHelper.clean()
      this.CLEAR_USER_INFO()
    },

    /** Leaves every page for the home of the user who has taken over the storage. */
    startAfresh() {
      adoptSession()
      this.$reset()
      this.GetSystemInfo()
      hideLoading()
      relaunch('/pages/index')
    },

    /** Ends an expired session regardless of the server's response. */
    endExpired() {
      if (isSessionReplaced()) return this.startAfresh()
      void logout('none').catch(() => {})
      this.closeSession()
      hideLoading()
      relaunch('/pages/login')
    },

    GetSystemInfo() {
      const info = systemInfo()
      this.SET_SYSTEM_INFO(info)
      setStored('systemInfo', info)
    },
  },
})

export const pinia = createPinia()
export const appStore = useAppStore(pinia)

setSessionEnd(() => appStore.endExpired())

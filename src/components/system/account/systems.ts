import { appConfig } from '@/appConfig'
import { openWebViewWithParams } from '@/composables/webViewOpener'
import { showDialog, showToast } from '@/runtime/notices'
import { openPage, relaunch } from '@/runtime/pages'
import { getStored, setStored } from '@/runtime/storage'
import { webAddress } from '@/runtime/webView'
import { getToken } from '@/store/authStorage'
import { appStore } from '@/store/user'

/** The systems of the platform by their numbers; 5, the battery and oil system, has no tile. */
export const systems = [
  { number: 7, name: '运力系统', icon: 'truck' },
  { number: 1, name: '智能收转运', icon: 'recycle' },
  { number: 4, name: 'CRM', icon: 'people' },
  { number: 6, name: '电池回收', icon: 'battery' },
  { number: 2, name: '服务商城', icon: 'store' },
  { number: 3, name: '交易平台', icon: 'price' },
] as const

const webApps: Record<number, string> = {
  2: appConfig.scUrl && `${appConfig.scUrl}pages/tabBar/home/home`,
  3: appConfig.gfUrl && `${appConfig.gfUrl}pages/index/index`,
  4: appConfig.crmUrl && `${appConfig.crmUrl}pages/login/login`,
  6: appConfig.cwUrl,
}

/** Returns true for an address within one of the platform's web applications. */
export function isPlatformPage(address: unknown): boolean {
  const url = webAddress(address)
  const { scUrl, gfUrl, crmUrl, cwUrl } = appConfig
  return [scUrl, gfUrl, crmUrl, cwUrl].some(
    (root) => url && root && new URL(root).origin === new URL(url).origin,
  )
}

/** The system chosen last; 0 for none. */
export const chosenSystem = () => Number(getStored('menuIndex')) || 0

export type Destination = 'home' | 'batteries' | 'driver' | 'chooser' | 'refused'

/** Returns where a user lands after logging in for a system. */
export function landingOf(system: number, companyType: string | null | undefined): Destination {
  if (companyType === 'GF') return system === 1 || system === 5 ? 'refused' : 'chooser'
  if (system === 5) return companyType === 'HS' ? 'batteries' : 'refused'
  return system === 7 ? 'driver' : 'home'
}

async function refuseAccess(system: number): Promise<void> {
  const name = system === 1 ? '【智能收转运】' : '【废电池(油)】'
  const { confirm } = await showDialog({
    title: '系统提示',
    text: `当前登录账号没有权限访问${name}系统！是否切换账号登录？`,
    confirmText: '是',
    cancelText: '否',
  })
  openPage(confirm ? '/pages/login' : '/pages/systemIndex')
}

export function openSystem(system: number, companyType: string | null | undefined): void {
  const open: Record<Destination, () => unknown> = {
    home: () => {
      appStore.SET_TABBAR_ACTIVE(0)
      relaunch('/pages/index')
    },
    batteries: () => openPage('/pages/system/wasteBatteries/index/index'),
    driver: () => openPage('/pages/system/driver/index'),
    chooser: () => openPage('/pages/systemIndex'),
    refused: () => refuseAccess(system),
  }
  void open[landingOf(system, companyType)]()
}

/** Opens the system whose tile was tapped. */
export function goSystem(system: number): void {
  setStored('menuIndex', system)
  const webApp = webApps[system]
  if (webApp) return openWebViewWithParams(webApp)
  if (system === 7) return void openPage('/pages/system/driver/index')
  if (system !== 1 && system !== 5) return showToast('系统模块正在开发中...')
  const user = getToken() ? appStore.loginUserInfo?.user : undefined
  if (user) openSystem(system, user.companyType)
  else openPage('/pages/login')
}

import { appOrigin, installedSettings, originAtPort } from '@/runtime/settings'

const installed = installedSettings()

function setting<T>(name: string, fallback: T): T {
  const value = installed[name]
  return value === undefined || value === '' ? fallback : (value as T)
}

const origin = appOrigin()

/** Returns a web application's address. Without one it is the stand-in's sample, or else ''. */
const webApp = (name: string, sample: string) =>
  setting(name, installed.desk ? `/web-apps/${sample}` : '').replace(/^\/(?!\/)/, `${origin}/`)

const withSlash = (root: string) => root.replace(/[^/]$/, '$&/')

/** Settings that differ between installations; the host injects them at startup. */
export const appConfig = {
  baseUrl: setting('baseUrl', `${origin}/prod-api`),
  baseFyUrl: setting('baseFyUrl', `${origin}/oil-server/`),
  weighUrl: setting('weighUrl', `${origin}/weighing-server`),
  /** The map provider's web service and tile URLs; without tiles a grid is drawn. */
  mapUrl: setting('mapUrl', `${origin}/map-server`),
  mapTileUrl: setting('mapTileUrl', ''),
  /** Longitude and latitude of the middle of the served region. */
  mapCenter: setting('mapCenter', '108.320004,22.82402').split(',').map(Number) as [number, number],
  gfUrl: withSlash(webApp('gfUrl', 'gf')),
  scUrl: withSlash(webApp('scUrl', 'sc')),
  crmUrl: withSlash(webApp('crmUrl', 'crm')),
  cwUrl: webApp('cwUrl', 'cw'),
  /** The app store where users download missing apps. */
  appMarketUrl: setting('appMarketUrl', ''),
  isAMapCoord: setting('isAMapCoord', false),
  /** The national manifest system, and the origin on which the host relays its pages. */
  nationalOrigin: setting('nationalOrigin', ''),
  relayOrigin: setting('relayOrigin', originAtPort(setting('relayPort', 0))),
  appClientId: setting('appClientId', ''),
  /** Default plate number for requests to the weighing server. */
  weighPlateNumber: setting('weighPlateNumber', ''),
  /** The operating firm, as party A of the collectors' recycling contracts. */
  operator: {
    name: setting('operatorName', 'Vantrel公司'),
    shortName: setting('operatorShortName', 'Vantrel'),
    address: setting('operatorAddress', ''),
    creditCode: setting('operatorCreditCode', ''),
    permit: setting('operatorPermit', ''),
  },
  /** The product name shown to users. */
  brandName: setting('brandName', 'Kelvane'),
  fileUrl: '_doc/app_save/',
  uploadOS: 11,
  env: setting<'pro' | 'test' | 'dev'>('env', 'pro'),
  appInfo: {
    name: 'ranvo-app',
    version: '1.2.9',
    logo: '/static/logo.png',
    site_url: webApp('siteUrl', 'filing'),
    icpNumber: setting('icpNumber', ''),
    templateUrl: setting('templateUrl', ''),
    templateDocsUrl: setting('templateDocsUrl', ''),
    agreements: [
      { title: '隐私政策', url: setting('privacyUrl', '') },
      { title: '用户服务协议', url: setting('agreementUrl', '') },
    ],
  },
}

type Environment = Record<string, string | undefined>

/** Base addresses without a trailing slash; empty when not configured. */
export interface Upstreams {
  main: string
  oil: string
  weighing: string
  map: string
  /** Key of the map provider's web service. It never reaches the browser. */
  webAmapKey: string
  nationalOrigin: string
  fileOrigins: string[]
}

export interface Settings {
  host: string
  /** 0 takes any free port. */
  port: number
  relayPort: number | undefined
  /** The public origins of the app and the national relay, when behind a proxy. */
  publicOrigins: { app: string; relay: string } | undefined
  /** False when the stand-in simulates all servers. */
  hasRealServers: boolean
  upstreams: Upstreams
  /** Settings that the app reads at startup. */
  app: Record<string, unknown>
}

export class SettingError extends Error {}

/** Settings that the app gets as they are, each with its variable. */
const appSettings: Record<string, string> = {
  appClientId: 'APP_CLIENT_ID',
  gfUrl: 'GF_URL',
  scUrl: 'SC_URL',
  crmUrl: 'CRM_URL',
  cwUrl: 'CW_URL',
  siteUrl: 'SITE_URL',
  icpNumber: 'ICP_NUMBER',
  templateUrl: 'TEMPLATE_URL',
  templateDocsUrl: 'TEMPLATE_DOCS_URL',
  privacyUrl: 'PRIVACY_URL',
  agreementUrl: 'AGREEMENT_URL',
  appMarketUrl: 'APP_MARKET_URL',
  operatorName: 'OPERATOR_NAME',
  operatorShortName: 'OPERATOR_SHORT_NAME',
  brandName: 'BRAND_NAME',
  operatorAddress: 'OPERATOR_ADDRESS',
  operatorCreditCode: 'OPERATOR_CREDIT_CODE',
  operatorPermit: 'OPERATOR_PERMIT',
  mapTileUrl: 'MAP_TILE_URL',
  mapCenter: 'MAP_CENTER',
  weighPlateNumber: 'WEIGH_PLATE_NUMBER',
}

/** The services that common printers and scales use to carry plain bytes. */
const serialServices =
  'ff00,ffe0,fff0,18f0,49535343-fe7d-4ae5-8fa9-9fafd205e455,6e400001-b5a3-f393-e0a9-e50e24dcca9e'

/** The plate under which the stand-in weighs a producer's waste. */
export const yardPlate = '京A00021'

/** What stops working when a setting is missing beside real servers. */
const neededSettings = {
  MAIN_SERVER: '无法登录，所有业务都不可用',
  APP_CLIENT_ID: '主服务器会拒绝登录和所有请求',
  OIL_SERVER: '废油管理的页面不可用',
  WEIGHING_SERVER: '无法读取地磅',
  WEIGH_PLATE_NUMBER: '没有车牌的称重页面无法读取地磅',
  MAP_SERVER: '无法解析地址和规划路线，也就无法登记门店',
  MAP_SERVICE_KEY: '地图服务会拒绝请求，也就无法登记门店',
  NATIONAL_ORIGIN: '废电池和废机油订单无法上报国家系统',
  FILE_ORIGINS: '文件服务器上的文件无法读取：标签打印、导出、打开附件和裁剪头像会失败',
  GF_URL: '无法打开交易平台',
  SC_URL: '无法打开服务商城',
  CRM_URL: '无法打开 CRM',
  CW_URL: '无法打开电池回收',
  SITE_URL: '无法打开 ICP 备案信息',
  OPERATOR_NAME: '收运人员签署的合同上，甲方不是贵公司',
  OPERATOR_ADDRESS: '收运人员签署的合同上，甲方没有地址',
  OPERATOR_CREDIT_CODE: '收运人员签署的合同上，甲方没有统一社会信用代码',
}

export function missingSettings(environment: Environment): string[] {
  return Object.entries(neededSettings)
    .filter(([name]) => !environment[name]?.trim())
    .map(([name, effect]) => `${name}：${effect}`)
}

function reject(name: string, expected: string): never {
  // The value is left out: it may hold a password.
  throw new SettingError(`设置 ${name} 有误：应为${expected}`)
}

function parseAddress(name: string, value: string, kind: 'base' | 'origin'): string {
  if (!value) return ''
  const url = /^https?:\/\/\S+$/i.test(value) && URL.canParse(value) ? new URL(value) : undefined
  const address = url?.href.replace(/\/+$/, '')
  const allowed = url && url.origin + (kind === 'base' ? url.pathname.replace(/\/+$/, '') : '')
  if (address && address === allowed) return address
  const without = kind === 'base' ? '账号和参数' : '路径、账号和参数'
  return reject(name, `形如 https://example.org 的地址，不含${without}`)
}

function parsePort(name: string, value: string): number | undefined {
  if (!value) return undefined
  return /^\d+$/.test(value) && Number(value) < 65536
    ? Number(value)
    : reject(name, '介于 0 和 65535 的端口号')
}

function parseService(value: string): string {
  const id = value.toLowerCase().replace(/^0x/, '')
  if (/^[\da-f]{4}$/.test(id)) return `0000${id}-0000-1000-8000-00805f9b34fb`
  if (/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/.test(id)) return id
  return reject('BLUETOOTH_SERVICES', '用逗号分隔的 4 位十六进制数或完整 UUID')
}

const splitList = (value: string) => value.split(/[\s,]+/).filter(Boolean)

/** Reads and validates all settings. Throws a `SettingError` for the first malformed one. */
export function readSettings(environment: Environment): Settings {
  const text = (name: string) => environment[name]?.trim() ?? ''
  const base = (name: string) => parseAddress(name, text(name), 'base')
  const origin = (name: string) => parseAddress(name, text(name), 'origin')
  const oneOf = (name: string, ...values: string[]) =>
    values.find((value) => value === (text(name) || values[0])) ??
    reject(name, `以下之一：${values.join('、')}`)
  const appSetting = (name: string) =>
    name.endsWith('_URL') && !/^(https?:\/\/\S+|\/\S*)?$/i.test(text(name))
      ? reject(name, '以 http://、https:// 或 / 开头的地址')
      : text(name)

  const servers: Omit<Upstreams, 'webAmapKey'> = {
    // The host adds this path itself.
    main: base('MAIN_SERVER').replace(/\/prod-api$/, ''),
    oil: base('OIL_SERVER'),
    weighing: base('WEIGHING_SERVER'),
    map: base('MAP_SERVER'),
    nationalOrigin: origin('NATIONAL_ORIGIN'),
    fileOrigins: splitList(text('FILE_ORIGINS')).map((value) =>
      parseAddress('FILE_ORIGINS', value, 'origin'),
    ),
  }
  const hasRealServers = Object.values(servers).some((address) => address.length > 0)

  const [app, relay] = [origin('APP_ORIGIN'), origin('RELAY_ORIGIN')]
  if (relay && !app) reject('APP_ORIGIN', '应用的公开地址（设置了 RELAY_ORIGIN 时必填）')
  if (app && (!relay || new URL(relay).host === new URL(app).host)) {
    reject('RELAY_ORIGIN', '与 APP_ORIGIN 不同的端口或子域名（设置了 APP_ORIGIN 时必填）')
  }

  if (!/^(-?\d+(\.\d+)?\s*,\s*-?\d+(\.\d+)?)?$/.test(text('MAP_CENTER'))) {
    reject('MAP_CENTER', '形如 108.32,22.82 的经度和纬度')
  }

  return {
    host: text('HOST') || '127.0.0.1',
    port: parsePort('PORT', text('PORT')) ?? 8080,
    relayPort: parsePort('RELAY_PORT', text('RELAY_PORT')),
    publicOrigins: app ? { app, relay } : undefined,
    hasRealServers,
    upstreams: { ...servers, webAmapKey: text('MAP_SERVICE_KEY') },
    app: {
      ...Object.fromEntries(
        Object.entries(appSettings).map(([name, variable]) => [name, appSetting(variable)]),
      ),
      env: oneOf('APP_ENV', 'pro', 'test', 'dev'),
      isAMapCoord: oneOf('MAP_CONVERTS_POSITION', 'false', 'true') === 'true',
      bluetoothServices: splitList(text('BLUETOOTH_SERVICES') || serialServices).map(parseService),
      ...(!hasRealServers && {
        desk: true,
        mapCenter: text('MAP_CENTER') || '116.4,39.9',
        weighPlateNumber: text('WEIGH_PLATE_NUMBER') || yardPlate,
        operatorName: text('OPERATOR_NAME') || '绿源环保科技有限公司',
        operatorAddress: text('OPERATOR_ADDRESS') || '北京市朝阳区金盏工业园区6号',
        operatorCreditCode: text('OPERATOR_CREDIT_CODE') || '91110105MA01LY6H8B',
      }),
    },
  }
}

const env = (name: string) => process.env[name]?.trim() || ''

export interface Servers {
  main: string
  oil: string
  weighing: string
  map: string
}

const bare = (address: string) => address.replace(/\/+$/, '')

/** The real servers. With the main one set, nothing of the stand-in answers. */
export const servers: Servers = {
  main: bare(env('MAIN_SERVER')),
  oil: bare(env('OIL_SERVER')),
  weighing: bare(env('WEIGHING_SERVER')),
  map: bare(env('MAP_SERVER')),
}

export const hasRealServers = Object.values(servers).some(Boolean)

/** What the app reads when it starts: each setting from the variable beside it. */
const appSettings: Record<string, string> = {
  env: 'APP_ENV',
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
  mapTileUrl: 'MAP_TILE_URL',
  mapCenter: 'MAP_CENTER',
  MmapKey: 'MAP_KEY',
  securityJsCode: 'MAP_SECURITY_CODE',
  webAmapKey: 'MAP_SERVICE_KEY',
  weighPlateNumber: 'WEIGH_PLATE_NUMBER',
}

/** The cart that a producer's waste stands on when the stand-in weighs it. */
export const yardPlate = '京A00021'

export function settingsForApp(): Record<string, unknown> {
  return {
    ...Object.fromEntries(Object.entries(appSettings).map(([name, key]) => [name, env(key)])),
    isAMapCoord: env('MAP_CONVERTS_POSITION') === 'true',
    ...(!hasRealServers && {
      desk: true,
      weighPlateNumber: env('WEIGH_PLATE_NUMBER') || yardPlate,
    }),
  }
}

/** 0 takes any free port. */
export const port = Number(env('PORT') || 8080)
export const host = env('HOST') || '127.0.0.1'

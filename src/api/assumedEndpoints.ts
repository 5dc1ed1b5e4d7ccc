import type { WriteKind } from './lostWrites'
import { type DataReply, type Params, type Reply, serverRequest, withQuery } from './request'

/** `kind` is required for a GET that changes something and for a POST that adds a record. */
type Endpoint = [method: 'get' | 'post' | 'put' | 'delete', path: string, kind?: WriteKind]

/**
 * Endpoints whose method and path are not confirmed by the servers' owners. Check each against the
 * real servers before going live, and correct it here; `docs/operating.md` lists what else to ask.
 * `{name}` is a path parameter; other arguments go in the query for GET and DELETE, and in the JSON
 * body for POST and PUT.
 */
const assumedEndpoints = {
  getDicts: ['get', '/system/dict/data/type/{type}'],
  listData: ['get', '/system/dict/data/list'],

  getUserProfile: ['get', '/system/user/profile'],
  updateUserProfile: ['put', '/system/user/profile'],
  uploadAvatar: ['post', '/system/user/profile/avatar'],

  addSocialSource: ['post', '/biz/socialSource/add', 'create'],
  getBatteryVarietyList: ['get', '/biz/socialSource/getBatteryVarietyList'],

  getFigureCodeLabel: ['get', '/biz/figureCodeLabel/list'],
  getContactsList: ['get', '/biz/figureCodeLabel/getContactsList'],

  getWarnInfoList: ['get', '/biz/warnInfo/list'],
  // Sent unseen: its lost reply must not reload the page that the message has opened.
  setMsgRead: ['post', '/biz/warnInfo/read', 'always'],
  setMsgAllRead: ['post', '/biz/warnInfo/readAll'],

  getProfitStatementList: ['get', '/biz/profitStatement/list'],
  getProfitStatementInfo: ['get', '/biz/profitStatement/{id}'],
  profitStatementApprove: ['post', '/biz/profitStatement/approve', 'step'],

  transportationCostPdf: ['get', '/biz/transportationCostMain/downloadPdf'],

  // Oil server. The request layer recognises it by "/mobileoil" or "/oilcollect" in the path.
  getRecycleOilRecordList: ['get', '/mobileoil!getCollectionList.do'],
  updateOilCollection: ['get', '/oilcollect!updatecollection.do', 'change'],
} satisfies Record<string, Endpoint>

type EndpointName = keyof typeof assumedEndpoints

/** Fills the placeholders of an endpoint's path and returns the arguments that are left. */
function resolve(name: EndpointName, args: object) {
  const [method, template, kind] = assumedEndpoints[name] as Endpoint
  const rest: Params = { ...args }
  const url = template.replace(/\{(\w+)\}/g, (_, key: string) => {
    const value = rest[key]
    delete rest[key]
    return encodeURIComponent(String(value ?? ''))
  })
  return { method, url, rest, kind }
}

/** Sends a request to an assumed endpoint. `T` is the whole reply. */
export function callAssumed<T = DataReply>(
  name: EndpointName,
  args: object = {},
): Promise<Reply<T>> {
  const { method, url, rest, kind } = resolve(name, args)
  return method === 'get' || method === 'delete'
    ? serverRequest<T>({ url, method, kind, params: rest })
    : serverRequest<T>({ url, method, kind, data: Array.isArray(args) ? args : rest })
}

/** Returns path and query of an assumed endpoint, for an upload or a download. */
export function assumedPath(name: EndpointName, args: object = {}): string {
  const { url, rest } = resolve(name, args)
  return withQuery(url, rest)
}

import { type DataReply, type Params, type Reply, serverRequest, withQuery } from './request'

/** A GET that changes something is marked as a write. */
type Endpoint = [method: 'get' | 'post' | 'put' | 'delete', path: string, kind?: 'write']

/*
 * To send on before going live.
 *
 * To the main server's owner:
 * 1. Can `fromStep` be null in /biz/app/trackingOrder/getInTransitList, on a started trip?
 *    A stop that is not begun needs 0 or "". With null, the driver cannot ask to withdraw it.
 * 2. Does /biz/wmsPayOrder/payNow refuse a second request for a `payNo` that is being paid or is
 *    paid? When a reply is lost the driver may pay again, and only the server can prevent that.
 * 3. Can an id be a JSON number of 19 digits? JavaScript rounds such numbers, so a write would name
 *    another record. Ids of more than 15 digits must be sent as text.
 * 4. Which prices count when /biz/prodOrder/addOrder receives a withdrawn order again? The app sends
 *    the lines with their old prices; our sample server replaces them with today's.
 *
 * To the operating firm:
 * 5. Is the wording of the collectors' contracts right? It is ours, and you must review it before
 *    anyone signs. It is in src/components/system/fleet/contractTemplates.ts.
 */

/**
 * Endpoints whose method and path are not confirmed by the servers' owners. Check each against the
 * real servers before going live, and correct it here. `{name}` is a path parameter; other
 * arguments go in the query for GET and DELETE, and in the JSON body for POST and PUT.
 */
const assumedEndpoints = {
  getDicts: ['get', '/system/dict/data/type/{type}'],
  listData: ['get', '/system/dict/data/list'],

  getUserProfile: ['get', '/system/user/profile'],
  updateUserProfile: ['put', '/system/user/profile'],
  uploadAvatar: ['post', '/system/user/profile/avatar'],

  addSocialSource: ['post', '/biz/socialSource/add'],
  getBatteryVarietyList: ['get', '/biz/socialSource/getBatteryVarietyList'],

  getFigureCodeLabel: ['get', '/biz/figureCodeLabel/list'],
  getContactsList: ['get', '/biz/figureCodeLabel/getContactsList'],

  getWarnInfoList: ['get', '/biz/warnInfo/list'],
  setMsgRead: ['post', '/biz/warnInfo/read'],
  setMsgAllRead: ['post', '/biz/warnInfo/readAll'],

  getProfitStatementList: ['get', '/biz/profitStatement/list'],
  getProfitStatementInfo: ['get', '/biz/profitStatement/{id}'],
  profitStatementApprove: ['post', '/biz/profitStatement/approve'],

  transportationCostPdf: ['get', '/biz/transportationCostMain/downloadPdf'],

  // Oil server. The request layer recognises it by "/mobileoil" or "/oilcollect" in the path.
  getRecycleOilRecordList: ['get', '/mobileoil!getCollectionList.do'],
  updateOilCollection: ['get', '/oilcollect!updatecollection.do', 'write'],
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
  return { method, url, rest, isWrite: kind === 'write' }
}

/** Sends a request to an assumed endpoint. `T` is the whole reply. */
export function callAssumed<T = DataReply>(
  name: EndpointName,
  args: object = {},
): Promise<Reply<T>> {
  const { method, url, rest, isWrite } = resolve(name, args)
  return method === 'get' || method === 'delete'
    ? serverRequest<T>({ url, method, isWrite, params: rest })
    : serverRequest<T>({ url, method, data: Array.isArray(args) ? args : rest })
}

/** Returns path and query of an assumed endpoint, for an upload or a download. */
export function assumedPath(name: EndpointName, args: object = {}): string {
  const { url, rest } = resolve(name, args)
  return withQuery(url, rest)
}

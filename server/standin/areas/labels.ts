import { restricted } from '../core/access'
import type { Api, Call } from '../core/api'
import type { Desk } from '../core/desk'
import { filter, page, pick, refuse, today, when } from '../core/engine'
import { isCollectorStaff, isKeeper, warehouses } from '../records/accounts'
import { clients } from '../records/clients'
import {
  categories,
  categoryOf,
  collector,
  type Label,
  labels,
  latestOf,
  newLabel,
  wasteCodes,
} from '../records/labels'
import { stores } from '../records/stores'

const settable = [
  'type',
  'ylRegisterType',
  'licenseNumber',
  'wasteCode',
  'genDate',
  'serialNumber',
  'figureCode',
  'wasteType',
  'wasteTypeName',
  'wasteId',
  'wasteName',
  'wasteAlias',
  'weight',
  'features',
  'featuresName',
  'pattern',
  'patternName',
  'mainComponents',
  'harmfulComponents',
  'emergencyMeasure',
  'emergencyMeasureName',
  'companyId',
  'companyName',
  'contacts',
  'contactPhone',
  'remark',
] as const

/** A kind has one category, and offers only codes of that category. */
const kindCategories: Record<string, string> = { DC: '31', FY: '08', ZHWF: '49' }
const codesOfKind = (kind: unknown) =>
  wasteCodes.filter(
    (one) => !kind || (one.kind === kind && one.category === kindCategories[one.kind]),
  )

export default function labelArea(server: Api, desk: Desk): void {
  const api = restricted(server, isKeeper)
  const own = ({ user }: Pick<Call, 'user'>) =>
    labels.rows.filter((one) => one.ownerId === user.company.companyId)
  const byCode = (call: Pick<Call, 'user'>, code: unknown) =>
    own(call).find((one) => one.figureCode === code)

  api.get('/biz/figureCodeLabel/list', (call) => {
    const word = String(call.query['queryCode'] ?? '')
    const rows = filter(own(call), call.query, { type: 'is' }).filter((one) =>
      [one.companyName, one.wasteAlias, one.wasteName, one.wasteCode].some((text) =>
        text.includes(word),
      ),
    )
    return page(rows, call.query)
  })
  api.get('/biz/figureCodeLabel/getFigureCode', ({ query }) => latestOf(String(query['date'])))
  api.get('/biz/figureCodeLabel/getFigureCodeInfo/:code', (call) =>
    byCode(call, call.params['code']),
  )
  api.get('/biz/figureCodeLabel/:id', (call) =>
    own(call).find((one) => one.id === call.params['id']),
  )

  // Keeps one label per figure code; each print is added to its log.
  api.post('/biz/figureCodeLabel/add', (call) => {
    const { body, user } = call
    const given = pick<Label, (typeof settable)[number]>(body, settable)
    if (!given.figureCode) refuse('数字识别码不能为空')
    const label =
      byCode(call, given.figureCode) ??
      labels.add({
        ...newLabel('900-052-31', { type: 'ZZRK', genDate: today(), weight: '' }),
        ownerId: user.company.companyId,
      })
    Object.assign(label, given)
    const { printSize, printNumber } = body as Partial<Label>
    if (!printNumber) return
    Object.assign(label, { printSize, printNumber })
    const print = { createTime: when(), operatorName: user.nickName, printNumber }
    label.infoList = [print, ...(label.infoList ?? [])]
  })
  api.put('/bizpc/figureCodeLabel', (call) => {
    const given = pick<Label, (typeof settable)[number]>(call.body, settable)
    const label = own(call).find((one) => one.id === call.body['id']) ?? refuse('数据不存在')
    const other = byCode(call, given.figureCode)
    if (other && other !== label) refuse('数字识别码已存在')
    Object.assign(label, given)
  })

  // The options of the label form.
  const units = () => [
    collector,
    ...stores.rows.map(({ companyName, licenseNumber, nickName, phonenumber }) => ({
      companyName,
      licenseNumber,
      contactPerson: nickName,
      contactPhone: phonenumber,
    })),
    ...clients.rows.map((one) => ({
      companyName: one.clientName,
      licenseNumber: one.socialCreditCode,
      contactPerson: one.pointOfContact,
      contactPhone: one.tel,
    })),
  ]
  server.get('/system/company/getInfo', (call) => ({
    ...(isCollectorStaff(call) && collector),
    ...call.user.company,
    id: call.user.company.companyId,
    type: '2',
    remark: '总部',
  }))
  api.get('/biz/figureCodeLabel/getCompanyInfo', ({ query }) => {
    const word = String(query['queryCode'] ?? '')
    const rows = units().filter(
      (one) => one.licenseNumber && `${one.companyName} ${one.licenseNumber}`.includes(word),
    )
    return page(
      rows.map(({ companyName, licenseNumber }) => ({ companyName, licenseNumber })),
      query,
    )
  })
  api.get('/biz/figureCodeLabel/getContactsList', ({ query }) =>
    units()
      .filter((one) => one.licenseNumber === query['license'])
      .map((one) => ({ contacts: one.contactPerson, contactPhone: one.contactPhone })),
  )
  api.get('/biz/wasteCompanyRelation/getWasteType', ({ query }) => {
    const category = categoryOf(kindCategories[String(query['type'])] ?? '')
    return category ? [{ wasteTypeId: category.itemTypeId, wasteTypeName: category.typeName }] : []
  })
  api.get('/biz/wasteCompanyRelation/getWasteCode', ({ query }) =>
    page(filter(codesOfKind(query['type']), query, { queryCode: ['code', 'has'] }), query),
  )
  server.get('/biz/wasteType/getAllList', ({ query }) =>
    filter(categories, query, { typeName: 'has' }),
  )
  server.get('/biz/waste/getAllList', ({ query }) =>
    filter(wasteCodes, query, { type: ['category', 'is'] }).map((one) => ({
      ...one,
      typeName: categoryOf(one.category).typeName,
    })),
  )
  restricted(server, isCollectorStaff).get('/bizpc/warehouse/getWarehouseList', () =>
    warehouses.map(({ warehouseId, warehouseName }) => ({ id: warehouseId, name: warehouseName })),
  )

  desk.codes('仓库标签', () =>
    labels.rows.slice(0, 40).map((one) => ({
      name: `${one.wasteAlias} ${one.weight}KG`,
      code: one.figureCode,
    })),
  )
}

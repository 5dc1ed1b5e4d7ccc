/*
 * Takes a producer's waste batches from registration to storage, self use or outsourcing, and
 * serves the labels for them. A posted form passes through registered, which checks it and builds
 * the stored fields; register then adds a batch with status DRK. Correction, send-back and
 * confirmation look batches up among the caller's own and change their status through move.
 * Confirmation for storage merges the chosen batches into one label, while a post marked as coming
 * from another source goes to receiveManually. Batches live in a shared table; the package counter
 * belongs to the area function.
 */
import type { VerifyList } from '../../../src/api/waste/generationConfirmApi'
import type {
  BatchKey,
  GenerationForm,
  GenerationOrderFields,
  ManualReceipt,
} from '../../../src/api/waste/generationOrderApi'
import type { LabelledBatch } from '../../../src/api/waste/wasteCommonApi'
import { yardPlate } from '../../settings'
import type { Api, Call } from '../core/api'
import type { Desk } from '../core/desk'
import {
  filter,
  move,
  onReset,
  page,
  pick,
  refuse,
  Reply,
  round,
  today,
  when,
} from '../core/engine'
import { bridgeWeights } from '../core/legacyServers'
import { type Account, accountOf, companies } from '../records/accounts'
import { catalogue } from '../records/catalogue'
import { dictionary } from '../records/dictionaries'
import { labelOf, ordersOf } from '../records/orders'
import {
  type Batch,
  batches,
  batchMoves,
  labelDataOf,
  nextCode,
  ownWastes,
  type Package,
  packagesOf,
  packed,
  packTypeOf,
  selfFacilities,
  storeBatches,
  wasteFields,
  wasteOf,
  workshops,
} from '../records/producers'
import { receiveByHand } from '../records/receipts'
import { type StoragePlace, storagePlacesOf } from '../records/storagePlaces'

/**
 * Only these form fields are copied as posted. The batch's id, code, status and companyId are
 * absent, so a client cannot set them through a registration or a correction. A new form field has
 * to be listed here to be stored, unless registered derives it.
 */
const settable = [
  'generateTime',
  'genFacility',
  'disposition',
  'weight',
  'packQuantity',
  'packCode',
  'packCapacity',
  'packTexture',
  'packVessel',
  'remark',
  'whetherCheckout',
] as const

const keyOf = ({ id, code, wasteId, wasteRelationId, weight }: Batch): BatchKey => ({
  id,
  code,
  wasteId,
  wasteRelationId,
  weight,
})

/** Returns the accepted fields of a registration; the waste must be one of the company's own. */
function registered(user: Account, given: Partial<GenerationForm>) {
  // A waste that belongs to another company is refused just like an unknown id. The code relies on
  // refuse not returning, since waste is read as found further down.
  const waste =
    ownWastes.find(
      (one) => one.id === given.wasteRelationId && one.companyId === user.company.companyId,
    ) ?? refuse('请选择废物名称')
  // Number(undefined) is NaN and NaN > 0 is false, so the negated test refuses a missing or
  // non-numeric weight along with zero and negative ones. A test for weight <= 0 would let NaN
  // through.
  if (!(Number(given.weight) > 0)) refuse('危废重量必须大于0')
  if (!(Number(given.packQuantity) > 0)) refuse('容器/包装数量必须大于0')
  // Dates are compared as text, which gives calendar order while both sides are written
  // year-month-day with leading zeros: '2024-05-10' sorts after '2024-05-09'. Today itself is
  // accepted.
  if (!given.generateTime || given.generateTime > today()) refuse('产生日期不能晚于今天')
  if (!['WFRC', 'ZXLYCZ', 'WWLYCZ'].includes(given.disposition ?? '')) refuse('请选择危废去向')
  // Later entries win, so fields taken from the waste and computed ones replace a posted field of
  // the same name. An unknown workshop code is not refused; it just yields an empty
  // genFacilityName.
  return {
    ...pick<GenerationForm, (typeof settable)[number]>(given, settable),
    ...wasteFields(waste),
    name: waste.name,
    text: waste.name,
    value: waste.id,
    typeName: waste.typeName,
    features: waste.features,
    mainComponents: waste.mainComponents,
    harmfulComponents: waste.harmfulComponents,
    generationWeight: Number(given.weight),
    genFacilityName: workshops.find((one) => one.code === given.genFacility)?.name ?? '',
    packType: packTypeOf(given),
  }
}

/**
 * A missing or unlisted code gives an empty string instead of a refusal.
 */
const listedId = (wasteCode: string | undefined) =>
  catalogue.find((one) => one.code === wasteCode)?.id ?? ''

const labelOfPack = (user: Account, pack: Package): LabelledBatch => ({
  ...labelDataOf(pack),
  companyName: user.company.companyName,
  receiveTime: pack.createTime.slice(0, 10),
  remark: pack.remark,
})

// The packing popup reads `id` and `storageName`, the pages' own pickers `value` and `text`.
const placeNode = ({ id, storageName, children }: StoragePlace): object => ({
  id,
  storageName,
  value: id,
  text: storageName,
  children: children?.map(placeNode),
})

/**
 * Empty parts are dropped before joining, so a package without an area shows 'A' and not 'A / '.
 */
const storedRow = (row: Package) => ({
  ...row,
  receiptWeight: row.weight,
  warehouseName: [row.warehouseName, row.areaName].filter(Boolean).join(' / '),
})

/**
 * Flattens the user's orders into one label for each line with source status YRK. An order without
 * a receipt time is dated by its creation, and the cut to ten characters leaves the day that
 * labelReprint filters on.
 */
const collectedLabels = (user: Account): LabelledBatch[] =>
  ordersOf(user).flatMap((order) =>
    order.lines
      .filter((one) => one.sourceStatus === 'YRK')
      .map((one) => ({
        ...labelOf(order, one),
        companyName: user.company.companyName,
        wasteId: listedId(one.wasteCode),
        receiveTime: (order.receiptTime ?? order.createTime).slice(0, 10),
      })),
  )

/**
 * The checked fields are computed before add is called, so a refused form adds no batch. A new
 * batch starts as DRK, the one status that chosen accepts, and with an empty createTime that
 * verifyAdd fills in on confirmation.
 */
const register = (user: Account, given: Partial<GenerationForm>) =>
  batches.add({
    id: undefined,
    companyId: user.company.companyId,
    code: nextCode('CF'),
    status: 'DRK',
    wasteSource: 'ZCWF',
    createTime: '',
    detailedDestination: '',
    containerMaterialLabel: '',
    whetherImg: '',
    ...registered(user, given),
  } as unknown as Omit<Batch, 'id'>)

/** Stores an outside batch that no producer registered, and returns its label. */
function receiveManually(user: Account, given: ManualReceipt) {
  // The form must pass the same checks as a registration, but register is not called on this path;
  // receiveByHand makes the row from two of the checked results and the transport details.
  const { wasteRelationId, generationWeight } = registered(user, given)
  const carried = {
    companyName: given.foreignCompanyName,
    ysCompanyName: given.trackCompanyName,
    carNumber: given.trackCarNumber,
    driver: given.trackDriverName,
  }
  // The producer's name and the three transport details are all required: a single empty or
  // missing one refuses the receipt before receiveByHand runs.
  if (!Object.values(carried).every(Boolean)) refuse('请填写产废单位和运输信息')
  const waste = wasteOf({ wasteRelationId })
  const { generateTime } = given
  const row = receiveByHand(
    user,
    { ...carried, waste, weight: generationWeight, generateTime },
    given,
  )
  // The || also turns an empty string into N, which ?? would keep.
  row.whetherCheckout = given.whetherCheckout || 'N'
  // This relies on receiveByHand having filled stored, as the assertion checks nothing at run
  // time. The remark is set before labelDataOf reads the same object.
  row.stored!.remark = String(given.remark ?? '')
  return labelDataOf(row.stored!)
}

/**
 * A producer's batches: registration, correction, and confirmation for storage, self use or
 * outsourcing.
 */
export default function generationOrderArea(api: Api, desk: Desk): void {
  const orders = '/biz/waste/generationOrder'
  const own = (user: Account) =>
    batches.rows.filter((row) => row.companyId === user.company.companyId)
  // An id of another company gets the same refusal as an unknown one. The comparison is strict, so
  // a number does not match an id held as text.
  const ownOne = (user: Account, id: unknown) =>
    own(user).find((row) => row.id === id) ?? refuse('数据不存在')
  // A missing word becomes the empty string, which every text contains, so a search without a word
  // returns all rows.
  const search = <T extends Pick<Batch, 'wasteName' | 'wasteCode' | 'code'>>(
    rows: T[],
    word: unknown,
  ) =>
    rows.filter((row) =>
      [row.wasteName, row.wasteCode, row.code].some((text) => text.includes(String(word ?? ''))),
    )

  api.get('/biz/app/waste/getList', ({ user }) =>
    ownWastes.filter((one) => one.companyId === user.company.companyId),
  )
  api.get('/biz/waste/facility/list', ({ query }) => page(workshops, query))
  api.get('/biz/storageFacilities/getList', ({ user }) =>
    storagePlacesOf(user.company.companyId).map(placeNode),
  )
  api.get('/biz/app/selfStorage/getList', () => selfFacilities)
  api.get('/biz/company/getCompanyDetails', ({ user }) => ({
    companyName: user.company.companyName,
    contactUserName: user.nickName,
    contactPhone: user.phonenumber,
  }))

  // One counter serves all users and wastes, so the running number does not start again for
  // another waste code.
  let packs = 0
  api.post(`${orders}/genPackNo`, ({ body }) => {
    const { wasteCode, containerVol, containerType } = body
    if (!wasteCode || !containerVol || !containerType) refuse('请先选择废物、材质和容积')
    // For waste code 900-041-49, type T, volume 20 and the first call, the digits are 90004149,
    // the number is 0001 and the result is BZ90004149T200001. From 10000 on, the number grows to
    // five digits.
    const digits = String(wasteCode).replaceAll('-', '')
    const number = String(++packs).padStart(4, '0')
    return new Reply({ msg: `BZ${digits}${String(containerType)}${String(containerVol)}${number}` })
  })

  api.get(`${orders}/zcwfGetList`, ({ query, user }) =>
    page(search(own(user), query['value']), query),
  )
  api.get(`${orders}/zcwfGetInfo`, ({ query, user }) => ownOne(user, query['id']))
  api.post(orders, ({ body, user }) => {
    const posted = body as unknown as (GenerationForm | ManualReceipt)[]
    // The first row alone decides the path. With otherSource Y the reply is one label made from
    // that row; otherwise each row is registered in order and the reply is a list of keys.
    const [first] = posted
    if (first && 'otherSource' in first && first.otherSource === 'Y')
      return receiveManually(user, first)
    return posted.map((given) => keyOf(register(user, given)))
  })
  api.get(`${orders}/getWasteTree`, () =>
    dictionary('waste_the').map(({ dictLabel, dictValue }) => ({
      text: dictLabel,
      value: dictValue,
    })),
  )
  api.put(`${orders}/zcwfEdit`, ({ body, user }) => {
    const batch = ownOne(user, body['id'])
    // The change is checked and built before the status moves, so a form that registered refuses
    // leaves the batch as it was. Object.assign returns the batch itself, so the key carries the
    // corrected weight.
    const change = registered(user, body)
    move(batch, 'status', batchMoves.correct)
    return keyOf(Object.assign(batch, change))
  })

  // Stored waste is listed by package.
  const confirmationList = ({ query, user }: Call) => {
    if (query['disposition'] === 'WFRC' && query['status'] === 'YQR') {
      // Only packages with source ZCWF belong in this list; labelReprint has no such restriction.
      const stored = packagesOf(user.company.companyId).filter((row) => row.wasteSource === 'ZCWF')
      return page(search(stored, query['code']).map(storedRow), query)
    }
    const rows = filter(own(user), query, { disposition: 'is', status: 'is' })
    return page(search(rows, query['code']), query)
  }
  api.get(`${orders}/list`, confirmationList)
  api.get(`${orders}/hsGetPageList`, confirmationList)

  // The collecting company's labels are those of its drivers' collections.
  api.get(`${orders}/labelReprint`, ({ query, user }) => {
    const { companyId } = user.company
    // The cards show the catalogue's name and the label the company's own: search both.
    const isListed = ({ wasteId, wasteName }: Pick<LabelledBatch, 'wasteId' | 'wasteName'>) =>
      [wasteName, catalogue.find((one) => one.id === wasteId)?.name].some((name) =>
        name?.includes(String(query['wasteName'] ?? '')),
      )
    if (companyId === companies.platform.companyId) {
      // These rows are already labels when they are filtered, so the receiptTime of the query is
      // matched with receiveTime, a plain day.
      const rows = collectedLabels(user).filter(isListed)
      return page(filter(rows, query, { receiptTime: ['receiveTime', 'is'] }), query)
    }
    const rows = packagesOf(companyId).filter(isListed)
    // Packages are filtered by createTime because receiveTime exists only after labelOfPack has
    // run. Paging comes before the mapping, so just the rows of the requested page are turned into
    // labels, and the spread below keeps the rest of the page body.
    const { body } = page(filter(rows, query, { receiptTime: ['createTime', 'has'] }), query)
    return new Reply({
      ...body,
      rows: (body['rows'] as Package[]).map((row) => labelOfPack(user, row)),
    })
  })

  // Send-back and confirmation both resolve their rows here. Each id must be the user's own and
  // each batch still DRK before the list is returned, so one stale row refuses the whole selection
  // with nothing changed. Anything but an array counts as no selection.
  const chosen = ({ user }: Pick<Call, 'user'>, rows: unknown) => {
    const list = (Array.isArray(rows) ? rows : []) as GenerationOrderFields[]
    if (!list.length) refuse('请先选中数据')
    const found = list.map((row) => ownOne(user, row.id))
    if (found.some((row) => row.status !== 'DRK')) refuse('选中的记录已被处理，请刷新后重试！')
    return found
  }
  api.put(`${orders}/zcwfSendBack`, (call) => {
    for (const batch of chosen(call, call.body)) move(batch, 'status', batchMoves.sendBack)
  })

  // The checks on all rows come first and the changes begin at the forEach, so a bad last row does
  // not leave earlier ones confirmed.
  api.post(`${orders}/verifyAdd`, (call) => {
    const given = call.body as unknown as VerifyList
    const found = chosen(call, given.data)
    // The cast to a one-element tuple holds because chosen refuses an empty selection. The first
    // batch then stands for the rest, which are compared with it.
    const [first] = found as [Batch]
    if (found.some((row) => row.disposition !== first.disposition)) refuse('危废去向不一致')
    const isSelfUse = first.disposition === 'ZXLYCZ'
    if (!isSelfUse) packed(first.companyId, given)
    if (first.disposition === 'WFRC') {
      // Storage merges the selection into a single label, which can name only one waste.
      if (found.some((row) => row.wasteRelationId !== first.wasteRelationId)) {
        refuse('只可选择同一废物名称的记录')
      }
      if (!(Number(given.weightcurrent) > 0)) refuse('入库重量必须大于0')
    }
    // Entry n of uses belongs to entry n of found, and the loop below depends on that. The posted
    // row must exist, because found was itself looked up from given.data. Only self use demands a
    // known facility, a time and a positive weight; for other dispositions the values are
    // collected but not used.
    const uses = found.map(({ id }) => {
      const { takeFacility, takeTime, takeWeight } = given.data.find((row) => row.id === id)!
      const facility = selfFacilities.find((one) => one.id === takeFacility)
      if (isSelfUse && !(facility && takeTime && Number(takeWeight) > 0)) refuse('请填写必填项')
      return { facility, takeTime, takeWeight }
    })

    found.forEach((batch, at) => {
      move(batch, 'status', batchMoves.confirm)
      // From here on createTime is the time of confirmation.
      batch.createTime = when()
      if (batch.disposition === 'WWLYCZ') batch.outDisposalCode = nextCode('WW')
      if (!isSelfUse) return
      // The assertions on facility rest on the check made while building uses, which refuses self
      // use without a known one.
      const { facility, takeTime, takeWeight } = uses[at]!
      Object.assign(batch, {
        disposalCode: nextCode('ZX'),
        storageCode: facility!.code,
        storageChild: facility!.storageMethod,
        storageName: facility!.name,
        takeTime,
        takeWeight,
      })
    })
    // Self use and outsourcing end here, with no label to return.
    if (first.disposition !== 'WFRC') return undefined

    // The weight entered by the user goes to storeBatches; it is not summed from the chosen
    // batches here.
    const weight = round(Number(given.weightcurrent), 6)
    return labelDataOf(storeBatches(call.user, found, weight, given))
  })

  // A reset puts the yard's plate back to this bridge weight, whatever was set in the meantime.
  onReset(() => bridgeWeights.set(yardPlate, 0.85))

  // Simulates a producer registering a batch on the desktop.
  desk.post('waste', ({ userName, weight }) => {
    const user = accountOf(String(userName)) ?? refuse('没有这个账号')
    const waste =
      ownWastes.find((one) => one.companyId === user.company.companyId) ?? refuse('没有产废信息')
    // The same checks apply as to a posted form. The weight falls back to 1 only when it is
    // missing, so an explicit 0 is still refused.
    register(user, {
      wasteRelationId: waste.id,
      weight: Number(weight ?? 1),
      generateTime: today(),
      disposition: 'WFRC',
      packQuantity: 1,
    })
  })
}

/*
 * Takes in price quotations as bundles that go through an approval chain, and lets them be listed,
 * read, edited and decided. A bundle holds one set of lines, with priceType RKJ or ZDBJ, or is a
 * publication with a null priceType that can carry both sets. Posted rows are turned into checked
 * lines first; submit then adds the bundle and hands it to priceChain. Posting and editing need
 * one of the priceKeepers roles, while the other routes pass the acting user to priceChain.
 */
import { isOneOf } from '../../../src/utils/serverData'
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import { actorOf } from '../core/approvalChain'
import { filter, listOf, newId, page, refuse, type Values, when } from '../core/engine'
import type { Account } from '../records/accounts'
import {
  type Bundle,
  bundles,
  compare,
  priceChain,
  priceKeepers,
  unitsOf,
} from '../records/priceBundles'
import {
  homeCity,
  offerKey,
  type PriceKind,
  type Quotation,
  terminalPricesInForce,
  type TerminalQuotation,
} from '../records/quotations'

const text = (value: unknown) => String(value ?? '')

const kindOf = ({ type }: Values): PriceKind =>
  type === 'DC' || type === 'FY' ? type : refuse('废物种类不正确')

/**
 * Digits with an optional decimal part pass, so '12.5' becomes 12.5, while '-3', '.5' and '1e3'
 * are refused.
 */
const amount = (value: unknown, name: string) =>
  /^\d+(\.\d+)?$/.test(text(value)) ? Number(value) : refuse(`${name}必须是数字`)

/**
 * A blank fee is kept as null, which stays distinct from a fee of 0.
 */
const fee = (value: unknown, name: string) => (text(value) ? amount(value, name) : null)

const warehousingLine = (row: Values): Quotation => ({
  id: newId(),
  areaCode: homeCity,
  type: kindOf(row),
  varietyCode: text(row['varietyCode']),
  variety: text(row['variety']) || refuse('品种不能为空'),
  noTaxPrice: amount(row['noTaxPrice'], '入库价'),
  price: amount(row['price'], '含税入库价'),
  maxPrice: amount(row['maxPrice'], '同行报价最高价'),
  minPrice: amount(row['minPrice'], '同行报价最低价'),
  remark: text(row['remark']),
  attachment: text(row['attachment']),
  createTime: when(),
})

function terminalLine(row: Values): TerminalQuotation {
  // Both names are required before the lookup below, since the key of the offer is built from
  // them.
  const names = {
    companyName: text(row['companyName']) || refuse('单位名称不能为空'),
    specificationName: text(row['specificationName']) || refuse('名称规格不能为空'),
  }
  // The quotation form has no tax fields: they carry over from the current quotation.
  const current = terminalPricesInForce().find((one) => offerKey(one) === offerKey(names))
  // For addedTax the row's own value wins, then that of the current quotation, then 1. The ??
  // operator passes over null and undefined only, so a given 0 is kept.
  return {
    id: newId(),
    type: kindOf(row),
    ...names,
    specificationCode: text(row['specificationCode']),
    invoiceThree: amount(row['invoiceThree'], '终端报价'),
    addedTax: amount(row['addedTax'] ?? current?.addedTax ?? 1, '税率'),
    shipFee: fee(row['shipFee'], '运费'),
    serviceFee: fee(row['serviceFee'], '劳务费'),
    waterRetentionPoint: text(row['waterRetentionPoint']),
    isCalculateTax: text(row['isCalculateTax'] ?? current?.isCalculateTax) || null,
    remark: text(row['remark']),
    attachment: text(row['attachment']),
    createTime: when(),
  }
}

/**
 * One list is filled and the other is an empty array, so code that reads a bundle can go through
 * both without a null check.
 */
function linesOfSet(priceType: Bundle['priceType'], rows: unknown) {
  if (!listOf(rows).length) refuse('报价不能为空')
  return priceType === 'RKJ'
    ? { warehousing: listOf(rows).map(warehousingLine), terminal: [] }
    : { warehousing: [], terminal: listOf(rows).map(terminalLine) }
}

/**
 * A unit with three quotations becomes three lines, each repeating the unit's fields. Those are
 * spread last, so they win over a field of the same name in the row. Either list may be empty
 * here.
 */
const linesOfPublication = (body: Values) => ({
  warehousing: listOf(body['todayPriceList']).map(warehousingLine),
  terminal: listOf(body['terminalPriceList']).flatMap(({ terminalQuotationList, ...unit }) =>
    listOf(terminalQuotationList).map((row) => terminalLine({ ...row, ...unit })),
  ),
})

function submit(
  user: Account,
  priceType: Bundle['priceType'],
  lines: Pick<Bundle, 'warehousing' | 'terminal'>,
) {
  // The bundle takes its attachment from the first warehousing line, or from the first terminal
  // line if there is none. With no line at all the call is refused before anything is added.
  const { attachment } = lines.warehousing[0] ?? lines.terminal[0] ?? refuse('报价不能为空')
  const bundle = { priceType, createName: user.nickName, createTime: when(), attachment, ...lines }
  return { id: priceChain.submit(bundles.add(bundle), user).id }
}

/**
 * A set keeps its lines flat under the quotation names. A publication uses other names, groups its
 * terminal lines by unit and adds the comparison.
 */
function shown({ warehousing, terminal, ...bundle }: Bundle) {
  const lines = bundle.priceType
    ? { todayQuotationList: warehousing, terminalQuotationList: terminal }
    : {
        todayPriceList: warehousing,
        terminalPriceList: unitsOf(terminal),
        priceDataList: compare({ warehousing, terminal }),
      }
  return { ...bundle, ...lines, submitDate: bundle.createTime.slice(0, 10) }
}

export default function priceBundleArea(api: Api): void {
  const root = '/biz/priceTotal'
  const keepers = restricted(api, ({ user }) =>
    user.roles.some((role) => isOneOf(role, priceKeepers)),
  )

  keepers.post('/biz/todayQuotation/add', ({ body, user }) =>
    submit(user, 'RKJ', linesOfSet('RKJ', body)),
  )
  keepers.post('/biz/socialSourceTerminalQuotation', ({ body, user }) =>
    submit(user, 'ZDBJ', linesOfSet('ZDBJ', body)),
  )
  keepers.post(`${root}/addPrice`, ({ body, user }) => submit(user, null, linesOfPublication(body)))
  // Goes through the same line checks as addPrice but adds no bundle, so it serves as a preview.
  keepers.post(`${root}/viewPrice`, ({ body }) => ({
    priceDataList: compare(linesOfPublication(body)),
  }))

  keepers.put(root, ({ body, user }) => {
    const bundle = priceChain.read(bundles.get(body['id']), user)
    const priceType = bundle.priceType ?? refuse('对外报价不能修改，请重新发布')
    const key = priceType === 'RKJ' ? 'todayQuotationList' : 'terminalQuotationList'
    // The new lines are checked before the bundle is submitted again, so a bad row is refused
    // while the bundle is unchanged.
    const lines = linesOfSet(priceType, body[key])
    // Submitting comes before the assignment below: if it throws, the old lines stay in place.
    priceChain.submit(bundle, user)
    const attachment = text(body['attachment'])
    Object.assign(bundle, lines, { attachment, createName: user.nickName, createTime: when() })
  })

  api.get(`${root}/list`, ({ query, user }) => {
    const isConfirmed = query['status'] === 'YQR'
    // Confirmed rows are picked by their status after the chain's tab, not by the tab itself. A
    // request without priceType lists the publications, because the missing value is turned into
    // null to match theirs.
    const rows = priceChain
      .tab(bundles.rows, isConfirmed ? '' : query['status'], actorOf(user))
      .filter((row) => !isConfirmed || row.status === 'YQR')
      .filter((row) => row.priceType === (query['priceType'] || null))
      .sort((a, b) => b.createTime.localeCompare(a.createTime))
    return page(filter(rows, query, { createName: 'has' }).map(shown), query)
  })
  api.get(`${root}/:id`, ({ params, user }) =>
    shown(priceChain.read(bundles.get(params['id']), user)),
  )

  api.post('/bizpc/priceTotal/approve', ({ body, user }) => {
    const actor = actorOf(user, body['staff'])
    // Only the first of the posted ids is acted on. YCH withdraws the bundle, and each other
    // status is left to the chain's decide.
    const bundle = bundles.get(listOf(body['ids'])[0])
    if (body['status'] === 'YCH') priceChain.withdraw(bundle, actor)
    else priceChain.decide(bundle, actor, body['status'], body['remark'])
  })
}

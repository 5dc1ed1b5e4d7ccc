import type {
  Destination,
  HaulLine,
  HaulOrder,
  ProducerBlock,
  Registration,
  RegistrationLine,
  ServicePhotos,
} from '@/api/driver/socialSourceHaulApi'
import {
  amountOf,
  exact,
  fixed,
  isNumber,
  type Numeric,
  sumText,
  validateEach,
  validateFigures,
} from '@/utils/decimal'
import { isMobile, isPhoneNumber } from '@/utils/phoneNumbers'
import { type Id, isMissing, type Served, textOf } from '@/utils/serverData'

export type WasteKind = RegistrationLine['ylRegisterType']

export interface FormLine {
  /** Tells the lines apart on screen; not sent. */
  key: number
  wasteId: Id
  wasteAliasName: string
  cellType: string
  quantity: string
  weight: string
  wastePrice: string
  totalMoney: number | string
  /** The line as it was loaded, in an edit. */
  stored?: Served<HaulLine>
}

export interface RegistrationForm {
  kind: WasteKind
  producer: ProducerBlock
  photos: ServicePhotos
  destination: Destination
  lines: FormLine[]
}

let lastKey = 0

export const formLine = (stored?: Served<HaulLine>): FormLine => ({
  key: ++lastKey,
  wasteId: stored?.wasteId ?? '',
  wasteAliasName: textOf(stored?.wasteName),
  cellType: textOf(stored?.cellType),
  quantity: textOf(isMissing(stored?.quantity) ? stored?.packQuantity : stored?.quantity),
  weight: textOf(stored?.weight),
  wastePrice: textOf(stored?.wastePrice),
  totalMoney: stored?.totalMoney ?? 0,
  ...(stored && { stored }),
})

/** The producer of a stored order; blank without one. */
export const producerOf = (order: Served<HaulOrder> = {}): ProducerBlock => ({
  carNumber: textOf(order.generationOrderVoList?.[0]?.carNumber),
  companyName: textOf(order.tripartiteName),
  latitude: order.tripartiteLatitude ?? '',
  longitude: order.tripartitelongitude ?? '',
  province: '',
  city: '',
  district: '',
  address: textOf(order.tripartiteAddress),
  contact: textOf(order.tripartiteContact),
  contactPhone: textOf(order.tripartiteContactPhone),
  phoneId: textOf(order.phoneId),
  licenseNumber: textOf(order.licenseNumber),
  businessImgUrl: textOf(order.businessImgUrl),
})

export const photosOf = (order: Served<HaulOrder> = {}): ServicePhotos => ({
  waiterFrontImgUrl: textOf(order.waiterFrontImgUrl),
  waiterQueenImgUrl: textOf(order.waiterQueenImgUrl),
})

/** Cuts off further decimals and pads with zeros. Text that is no number stays as it is. */
export const cut = (typed: string, digits: number): string =>
  isNumber(typed) ? exact(typed).round(digits, 0).toFixed(digits) : typed

const isSame = (a: Numeric, b: Numeric) => exact(a).eq(exact(b))

const keepsStoredFigures = ({ stored, weight, wastePrice }: FormLine) =>
  !!stored &&
  !isMissing(stored.wastePrice) &&
  isSame(weight, stored.weight) &&
  isSame(wastePrice, stored.wastePrice) &&
  isNumber(wastePrice) === isNumber(stored.wastePrice)

/** A stored figure that was not edited keeps all of its digits. */
const cutTyped = (text: string, stored: Numeric, digits: number) =>
  text === textOf(stored) ? text : cut(text, digits)

/** Cuts a line's weight and price and, when both are given, computes its amount. */
export function priceTotal(line: FormLine): void {
  if (keepsStoredFigures(line)) {
    line.totalMoney = line.stored?.totalMoney ?? amountOf(line.weight, line.wastePrice)
    return
  }
  line.weight = cutTyped(line.weight, line.stored?.weight, 3)
  line.wastePrice = cutTyped(line.wastePrice, line.stored?.wastePrice, 2)
  if (line.weight && line.wastePrice) line.totalMoney = amountOf(line.weight, line.wastePrice)
}

/** The sum of the lines. A stored order keeps its own total until a line's amount changes. */
export function totalOf(lines: readonly FormLine[], order?: Served<HaulOrder>): number | string {
  const isUnchanged = lines.every((line) => isSame(line.totalMoney, line.stored?.totalMoney))
  const stored = order?.totalMoney
  if (isUnchanged && !isMissing(stored)) return stored
  return fixed(sumText(lines.map((line) => line.totalMoney)))
}

/** The amount to pay for a saved order; the form's own while the server has no total yet. */
export const amountToPay = (total: Id | null | undefined, own: Id): Id =>
  total && exact(total).gt(0) ? total : own

export const isBlank = (value: Id | null | undefined) => !textOf(value).trim()

/** A stored price that is no number may go back unchanged, but no amount is computed from it. */
function validateLine(line: FormLine, at: number): string {
  const keepsAmount = keepsStoredFigures(line) && !isMissing(line.stored?.totalMoney)
  return validateFigures(line.cellType || line.wasteAliasName || `废物${at + 1}`, {
    重量: line.weight,
    价格: keepsAmount ? '' : line.wastePrice,
    金额: line.totalMoney,
  })
}

/** Returns the first validation message, or "". The numbers of a `stored` order may have any format. */
export function validate(
  { kind, producer, photos, destination, lines }: RegistrationForm,
  { needsBranch, stored }: { needsBranch: boolean; stored?: Served<HaulOrder> | undefined },
): string {
  const { carNumber, companyName, address, contact, contactPhone, phoneId } = producer
  const required = [
    ...(stored ? [] : [carNumber]),
    ...[companyName, address, contact, contactPhone, phoneId, destination.hsCompanyName],
    ...(needsBranch ? [destination.pointName] : []),
    ...[photos.waiterFrontImgUrl, photos.waiterQueenImgUrl],
    ...lines.flatMap((line) => [
      ...[line.wasteId, line.weight, line.wastePrice],
      ...(kind === 'DC' ? [line.cellType, line.quantity] : [line.wasteAliasName]),
    ]),
  ]
  if (required.some(isBlank)) return '必填项不能为空！'
  const before = stored && producerOf(stored)
  if (phoneId !== before?.phoneId && !isMobile(phoneId)) return '请输入正确收款手机号！'
  if (contactPhone !== before?.contactPhone && !isPhoneNumber(contactPhone)) {
    return '请输入正确联系人电话或手机号！'
  }
  const error = validateEach(lines, validateLine)
  if (error) return error
  return lines.some((line) => exact(line.weight).lte(0)) ? '重量必须大于0！' : ''
}

export const newWasteRegistration = ({
  kind,
  producer,
  photos,
  destination,
  lines,
}: RegistrationForm): Registration => ({
  sysAccount: { ...producer, carNumber: producer.carNumber.trim() },
  wmsSocialSource: { ...destination, ...photos },
  generationOrders: lines.map((line) => ({
    ylRegisterType: kind,
    wasteSource: 'WLWF',
    wasteId: line.wasteId,
    ...(kind === 'DC'
      ? { cellType: line.cellType, quantity: line.quantity }
      : { wasteAliasName: line.wasteAliasName }),
    weight: line.weight,
    wastePrice: line.wastePrice,
    totalMoney: line.totalMoney,
    payStatus: 0,
  })),
})

/** Overwrites only the fields whose text differs, so that the others go back exactly as loaded. */
function withChanges<T extends object>(stored: T, edited: { [K in keyof T]?: Id }): T {
  const changes = Object.entries(edited).filter(
    ([key, value]) => String(value) !== String(stored[key as keyof T] ?? ''),
  )
  return { ...stored, ...Object.fromEntries(changes) }
}

export function editedOrder(
  order: Served<HaulOrder>,
  { kind, producer, photos, destination, lines }: RegistrationForm,
): Served<HaulOrder> {
  return {
    ...withChanges(order, {
      ...destination,
      ...photos,
      tripartiteName: producer.companyName,
      tripartiteLatitude: producer.latitude,
      tripartitelongitude: producer.longitude,
      tripartiteAddress: producer.address,
      tripartiteContact: producer.contact,
      tripartiteContactPhone: producer.contactPhone,
      phoneId: producer.phoneId,
      licenseNumber: producer.licenseNumber,
      businessImgUrl: producer.businessImgUrl,
      totalMoney: totalOf(lines, order),
    }),
    generationOrderVoList: lines.map(({ stored = {}, ...line }) =>
      withChanges(stored, {
        wasteId: line.wasteId,
        weight: line.weight,
        wastePrice: line.wastePrice,
        totalMoney: line.totalMoney,
        ...(kind === 'DC'
          ? { cellType: line.cellType, quantity: line.quantity, packQuantity: line.quantity }
          : { wasteName: line.wasteAliasName }),
      }),
    ),
  }
}

import type { Disposition, GenerationOrderFields } from '../../../src/api/generationOrderApi'
import type { CatalogueWaste, CompanyWasteFields } from '../../../src/api/wasteCommonApi'
import type { TransitInfo } from '../../../src/api/producerTransitApi'
import type { WeightList } from '../../../src/api/weightListApi'
import { accounts, companies } from './accounts'
import { dictionary } from './dictionaries'
import { onReset, round, table, today, when, type Moves, type Row } from '../core/engine'
import { figureCode } from './orders'

/** What a producer makes, and every second batch of it that does not go into the store. */
interface OwnWaste extends CatalogueWaste, CompanyWasteFields {
  companyId: string
  tonnes: number
  everyDays: number
  also?: Disposition
}

type Seed = [
  company: keyof typeof companies,
  name: string,
  wasteCode: string,
  typeName: string,
  pattern: string,
  features: string,
  components: string,
  tonnes: number,
  everyDays: number,
  also?: Disposition,
]

const seeds: Seed[] = [
  // prettier-ignore
  ['producer', '废乳化液', '900-007-09', 'HW09油/水、烃/水混合物或乳化液', '液态', '毒性', '矿物油、水、乳化剂', 0.42, 2],
  ['producer', '废油漆桶', '900-041-49', 'HW49其他废物', '固态', '毒性,易燃', '铁、漆渣', 0.18, 3],
  // prettier-ignore
  ['producer', '沾染废物（废包装桶）', '900-041-49', 'HW49其他废物', '固态', '毒性', '塑料、残留物', 0.25, 4, 'ZXLYCZ'],
  // prettier-ignore
  ['producer', '废活性炭', '900-039-49', 'HW49其他废物', '固态', '毒性', '炭、有机物', 0.09, 5, 'WWLYCZ'],
  // prettier-ignore
  ['secondProducer', '废酸液', '900-300-34', 'HW34废酸', '液态', '腐蚀性', '硫酸、水', 0.6, 3],
  // prettier-ignore
  ['secondProducer', '含铜污泥', '336-062-17', 'HW17表面处理废物', '半固态', '毒性', '铜、氢氧化物', 0.3, 7],
]

export const ownWastes: OwnWaste[] = seeds.map((seed, at) => {
  const [company, name, wasteCode, typeName, pattern, features, components, ...rest] = seed
  const [tonnes, everyDays, also] = rest
  return {
    id: `R${at + 1}`,
    wasteId: `88${at + 1}`,
    companyId: companies[company].companyId,
    name,
    wasteCode,
    typeName,
    pattern,
    features,
    mainComponents: components,
    harmfulComponents: components.split('、').at(-1)!,
    emergencyMeasure: dictionary('emergency_measure')[at % 3]!.dictLabel,
    tonnes,
    everyDays,
    ...(also && { also }),
  }
})

export const storagePlaces = [
  {
    id: 'W1',
    storageName: '1号危废间',
    children: [
      { id: 'W1A', storageName: 'A区' },
      { id: 'W1B', storageName: 'B区' },
    ],
  },
  { id: 'W2', storageName: '2号危废间' },
]

export const selfFacilities = [
  { id: 'Z1', name: '包装桶清洗线', code: 'ZX-001', storageMethod: '清洗后再利用' },
  { id: 'Z2', name: '废液蒸发装置', code: 'ZX-002', storageMethod: '蒸发减量' },
]

export const workshops = [
  { name: '机加车间', code: 'CJ-01' },
  { name: '喷涂车间', code: 'CJ-02' },
  { name: '污水处理站', code: 'CJ-03' },
]

export interface Batch extends GenerationOrderFields, Row {
  companyId: string
}

export const batchMoves = {
  confirm: { from: ['DRK'], to: 'YQR' },
  sendBack: { from: ['DRK'], to: 'YTH' },
  correct: { from: ['DRK', 'YTH'], to: 'DRK' },
} satisfies Moves

/** One or more batches of a waste that were confirmed into the store together. */
export interface Package extends Row {
  companyId: string
  wasteRelationId: string
  wasteId: string
  wasteName: string
  wasteType: string
  wasteCode: string
  /** Codes of the batches in it. */
  code: string
  generationWeight: number
  receiptCode: string
  figureCode: string
  weight: number
  createTime: string
  packType: string
  warehouseName: string
  applyStatus: 'DSQ' | 'YSQ' | 'YTH'
  transit: TransitInfo
  /** In the store, scanned for its way out, gone. */
  place: 'ZK' | 'YSM' | 'YCK'
  checkWeight?: number
  remark?: string
  deliveryTime?: string
  /** Its weighbridge ticket, from the day on which it has left. */
  ticket?: Pick<WeightList, 'status' | 'hsReceiptWeight' | 'remark'>
}

export const packageMoves = {
  apply: { from: ['DSQ', 'YTH'], to: 'YSQ' },
  scan: { from: ['ZK', 'YSM'], to: 'YSM' },
  putBack: { from: ['YSM'], to: 'ZK' },
  leave: { from: ['ZK', 'YSM'], to: 'YCK' },
  weigh: { from: ['DFQ'], to: 'YFQ' },
  agree: { from: ['YFQ'], to: 'YTY' },
} satisfies Moves

let serial = 0
onReset(() => (serial = 0))
export const nextCode = (prefix: string, day = today()) =>
  `${prefix}${day.replaceAll('-', '')}${String(++serial).padStart(4, '0')}`

const labelOf = (type: string, value: unknown) =>
  dictionary(type).find((one) => one.dictValue === String(value))?.dictLabel ?? ''

export const packTypeOf = (pack: {
  packTexture?: unknown
  packVessel?: unknown
  packCapacity?: unknown
}) =>
  [
    labelOf('packag_material', pack.packTexture),
    labelOf('container_name', pack.packVessel),
    labelOf('volume_code', pack.packCapacity),
  ].join('/')

export const wasteFields = ({ id, ...waste }: OwnWaste) => ({
  wasteRelationId: id,
  wasteId: waste.wasteId,
  wasteName: waste.name,
  wasteType: waste.typeName,
  wasteCode: waste.wasteCode,
})

export const storedIn = (warehouseId: unknown, areaId?: unknown) => {
  const warehouse = storagePlaces.find((one) => one.id === warehouseId)
  const area = warehouse?.children?.find((one) => one.id === areaId)
  return [warehouse?.storageName, area?.storageName].filter(Boolean).join(' / ')
}

/** A receiving unit's way to fetch a package; the transport company sends its car at once. */
export function transitOf(company: string, transitTime: string, applied: string): TransitInfo {
  return {
    transitTime,
    sendTansitTime: applied,
    receiveCompanyName: company,
    receiveUserName: company === companies.disposal.companyName ? '严俊' : '曹阳',
    receiveUserPhonenumber:
      company === companies.disposal.companyName ? '13800000042' : '13800000041',
    trackingCompanyName: companies.transport.companyName,
    driver: '孔令军',
    driverPhone: '13800000033',
    trackCarNumber: '京B7F301',
    transitCode: nextCode('YD', applied.slice(0, 10)),
  }
}

function seedBatch(waste: OwnWaste, at: number): Batch {
  const daysAgo = at * waste.everyDays
  const generateTime = today(-daysAgo)
  const disposition = waste.also && at % 2 === 0 ? waste.also : 'WFRC'
  const waits = daysAgo < (disposition === 'WFRC' ? 3 : 17)
  const isReturned = waste.name === '废油漆桶' && at === 1
  const weight = round(waste.tonnes * (1 + (at % 5) / 10))
  const pack = { packTexture: '2', packVessel: '2', packCapacity: '2' }
  const status = isReturned ? 'YTH' : waits ? 'DRK' : 'YQR'
  return {
    ...wasteFields(waste),
    id: `B${waste.id}${at}`,
    companyId: waste.companyId,
    code: nextCode('CF', generateTime),
    status,
    wasteSource: 'ZCWF',
    disposition,
    generateTime,
    genFacility: workshops[at % 3]!.code,
    genFacilityName: workshops[at % 3]!.name,
    name: waste.name,
    text: waste.name,
    value: waste.id,
    typeName: waste.typeName,
    features: waste.features,
    mainComponents: waste.mainComponents,
    harmfulComponents: waste.harmfulComponents,
    weight,
    generationWeight: weight,
    packQuantity: 1 + (at % 3),
    packCode: `BZ${waste.wasteCode.replaceAll('-', '')}${String(at + 1).padStart(3, '0')}`,
    ...pack,
    packType: packTypeOf(pack),
    remark: '',
    detailedDestination: '',
    containerMaterialLabel: '',
    whetherImg: '',
    whetherCheckout: at % 4 === 1 ? 'Y' : 'N',
    createTime: status === 'YQR' ? when(1 - daysAgo) : '',
    ...(status === 'YQR' &&
      disposition === 'WWLYCZ' && { outDisposalCode: nextCode('WW', generateTime) }),
    ...(status === 'YQR' &&
      disposition === 'ZXLYCZ' && {
        disposalCode: nextCode('ZX', generateTime),
        storageCode: 'ZX-001',
        storageChild: '清洗后再利用',
        storageName: '包装桶清洗线',
        takeTime: today(1 - daysAgo),
        takeWeight: weight,
      }),
  }
}

/** Half a year of what the producers have made. */
export const batches = table<Batch>(() =>
  ownWastes
    .flatMap((waste) =>
      Array.from({ length: Math.floor(180 / waste.everyDays) }, (_, at) => seedBatch(waste, at)),
    )
    .sort((a, b) => b.generateTime.localeCompare(a.generateTime)),
)

export const licenceOf = (companyId: string) => `911101${companyId}MA0CF${companyId}X`

const daysSince = (day: string) => Math.round((Date.parse(today()) - Date.parse(day)) / 86400000)

/** After a month in the store a package has been fetched; the oldest ones there are applied for. */
function seedPackage(batch: Batch, at: number): Package {
  const { id, companyId, code, createTime, packType, generateTime } = batch
  const weight = Number(batch.weight)
  const age = daysSince(generateTime)
  const isOut = age > 30
  const isApplied = isOut || age > 27
  const isOff = isOut && at % 4 === 0
  const applied = when(28 - age)
  return {
    id: `P${id}`,
    companyId,
    ...wasteFields(ownWastes.find((one) => one.id === batch.wasteRelationId)!),
    code,
    generationWeight: weight,
    receiptCode: nextCode('RK', createTime.slice(0, 10)),
    figureCode: figureCode(licenceOf(companyId), batch.wasteCode, generateTime, 1 + (at % 900)),
    weight,
    createTime,
    packType,
    warehouseName: storedIn('W1', at % 2 ? 'W1A' : 'W1B'),
    applyStatus: isApplied ? 'YSQ' : age === 25 ? 'YTH' : 'DSQ',
    transit: isApplied ? transitOf(companies.disposal.companyName, today(31 - age), applied) : {},
    place: isOut ? 'YCK' : 'ZK',
    ...(isOut && {
      checkWeight: weight,
      deliveryTime: when(31 - age),
      ticket: {
        status: age > 35 ? 'YTY' : 'YFQ',
        hsReceiptWeight: isOff ? round(weight - 0.01) : weight,
        remark: isOff ? '桶壁残留' : '',
      },
    }),
  }
}

export const packages = table<Package>(() =>
  batches.rows.filter((row) => row.status === 'YQR' && row.disposition === 'WFRC').map(seedPackage),
)

/** Tonnes of a producer by day: what he has made, taken into his store and given away. */
export function flowOf(companyId: string, kind: 'made' | 'in' | 'out') {
  const flow = (wasteName: string, weight: unknown, time: string) => ({
    kind,
    wasteName,
    weight: Number(weight),
    day: time.slice(0, 10),
  })
  if (kind === 'made') {
    return batches.rows
      .filter((row) => row.companyId === companyId)
      .map((row) => flow(row.wasteName, row.weight, row.generateTime))
  }
  const own = packages.rows.filter((row) => row.companyId === companyId)
  return kind === 'in'
    ? own.map((row) => flow(row.wasteName, row.weight, row.createTime))
    : own
        .filter((row) => row.place === 'YCK')
        .map((row) => flow(row.wasteName, row.checkWeight, row.deliveryTime!))
}

export const contactOf = (companyId: string) =>
  accounts.rows.find((one) => one.company.companyId === companyId)

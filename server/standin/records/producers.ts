import type { Disposition, GenerationOrderFields } from '../../../src/api/waste/generationOrderApi'
import type { CatalogueWaste, CompanyWasteFields } from '../../../src/api/waste/wasteCommonApi'
import { type Moves, onReset, refuse, round, type Row, table, today, when } from '../core/engine'
import { qrPicture } from '../core/files'
import { total } from '../core/sums'
import { dictionary } from './dictionaries'
import { figureCode } from './orders'
import { type Actor, contactOf, mayTake, receiverOf, receivers, siteOf } from './partners'
import { storagePlacesOf } from './storagePlaces'

type Kind = [code: string, typeName: string, pattern: string, features: string, components: string]

// prettier-ignore
const kinds = {
  废乳化液: ['900-007-09', 'HW09油/水、烃/水混合物或乳化液', '液态', '毒性', '矿物油、水、乳化剂'],
  废油漆桶: ['900-252-12', 'HW12染料、涂料废物', '固态', '毒性,易燃', '铁、漆渣'],
  '沾染废物（废包装桶）': ['900-041-49', 'HW49其他废物', '固态', '毒性', '塑料、残留物'],
  废活性炭: ['900-039-49', 'HW49其他废物', '固态', '毒性', '炭、有机物'],
  废酸液: ['900-300-34', 'HW34废酸', '液态', '腐蚀性', '硫酸、水'],
  含铜污泥: ['336-063-17', 'HW17表面处理废物', '半固态', '毒性', '铜、氢氧化物'],
  废铅蓄电池: ['900-052-31', 'HW31含铅废物', '固态', '毒性,腐蚀性', '塑料、硫酸、铅'],
  废矿物油: ['900-214-08', 'HW08废矿物油与含矿物油废物', '液态', '毒性,易燃', '金属屑、矿物油'],
  实验室废液: ['900-047-49', 'HW49其他废物', '液态', '毒性,腐蚀性', '酸、碱、有机物'],
  含铅废渣: ['384-004-31', 'HW31含铅废物', '半固态', '毒性', '氧化铅、铅'],
  焚烧飞灰: ['772-003-18', 'HW18焚烧处置残渣', '固态', '毒性', '灰分、重金属'],
} satisfies Record<string, Kind>

/** A company's own entry for a waste. `wasteId` is the id in the national catalogue. */
export interface OwnWaste extends CatalogueWaste, CompanyWasteFields {
  companyId: string
}

/** What a company generates: tonnes every so many days; every second batch may bypass the store. */
type Output = [
  companyId: string,
  name: keyof typeof kinds,
  tonnes: number,
  everyDays: number,
  also?: Disposition,
]

const outputs: Output[] = [
  ['201', '废乳化液', 0.42, 2],
  ['201', '废油漆桶', 0.18, 3],
  ['201', '沾染废物（废包装桶）', 0.25, 4, 'ZXLYCZ'],
  ['201', '废活性炭', 0.09, 5, 'WWLYCZ'],
  ['202', '废酸液', 0.6, 3],
  ['202', '含铜污泥', 0.3, 7],
  ['203', '废铅蓄电池', 3.2, 2],
  ['203', '废矿物油', 1.85, 4],
  ['204', '实验室废液', 0.36, 3],
  ['204', '废矿物油', 1.2, 4],
  ['205', '废矿物油', 0.8, 12],
  ['206', '废乳化液', 0.5, 20],
  ['401', '含铅废渣', 0.45, 2],
  ['401', '废活性炭', 0.12, 3, 'WWLYCZ'],
  ['401', '沾染废物（废包装桶）', 0.2, 8, 'ZXLYCZ'],
  ['402', '焚烧飞灰', 1.1, 2],
  ['402', '废活性炭', 0.15, 3, 'WWLYCZ'],
  ['402', '沾染废物（废包装桶）', 0.3, 8, 'ZXLYCZ'],
]

const names = Object.keys(kinds) as (keyof typeof kinds)[]

// A plant also keeps an entry for every waste that it may receive.
const receivable = receivers.flatMap((plant) =>
  names
    .filter((name) => mayTake(plant, [{ wasteCode: kinds[name][0] }]))
    .filter((name) => !outputs.some(([id, made]) => id === plant.companyId && made === name))
    .map((name) => [plant.companyId, name] as const),
)

export const ownWastes = [...outputs, ...receivable].map(([companyId, name], at): OwnWaste => {
  const [wasteCode, typeName, pattern, features, components] = kinds[name]
  return {
    id: `R${at + 1}`,
    wasteId: `W${wasteCode.replaceAll('-', '')}`,
    companyId,
    name,
    wasteCode,
    typeName,
    pattern,
    features,
    mainComponents: components,
    harmfulComponents: components.split('、').at(-1)!,
    emergencyMeasure: dictionary('emergency_measure')[names.indexOf(name) % 3]!.dictLabel,
  }
})

export const wasteOf = ({ wasteRelationId }: { wasteRelationId: string }) =>
  ownWastes.find((one) => one.id === wasteRelationId)!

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

/** How a package is packed and where it is put, as the packing popup sends it. */
export interface Packing {
  packTexture?: unknown
  packVessel?: unknown
  packCapacity?: unknown
  packQuantity?: unknown
  /** The packing as one text, in place of the three dictionary codes. */
  packType?: unknown
  warehouseId?: unknown
  areaId?: unknown
}

/** A labelled unit in a company's store: own batches confirmed together, or one outside batch. */
export interface Package extends Row, ReturnType<typeof wasteFields>, ReturnType<typeof packed> {
  companyId: string
  wasteSource: 'ZCWF' | 'WLWF'
  /** Who generated the waste. */
  cfCompanyName: string
  /** Codes of the batches in it, joined by "、". */
  code: string
  generateTime: string
  generationWeight: number
  /** The batches' remarks. */
  remark: string
  receiptCode: string
  figureCode: string
  /** Stored weight in tonnes. */
  weight: number
  /** When it was stored, and by whom. */
  createTime: string
  keeper: string
  applyStatus: 'DSQ' | 'YSQ' | 'YTH'
  /** The transit order that holds it while it is applied for. */
  transitCode?: string
  /** "DRK" received but not yet confirmed, "ZK" in store, "YSM" scanned for out, "YCK" gone. */
  place: 'DRK' | 'ZK' | 'YSM' | 'YCK'
  out?: {
    deliveryCode: string
    weight: number
    remark: string
    time: string
    operator: string
    /** The disposer of a manual warehouse-out. */
    manual?: { manualCompanyName: string; manualName: string; manualTel: string }
  }
}

let backdated: string | undefined

/** The time that a step records. */
export const now = () => backdated ?? when()

/** Runs steps as if it were `time`, so that seeds pass through the same rules as requests. */
export function backdate(time: string, work: () => void): void {
  backdated = time
  try {
    work()
  } finally {
    backdated = undefined
  }
}

const serials = new Map<string, number>()
onReset(() => serials.clear())

function nextSerial(series: string): number {
  serials.set(series, (serials.get(series) ?? 0) + 1)
  return serials.get(series)!
}

export function nextCode(prefix: string, time = now()): string {
  const series = prefix + time.slice(0, 10).replaceAll('-', '')
  return series + String(nextSerial(series)).padStart(4, '0')
}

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

/** Returns a package's packing and place fields; refuses an unknown storage facility. */
export function packed(companyId: string, packing: Packing) {
  const warehouse =
    storagePlacesOf(companyId).find((one) => one.id === packing.warehouseId) ??
    refuse('请选择贮存设施')
  const area = warehouse.children?.find((one) => one.id === packing.areaId)
  return {
    packTextureName: labelOf('packag_material', packing.packTexture),
    packVesselName: labelOf('container_name', packing.packVessel),
    packCapacityName: labelOf('volume_code', packing.packCapacity),
    packType: packing.packVessel ? packTypeOf(packing) : String(packing.packType ?? ''),
    packQuantity: Number(packing.packQuantity) || 1,
    warehouseId: warehouse.id,
    warehouseName: warehouse.storageName,
    areaId: area?.id ?? '',
    areaName: area?.storageName ?? '',
  }
}

function seedBatch(waste: OwnWaste, [, , tonnes, everyDays, also]: Output, at: number): Batch {
  const daysAgo = at * everyDays
  const generateTime = today(-daysAgo)
  const disposition = also && at % 2 === 0 ? also : 'WFRC'
  const waits = daysAgo < (disposition === 'WFRC' ? 3 : 17)
  const isReturned = waste.name === '废油漆桶' && at === 1
  const weight = round(tonnes * (1 + (at % 5) / 10))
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

/** Own ("ZCWF") batches of producers and plants, half a year of them. */
export const batches = table<Batch>(() =>
  outputs
    .flatMap((output, nth) =>
      Array.from({ length: Math.floor(180 / output[3]) }, (_, at) =>
        seedBatch(ownWastes[nth]!, output, at),
      ),
    )
    .sort((a, b) => b.generateTime.localeCompare(a.generateTime)),
)

export const packages = table<Package>(() => [])

type Contents = Pick<
  Package,
  | 'wasteSource'
  | 'cfCompanyName'
  | 'code'
  | 'generateTime'
  | 'generationWeight'
  | 'remark'
  | 'weight'
>

/** Labels a new package and puts it into the store of the waste entry's company. */
export function addPackage(user: Actor, waste: OwnWaste, contents: Contents, packing: Packing) {
  const { companyId } = waste
  const createTime = now()
  const day = createTime.slice(0, 10)
  const { licenseNumber } = siteOf(companyId)
  return packages.add({
    companyId,
    ...wasteFields(waste),
    ...contents,
    ...packed(companyId, packing),
    receiptCode: nextCode('RK'),
    figureCode: figureCode(licenseNumber, waste.wasteCode, day, nextSerial(companyId + day)),
    createTime,
    keeper: user.nickName,
    applyStatus: 'DSQ',
    place: 'ZK',
  })
}

/** Stores own batches of one waste as one package. */
export const storeBatches = (user: Actor, rows: Batch[], weight: number, packing: Packing) =>
  addPackage(
    user,
    wasteOf(rows[0]!),
    {
      wasteSource: 'ZCWF',
      cfCompanyName: user.company.companyName,
      code: rows.map((row) => row.code).join('、'),
      generateTime: rows[0]!.generateTime,
      generationWeight: total(rows),
      remark: rows.flatMap((row) => row.remark || []).join('；'),
      weight,
    },
    packing,
  )

onReset(() => {
  const stored = batches.rows.filter((row) => row.status === 'YQR' && row.disposition === 'WFRC')
  stored.reverse().forEach((batch, at) => {
    const warehouseId = receiverOf(batch.companyId) ? 'W3' : 'W1'
    const packing = { ...batch, warehouseId, areaId: warehouseId + 'AB'[at % 2]! }
    backdate(batch.createTime, () =>
      storeBatches(contactOf(batch.companyId), [batch], Number(batch.weight), packing),
    )
  })
})

export const packagesOf = (companyId: string) =>
  packages.rows.filter((row) => row.companyId === companyId)

/** Returns the company's packages with these figure codes; refuses an empty or unknown choice. */
export function chosenPackages(companyId: string, rows: unknown): Package[] {
  const own = packagesOf(companyId)
  const chosen = (Array.isArray(rows) ? (rows as { figureCode?: unknown }[]) : []).map(
    ({ figureCode }) => own.find((row) => row.figureCode === figureCode) ?? refuse('数据不存在'),
  )
  return chosen.length ? [...new Set(chosen)] : refuse('请先选中数据')
}

/**
 * Returns the packages in a company's storage at the end of a day. Stock uses the stored weight: a
 * departing package removes all of it, regardless of its weight at the gate.
 */
export const stockOf = (companyId: string, day = today()) =>
  packagesOf(companyId).filter(
    ({ createTime, out }) =>
      createTime.slice(0, 10) <= day && !(out && out.time.slice(0, 10) <= day),
  )

/** Returns a company's tonnes by day: generated, taken into store, or weighed out of it. */
export function flowOf(companyId: string, kind: 'made' | 'in' | 'out') {
  const flow = ({ wasteName, wasteSource }: Batch | Package, weight: unknown, time: string) => ({
    wasteName,
    wasteSource,
    weight: Number(weight),
    day: time.slice(0, 10),
  })
  if (kind === 'made') {
    return batches.rows
      .filter((row) => row.companyId === companyId)
      .map((row) => flow(row, row.weight, row.generateTime))
  }
  return packagesOf(companyId).flatMap((row) => {
    if (kind === 'in') return flow(row, row.weight, row.createTime)
    return row.out ? flow(row, row.out.weight, row.out.time) : []
  })
}

/** Returns the label data of a package, with the category under both of its names. */
export function labelDataOf(row: Package) {
  const { typeName, pattern, mainComponents, harmfulComponents, emergencyMeasure, features } =
    wasteOf(row)
  return {
    ...wasteFields(wasteOf(row)),
    typeName,
    pattern,
    mainComponents,
    harmfulComponents,
    emergencyMeasure,
    features,
    figureCode: row.figureCode,
    generateTime: row.generateTime,
    weight: row.weight,
    qrCode: qrPicture(row.figureCode),
  }
}

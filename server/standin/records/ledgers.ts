/** The ledgers of producers and plants, derived from their batches, packages and receipts. */
import { table } from '../core/engine'
import { total } from '../core/sums'
import { receivers, siteOf } from './partners'
import {
  type Batch,
  batches,
  type OwnWaste,
  ownWastes,
  type Package,
  packagesOf,
  stockOf,
  wasteOf,
} from './producers'
import { receiptsOf } from './receipts'
import { trackingOf } from './transfers'
import './transferHistory'

/**
 * ZCWF marks waste that the company produced itself, WLWF waste that came in from outside.
 */
type Source = Package['wasteSource']

const batchesOf = (companyId: string) => batches.rows.filter((row) => row.companyId === companyId)
/**
 * The presence of a code decides the ledger: disposalCode puts a batch among the self-used,
 * outDisposalCode among the outsourced. A batch with neither still shows in produceRows.
 */
const selfUsed = (companyId: string) => batchesOf(companyId).filter((row) => row.disposalCode)
const outsourced = (companyId: string) => batchesOf(companyId).filter((row) => row.outDisposalCode)
/**
 * Includes packages that have already left; shipped narrows this to those with an out record,
 * while stockOf answers what is there on a day.
 */
const stored = (companyId: string, source: Source) =>
  packagesOf(companyId).filter((row) => row.wasteSource === source)
const shipped = (companyId: string, source: Source) =>
  stored(companyId, source).filter((row) => row.out)

const named = ({ name, typeName, wasteCode, pattern }: OwnWaste) => ({
  wasteAliasName: name,
  typeName,
  wasteCode,
  wastePattern: pattern,
})

/** The plant that takes a company's outsourced batches. */
const contractorOf = (companyId: string) => receivers.find((one) => one.companyId !== companyId)!

/**
 * A destination entered by hand wins over the one on the tracked order. With neither, the result
 * is undefined.
 */
const haulDestination = (row: Package) =>
  row.out?.manual?.manualCompanyName ?? trackingOf(row)?.order.to.companyName

/** The server's decimal columns arrive as text with trailing zeros. */
const decimal = (tonnes: unknown) =>
  Number(tonnes)
    .toFixed(6)
    .replace(/0{1,3}$/, '')

/**
 * Columns shared by the produce, self-use and outsourcing ledgers. Callers spread it first so that
 * they can override a column, as selfRows does with weight. Weights become text with three to six
 * decimals: 1.5 turns into 1.500, and 0.1234 stays 0.1234.
 */
const batchRow = (row: Batch) => ({
  id: row.id,
  cfCompanyName: siteOf(row.companyId).companyName,
  ...named(wasteOf(row)),
  weight: decimal(row.weight),
  unit: '吨',
  packCode: row.packCode,
  packType: row.packType,
  packQuantity: row.packQuantity,
  operator: siteOf(row.companyId).contact,
})

const packageRow = (row: Package) => ({
  id: row.id,
  cfCompanyName: row.cfCompanyName,
  ...named(wasteOf(row)),
  receiptCode: row.receiptCode,
  packQuantity: row.packQuantity,
})

/**
 * Returns a row mapper instead of rows, so the map from batch code to pack code is built once per
 * call and not for each package. A package can hold several batches: its code is split at the
 * separator, each part is looked up, and the pack codes are joined in the same order. A code
 * without a batch leaves an empty place.
 */
function ownPackageRows(companyId: string) {
  const packCodes = new Map(batchesOf(companyId).map((row) => [row.code, row.packCode]))
  return (row: Package) => ({
    ...packageRow(row),
    unit: '吨',
    packCode: row.code
      .split('、')
      .map((code) => packCodes.get(code))
      .join('、'),
    packType: row.packType,
    storageCode: `TS-${row.areaId || row.warehouseId}`,
    storageType: '贮存库',
  })
}

export const produceRows = (companyId: string) =>
  batchesOf(companyId).map((row) => ({
    ...batchRow(row),
    code: row.code,
    generateTime: row.generateTime,
    storageCode: row.genFacility,
    disposition: row.disposition,
  }))

/**
 * Lists own packages as they were received, including those that have since left, so the test can
 * match the row count against the inward flow.
 */
export function storeRows(companyId: string) {
  const common = ownPackageRows(companyId)
  return stored(companyId, 'ZCWF').map((row) => ({
    ...common(row),
    weight: decimal(row.weight),
    receiveTime: row.createTime,
    generationCode: row.code,
    operator: row.keeper,
    transportOperator: siteOf(companyId).contact,
  }))
}

/**
 * The non-null assertions on row.out hold because shipped has already dropped packages without
 * one. The transport operator is the name entered by hand, else the driver of the tracked crew,
 * and stays undefined while there is no crew.
 */
export function outRows(companyId: string) {
  const common = ownPackageRows(companyId)
  return shipped(companyId, 'ZCWF').map((row) => ({
    ...common(row),
    ...departure(row),
    transportOperator: row.out!.manual?.manualName ?? trackingOf(row)?.crew?.driver,
  }))
}

/**
 * Call this only for a package that has an out record. Its weight is the one recorded on leaving,
 * which is kept apart from the stored weight.
 */
const departure = (row: Package) => ({
  deliveryCode: row.out!.deliveryCode,
  deliveryTime: row.out!.time,
  weight: decimal(row.out!.weight),
  operator: row.out!.operator,
  hsCompanyName: haulDestination(row),
})

/**
 * The weight of the batch is replaced by the weight taken for use, and taking and finishing share
 * one time.
 */
export const selfRows = (companyId: string) =>
  selfUsed(companyId).map((row) => ({
    ...batchRow(row),
    weight: decimal(row.takeWeight),
    disposalCode: row.disposalCode,
    disposalTime: row.takeTime,
    finishTime: row.takeTime,
    storageCode: row.storageCode,
    disposalType: '利用',
    disposalTypeChild: row.storageChild,
    generationReceiptCode: row.code,
  }))

/**
 * The rows name a single contractor, the first receiver other than the company itself, so a plant
 * never appears as its own contractor.
 */
export function outsourcedRows(companyId: string) {
  const { companyName, permit } = contractorOf(companyId)
  return outsourced(companyId).map((row) => ({
    ...batchRow(row),
    disposalCode: row.outDisposalCode,
    disposalTime: row.createTime,
    disposalType: '处置',
    generationReceiptCode: row.code,
    hsCompanyName: companyName,
    hsCompanyType: '危险废物经营许可证持有单位',
    businessLicenseName: companyName,
    businessLicenseCode: permit,
  }))
}

/**
 * transferWeight is what the sender stated, receiptWeight what the plant holds, so the two may
 * differ.
 */
const outsideRow = (row: Package) => ({
  ...packageRow(row),
  figureCode: row.figureCode,
  warehouseLocation: row.warehouseName,
  storageLocation: row.areaName,
  container: row.packType,
  transferWeight: row.generationWeight,
  // Unset until the plant has confirmed the receipt.
  receiptWeight: row.place === 'DRK' ? undefined : row.weight,
})

/** The plant's stock of this outside waste at the end of the day. */
const inventory = (row: Package, time: string) =>
  total(
    stockOf(row.companyId, time.slice(0, 10)).filter(
      (one) => one.wasteSource === 'WLWF' && one.wasteRelationId === row.wasteRelationId,
    ),
  )

export const inSheetRows = (companyId: string) =>
  receiptsOf(companyId).flatMap(({ stored: row, status, tracking, ...receipt }) => {
    // Returned receipts belong to returnRows, and a receipt without a package has nothing to show.
    // The empty array makes flatMap drop the row.
    if (!row || status === 'YTH') return []
    return {
      ...outsideRow(row),
      tansitCode: tracking?.order.transitCode,
      receiveTime: row.createTime,
      storageDate: receipt.decidedTime?.slice(0, 10),
      ysCompanyName: receipt.ysCompanyName,
      carNum: receipt.carNumber,
      driver: receipt.driver,
      operator: row.keeper,
      marketOperator: tracking?.order.plan && tracking.order.applicant,
    }
  })

/**
 * inventoryWeight is the stock at the end of the departure day, so two departures of the same
 * waste on one day show the same figure.
 */
export const outSheetRows = (companyId: string) =>
  shipped(companyId, 'WLWF').map((row) => ({
    ...outsideRow(row),
    ...departure(row),
    disposalTypeCode: row.out!.manual ? 'R4' : 'D10',
    inventoryWeight: inventory(row, row.out!.time),
  }))

/**
 * A package gives one rk entry on arrival and a second, ck, once it has left. Prefixing the type
 * keeps the two ids apart, and only the ck entry has an outWeight.
 */
export function inOutRows(companyId: string) {
  const entry = (row: Package, type: string, dateTime: string, outWeight?: number) => ({
    ...outsideRow(row),
    id: type + row.id,
    type,
    dateTime,
    storageWeight: row.weight,
    outWeight,
    inventoryWeight: inventory(row, dateTime),
  })
  return stored(companyId, 'WLWF').flatMap((row) => [
    entry(row, 'rk', row.createTime),
    ...(row.out ? [entry(row, 'ck', row.out.time, row.out.weight)] : []),
  ])
}

export const returnRows = (companyId: string) =>
  receiptsOf(companyId)
    .filter((row) => row.status === 'YTH')
    .map((row) => {
      // A returned receipt is expected to have both its tracking and its package; the assertions
      // here and below rely on that.
      const { order, crew } = row.tracking!
      return {
        id: row.id,
        code: row.code.replace('WL', 'TH'),
        returnTime: row.decidedTime,
        fromCompanyName: row.companyName,
        fromContactBy: order.contact,
        fromContactPhone: order.contactPhone,
        ysCompanyName: row.ysCompanyName,
        driver: row.driver,
        driverPhone: crew?.driverPhone,
        acceptCompanyName: order.to.companyName,
        acceptContactBy: row.decidedBy,
        acceptContactPhone: order.to.contactPhone,
        returnAddress: order.address,
        returnReason: row.diffRemark || '入库确认未通过',
        ...named(row.waste),
        container: row.stored!.packType,
        packQuantity: row.stored!.packQuantity,
        transferWeight: row.quantity,
        storageWeight: row.stored!.weight,
        acceptCompanyOpinion: '退回',
      }
    })

/** No page moves a package, so some seeded ones get a made-up move from another slot. */
const seedMoves = () =>
  receivers.flatMap(({ companyId, contact }) =>
    stored(companyId, 'WLWF')
      .filter((row, at) => at % 7 === 0 && row.place !== 'DRK')
      .map((row) => ({
        ...outsideRow(row),
        companyId,
        code: row.receiptCode.replace('RK', 'YK'),
        transferTime: row.createTime.slice(0, 10),
        fromWarehouseName: '2号暂存库',
        fromAreaName: 'C区',
        warehouseName: row.warehouseName,
        areaName: row.areaName,
        movedWeight: row.weight,
        transferWeight: row.weight,
        storageWeight: row.weight,
        transferReason: '按废物特性分区存放',
        operatorName: row.keeper,
        leader: contact,
      })),
  )

/**
 * One table holds the moves of all receivers, so each row carries a companyId for moveRows to
 * filter on. The index test picks packages 0, 7, 14 and so on from each receiver's outside waste,
 * then skips those still in DRK.
 */
const moves = table(seedMoves)

export const moveRows = (companyId: string) =>
  moves.rows.filter((row) => row.companyId === companyId)

/**
 * A date without a time is parsed as UTC and printed as UTC, so the local time zone cannot shift
 * the day: 2024-03-01 gives 2024-02-29.
 */
const dayBefore = (day: string) => new Date(Date.parse(day) - 86400000).toISOString().slice(0, 10)

/**
 * Returns a declaration row for each waste that moved or was in storage. `begin` and `end` are
 * years, months or days; the id encodes them, because an export sends only ids.
 */
export function declarationRows(companyId: string, begin: string, end: string) {
  // Appends only the missing part of the date: 2024 becomes 2024-01-01, 2024-03 becomes
  // 2024-03-01, and a full day stays as it is.
  const first = begin + '-01-01'.slice(begin.length - 4)
  // A month ends in 31 whatever its length. That works as an upper bound for text comparison, but
  // such a value should not go through dayBefore, which parses its argument; only first does.
  const last = end + '-12-31'.slice(end.length - 4)
  if (first > last) return []
  // Cutting the time to its day lets the whole last day count. A missing time becomes an empty
  // string, which sorts before first and so falls outside.
  const isWithin = (time = '') => time.slice(0, 10) >= first && time.slice(0, 10) <= last

  function declare(waste: OwnWaste, wasteSource: Source) {
    const ofWaste = <T extends Batch | Package>(rows: T[]) =>
      rows.filter((row) => row.wasteRelationId === waste.id && row.wasteSource === wasteSource)
    // For own waste the input is the batches generated in the period; for outside waste it is the
    // packages received in it.
    const made =
      wasteSource === 'ZCWF'
        ? ofWaste(batchesOf(companyId)).filter((row) => isWithin(row.generateTime))
        : ofWaste(packagesOf(companyId)).filter((row) => isWithin(row.createTime))
    const used = ofWaste(selfUsed(companyId)).filter((row) => isWithin(row.takeTime))
    const handed = ofWaste(outsourced(companyId)).filter((row) => isWithin(row.createTime))
    const gone = ofWaste(packagesOf(companyId)).filter((row) => isWithin(row.out?.time))
    // Opening stock is taken at the end of the day before the period and closing stock at the end
    // of its last day. This is what makes one period's opening equal the previous one's closing.
    const [before, after] = [dayBefore(first), last].map((day) => ofWaste(stockOf(companyId, day)))
    // A waste needs some activity or closing stock to get a row; opening stock alone is not
    // tested.
    if (![made, used, handed, gone, after!].some((rows) => rows.length)) return []

    // The first package that left names the receiving company. Failing that, an outsourced batch
    // points to the contractor, and otherwise the name stays undefined.
    const companyName = gone[0]
      ? haulDestination(gone[0])
      : handed[0] && contractorOf(companyId).companyName
    // Matched by name, so a destination that is not among the receivers leaves the area and
    // licence undefined.
    const receiver = receivers.find((one) => one.companyName === companyName)
    return {
      id: [begin, end, wasteSource, waste.id].join('_'),
      wasteSource,
      ...named(waste),
      harmfulComponents: waste.harmfulComponents,
      pattern: waste.pattern,
      features: waste.features,
      produceWeight: total(made),
      selfDisposalType: used[0]?.storageChild,
      selfDisposalWeight: total(used.map((row) => ({ weight: row.takeWeight! }))),
      areaName: receiver && receiver.city + receiver.district,
      companyName,
      licence: receiver?.permit,
      outDisposalType: companyName && '处置',
      outDisposalWeight: total([...handed, ...gone.map((row) => row.out!)]),
      storageLastWeight: total(before!),
      storageThisWeight: total(after!),
    }
  }

  // A waste can give two rows, one per source, which is why the source is part of the id.
  return ownWastes
    .filter((waste) => waste.companyId === companyId)
    .flatMap((waste) => (['ZCWF', 'WLWF'] as const).flatMap((source) => declare(waste, source)))
}

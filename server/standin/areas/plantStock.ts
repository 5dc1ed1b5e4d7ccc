/*
 * Serves two read-only requests about the packages stored at the user's plant, both limited to the
 * plantStaff roles. The statistics request adds up weight against capacity for each facility and
 * area, for one waste source; the detail request lists the packages of one area. The area id ties
 * them together: the first hands out ids made by keyOf, and the second compares storageChildId
 * with the same key built from each package.
 */
import { isOneOf } from '../../../src/utils/serverData'
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import { filter, page, round } from '../core/engine'
import { total } from '../core/sums'
import { catalogue } from '../records/catalogue'
import { type Package, packagesOf, stockOf } from '../records/producers'
import { plantStaff } from '../records/receipts'
import { type StoragePlace, storagePlacesOf } from '../records/storagePlaces'
import { orderByCode, stockStatusOf } from '../records/transfers'

const ownWasteStore = 'W3'

/** The detail list is requested without a source, so the key of an area includes it. */
const keyOf = (source: unknown, placeId: string) => `${String(source)}-${placeId}`

/**
 * Capacity 200 with 50 stored gives a surplus of 150 and a rate of 25. An overfull place gets a
 * negative surplus and a rate above 100. A capacity of zero yields a rate of 0 without dividing.
 */
function figures(capacity: number, stock: Package[]) {
  const inputWeight = total(stock)
  return {
    totalWeight: capacity,
    inputWeight,
    surplusWeight: round(capacity - inputWeight, 6),
    usageRate: capacity && round((inputWeight / capacity) * 100, 2),
  }
}

/**
 * The delivery fields stay null until the package has an out record, and transitTime stays null
 * while no order is found for its code.
 */
const stockItem = (row: Package) => ({
  id: row.id,
  figureCode: row.figureCode,
  status: stockStatusOf(row),
  cfCompanyName: row.cfCompanyName,
  wasteName: row.wasteName,
  typeName: row.wasteType,
  wasteCode: row.wasteCode,
  receiptWeight: row.weight,
  receiveTime: row.createTime,
  transitTime: orderByCode(row.transitCode)?.applyTime ?? null,
  deliveryWeight: row.out?.weight ?? null,
  deliveryTime: row.out?.time ?? null,
})

/** Usage of a plant's facilities and areas, and the packages stored there. */
export default function plantStockArea(anyone: Api): void {
  const api = restricted(anyone, ({ role }) => isOneOf(role, plantStaff))

  api.get('/biz/app/storage/getStorageStatistics', ({ query, user }) => {
    const { companyId } = user.company
    const { wasteSource } = query
    const isOfSource = (row: Package) => row.wasteSource === wasteSource
    const stock = stockOf(companyId).filter(isOfSource)
    const isNamed = (place: StoragePlace) =>
      place.storageName.includes(String(query['storageName'] ?? ''))
    const node = ({ id, storageName, capacity }: StoragePlace) => ({
      id: keyOf(wasteSource, id),
      name: storageName,
      ...figures(
        capacity,
        stock.filter((row) => row.warehouseId === id || row.areaId === id),
      ),
    })

    // A facility counts for the source that it is meant for, and for any that it has held.
    const used = new Set(
      packagesOf(companyId)
        .filter(isOfSource)
        .map((row) => row.warehouseId),
    )
    // The two comparisons must agree: for ZCWF only W3 passes, for another source all but W3.
    const facilities = storagePlacesOf(companyId).filter(
      ({ id }) => used.has(id) || (id === ownWasteStore) === (wasteSource === 'ZCWF'),
    )
    const capacity = facilities.reduce((sum, one) => sum + one.capacity, 0)
    // A match on the facility's name keeps all its areas, a match on an area keeps that area
    // alone. A facility left without areas disappears, because flatMap drops the empty array.
    const childList = facilities.flatMap((facility) => {
      const areas = (facility.children ?? []).filter((area) => isNamed(facility) || isNamed(area))
      return areas.length ? { ...node(facility), childList: areas.map(node) } : []
    })
    // A name search shortens childList but not these totals.
    return { id: '0', name: '全部', ...figures(capacity, stock), childList }
  })

  api.get('/biz/app/storage/getWasteStorageDetails', ({ query, user }) => {
    // The filter offers the catalogue's names; the packages carry the company's own.
    const { wasteName } = query
    const listedId = catalogue.find((one) => one.name === wasteName)?.id
    const rows = packagesOf(user.company.companyId)
      .filter((row) => keyOf(row.wasteSource, row.areaId) === query['storageChildId'])
      .filter((row) => !wasteName || row.wasteName === wasteName || row.wasteId === listedId)
      .map(stockItem)
    // Filtering follows the mapping because status is worked out there and receiveTime is a
    // renamed createTime.
    return page(filter(rows, query, { status: 'is', receiveTime: 'has' }), query)
  })
}

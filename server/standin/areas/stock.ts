/*
 * Reports the recorded stock of a storage facility by variety, takes corrected weights from a
 * keeper and lists earlier corrections. The stock figure is worked out from the bookings on every
 * request, so a correction does not overwrite a number: it adds the signed difference to the
 * shared `changes` table. A second row in `corrections` keeps the old and revised weights side by
 * side for the history page. Every route goes through the keeper restriction and is tied to the
 * user's own warehouse.
 */
import type { StockCorrection, StockRecord } from '../../../src/api/warehouse/stockDetailApi'
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import { filter, page, refuse, round, type Row, table, today, when } from '../core/engine'
import { isKeeper, roleNames } from '../records/accounts'
import { facilities } from '../records/selfReceipts'
import { bookings, changes, stockOf } from '../records/stock'

interface Stock extends StockRecord {
  storeId: string
  ylRegisterType: string
}

/**
 * Starts empty. The warehouse id is added to each row because the history list is filtered by it.
 */
const corrections = table<StockCorrection & Row & { warehouseId: string }>(() => [])

/** Returns the current recorded stock of one facility, by variety. */
function stockIn(storeId: string, ylRegisterType: string): Stock[] {
  const rows = bookings().filter(
    (one) => one.storageId === storeId && one.ylRegisterType === ylRegisterType,
  )
  const names = [...new Set(rows.map((one) => one.specs))]
  const stockDetailList = names.map((wasteSpecName) => ({
    wasteSpecName,
    wastStock: stockOf(rows.filter((one) => one.specs === wasteSpecName)),
  }))
  // Without bookings the result is an empty list, not a record with no lines; the update route
  // therefore has to cope with an undefined first element.
  return names.length ? [{ storeId, ylRegisterType, stockDetailList }] : []
}

export default function stockArea(server: Api): void {
  const api = restricted(server, isKeeper)

  api.get('/bizpc/stockDetail/getWasteStockList', ({ query, user }) => {
    const store = facilities.find((one) => one.id === query['storeId'])
    // An unknown id yields undefined here and is refused with the same message as a facility of
    // another warehouse.
    if (store?.warehouseId !== user.warehouseId) refuse('贮存设施不存在')
    return stockIn(store.id, String(query['ylRegisterType']))
  })

  api.post('/bizpc/stockDetail/updateWasteStock', ({ body, user, role }) => {
    const given = body as unknown as Stock[]
    const typed = given.flatMap((record) => record.stockDetailList.map((row) => row.revisedStock))
    // Checked across all records before anything is written. Empty text passes because it means
    // "unchanged"; the negated comparison also catches text that is no number, since NaN >= 0 is
    // false.
    if (typed.some((text) => text && !(Number(text) >= 0))) refuse('修改重量不正确')
    for (const { storeId, ylRegisterType, stockDetailList } of given) {
      const store = facilities.find((one) => one.id === storeId)
      if (store?.warehouseId !== user.warehouseId) refuse('贮存设施不存在')
      const [stock] = stockIn(storeId, ylRegisterType)
      // Lines are built from the recorded stock, so a submitted variety that the facility does not
      // hold is ignored.
      const lines = (stock?.stockDetailList ?? []).map((line) => {
        const revised = stockDetailList.find((row) => row.wasteSpecName === line.wasteSpecName)
        const text = revised?.revisedStock ?? ''
        // Blank or missing text falls back to the recorded weight, while "0" is a real correction
        // to zero.
        return { ...line, revisedStock: Number(text === '' ? line.wastStock : text) }
      })
      const changed = lines.filter((line) => line.revisedStock !== line.wastStock)
      if (!changed.length) continue
      for (const line of changed) {
        // Only the difference is booked: 12.5 revised to 12 adds -0.5. Rounding removes
        // floating-point residue, as in 0.3 - 0.1.
        changes.add({
          kind: 'fix',
          storageId: storeId,
          ylRegisterType: store.ylRegisterType,
          specs: line.wasteSpecName,
          weight: round(line.revisedStock - Number(line.wastStock), 5),
          money: 0,
          day: today(),
        })
      }
      // The history row keeps all lines of the facility, including those that did not change.
      corrections.add({
        warehouseId: user.warehouseId,
        createTime: when(),
        roleName: roleNames[role] ?? role,
        createName: user.nickName,
        status: ylRegisterType,
        stockUpdateList: [{ storeName: store.storageName, stockDetailList: lines }],
      })
    }
  })

  api.get('/bizpc/stockDetail/queryStockPageList', ({ query, user }) =>
    page(
      filter(
        corrections.rows.filter((row) => row.warehouseId === user.warehouseId),
        query,
        { beginTime: ['createTime', 'from'], endTime: ['createTime', 'to'] },
      ),
      query,
    ),
  )
}

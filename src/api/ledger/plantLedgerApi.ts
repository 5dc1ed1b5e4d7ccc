import { ledgerList } from './wasteLedgerApi'

export { getWasteTree } from '@/api/waste/generationOrderApi'
export { downloadwasteProduceFile, getYearMonthDayLedger } from './wasteLedgerApi'

export const wasteForeignInputWarehouse = ledgerList('wasteForeignInputWarehouse')
/** Takes `type`: "rk" for in-records, "ck" for out-records. */
export const wasteForeignInAndOut = ledgerList('wasteForeignInAndOut')
export const wasteForeignOutputWarehouse = ledgerList('wasteForeignOutputWarehouse')
export const wasteReturnOrder = ledgerList('wasteReturnOrder')
export const wasteTransferTable = ledgerList('wasteTransferTable')

import { ledgerList } from './wasteLedgerApi'

export const wasteTransportLedger = ledgerList('wasteTransportLedger')

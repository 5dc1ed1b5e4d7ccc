/*
 * Builds, seeds and voids the recycling contracts signed with collectors, who are staff members
 * here and not customers. `collectorContract` makes a row in its submitted state from a staff
 * record, the terms and the signing account, and the seeds take the same path before
 * `collectorContractChain` gives them their progress. The chain works with the history in
 * `approvalProcessRecords` and derives `sstatus` from the outcome. Voiding hides a row from
 * `contractsOf` but leaves it in the table.
 */
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import { actorOf, ApprovalChain } from '../core/approvalChain'
import { newId, table, today, when } from '../core/engine'
import { seedFile } from '../core/files'
import { type Account, accountOf } from './accounts'
import { type Staff, staff } from './staff'

export interface ContractAttachment {
  id: string
  name: string
  position: string
}

/** A collector's recycling contract. Those of customers are in `customerContracts.ts`. */
export interface Contract {
  id: string
  /** Equal to `id`. */
  contractId: string
  contractCode: string
  /**
   * Id of the staff record; `customerName` and `contactsPhone` are the collector's too.
   */
  customerId: string
  customerName: string
  contactsPhone: string
  salesmanName: string
  createTime: string
  /** "YFQ" submitted, "SBZ" in review, "YWC" completed, "CH" withdrawn, "BH" rejected. */
  sstatus: string
  validStartDate: string
  validEndDate: string
  attachmentList: ContractAttachment[]
  approvalProcessRecords: object[]
  /** The collector's data at the time of signing. */
  driverInfo?: Staff
  /** For a collector's contract: "DC" batteries, "FY" oil. */
  type?: string
  signature?: string
  /** Set when the collector's data were edited. The contract stays in the approval history. */
  isVoid?: boolean
}

const deciders = [Role.warehouseKeeper, Role.businessManager]
const closedStates = { passed: 'YWC', rejected: 'BH', withdrawn: 'CH' }

export const collectorContractChain = new ApprovalChain<Contract>({
  chain: [deciders],
  historyKey: 'approvalProcessRecords',
  // The chain has a single step, so an open contract has no state between submitted and decided.
  // "open" is handled before the look-up, which is why `closedStates` has no key for it.
  fields: ({ outcome }) => ({ sstatus: outcome === 'open' ? 'YFQ' : closedStates[outcome] }),
  // A voided row passes whatever role the user has, since `voidContract` withdraws for a user who
  // need not be one of the deciders.
  mayWithdraw: (row, { role }) => !!row.isVoid || isOneOf(role, deciders),
  message: () => ({ type: 'HTSP', name: '回收合同' }),
})

type Terms = Required<Pick<Contract, 'type' | 'signature' | 'validStartDate' | 'validEndDate'>>

/**
 * Only builds the row and does not add it to the table. `driverInfo` is a shallow copy, so a later
 * change to a staff field leaves the signed data as they were. With type "DC", id "6501" and the
 * year 2026 the code is "HSDC20266501".
 */
export function collectorContract(
  person: Staff,
  terms: Terms,
  user: Account,
  id = newId(),
): Contract {
  return {
    id,
    contractId: id,
    contractCode: `HS${terms.type}${today().slice(0, 4)}${id.slice(-4)}`,
    customerId: person.id,
    customerName: person.driver,
    contactsPhone: person.driverPhone,
    salesmanName: user.nickName,
    createTime: when(),
    sstatus: 'YFQ',
    attachmentList: [],
    approvalProcessRecords: [],
    driverInfo: { ...person },
    ...terms,
  }
}

function seedCollectorContracts(): Contract[] {
  const manager = accountOf('13800000008')!
  const year = today().slice(0, 4)
  const seeds = [
    ['6501', '6001', 'DC', { passes: 1, daysAgo: 40 }],
    ['6502', '6002', 'DC', { passes: 1, daysAgo: 32 }],
    ['6503', '6002', 'FY', { passes: 1, daysAgo: 30 }],
    ['6504', '6006', 'FY', { daysAgo: 1 }],
    ['6505', '6004', 'DC', { end: 'withdrawn', daysAgo: 9 }],
    ['6506', '6021', 'DC', { end: 'rejected', daysAgo: 6 }],
  ] as const
  return seeds.map(([id, staffId, type, progress]) => {
    const person = staff.get(staffId)
    // Changes the staff record itself, and before the copy is made, so that `driverInfo` carries
    // the flag as well.
    person.isCreateContract = 'Y'
    const signature = seedFile(`签名${id}.png`).url
    const terms = {
      type,
      signature,
      validStartDate: `${year}-01-01`,
      validEndDate: `${year}-12-31`,
    }
    const row = {
      ...collectorContract(person, terms, manager, id),
      createTime: when(-progress.daysAgo),
    }
    if (id === '6501') {
      const { fileName, url } = seedFile(`${person.driver}合同盖章件.pdf`, [row.contractCode])
      row.attachmentList = [{ id: '6601', name: fileName, position: url }]
    }
    return collectorContractChain.seed(row, manager, progress)
  })
}

export const contracts = table<Contract>(() => seedCollectorContracts())

/** A staff member's contracts that have not been voided, newest first. */
export const contractsOf = (person: Staff) =>
  contracts.rows.filter((row) => row.driverInfo?.id === person.id && !row.isVoid)

/**
 * The flag goes first because `mayWithdraw` depends on it. A contract that is already decided
 * keeps its `sstatus` and is only flagged.
 */
export function voidContract(row: Contract, user: Account): void {
  row.isVoid = true
  if (collectorContractChain.position(row).outcome === 'open') {
    collectorContractChain.withdraw(row, actorOf(user))
  }
}

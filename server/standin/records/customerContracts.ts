/*
 * Holds the customers' contracts and answers which are approved and what waste they cover. The
 * seeds combine salespeople, clients and sample wastes into rows, hand each to
 * `customerContractChain` to reach its state, and sort the result newest first. `sstatus` links
 * the parts: the chain derives it, and `approvedContracts` and through it `isUnderContract` select
 * by it. The position of a salesperson in the list decides both the contracts that person gets and
 * the range of their ids.
 */
import type { ContractFields, ContractWaste } from '../../../src/api/crm/crmContractApi'
import { approvers, Role } from '../../../src/utils/roles'
import { ApprovalChain, type SeedOptions } from '../core/approvalChain'
import { table, today, when } from '../core/engine'
import { seedFile } from '../core/files'
import { type Account, accountOf, accounts } from './accounts'
import { clients } from './clients'
import type { ContractAttachment } from './contracts'
import { categoryOf, wasteCodes } from './labels'

interface ExtraService {
  id: string
  content: string
  isCheck: number
  /** 0 open, 1 done. */
  status: number
  successTime?: string | undefined
}

export interface CustomerContract extends Partial<ContractFields> {
  id: string
  /** Equal to `id`. */
  contractId: string
  signDate: string
  validEndDate: string
  createTime: string
  sstatus?: string
  fileList: { imgUrl: string; imgName: string }[]
  utilizeDisposalWasteList: Partial<ContractWaste>[]
  contractExtraServiceList: ExtraService[]
  attachmentList: ContractAttachment[]
  approvalProcessRecords?: object[]
  /** Yuan received, and the day of the last payment. */
  paid: number
  paidDay?: string
}

export const isSalesmanOf = (row: CustomerContract, user: Account) => row.salesmanId === user.id

const closedStates = { passed: 'YWC', rejected: 'BH', withdrawn: 'CH' }

export const customerContractChain = new ApprovalChain<CustomerContract>({
  chain: approvers.customerContract,
  historyKey: 'approvalProcessRecords',
  // `step` splits the open state: 0 gives "YFQ", a later step "SBZ".
  fields: ({ outcome, step }) => ({
    sstatus: outcome === 'open' ? (step ? 'SBZ' : 'YFQ') : closedStates[outcome],
  }),
  mayWithdraw: (row, { user }) => isSalesmanOf(row, user),
  // Holds for the contract's own salesperson while it is open, and ends as soon as it is passed,
  // rejected or withdrawn.
  alsoPending: (row, { user }, { outcome }) => outcome === 'open' && isSalesmanOf(row, user),
  message: () => ({ type: 'HTSP', name: '客户合同' }),
})

/** The salespeople with an account, then colleagues who work only on the desktop. */
export const salespeople = (): Account[] => [
  ...accounts.rows.filter((user) => user.roles.includes(Role.salesperson)),
  ...['高洁', '罗天宇', '梁静怡', '宋文博', '唐敏', '邵一凡'].map((nickName, at) => ({
    ...accountOf('13800000006')!,
    id: String(9601 + at),
    nickName,
  })),
]

export const serviceTexts = ['协助编制危废管理计划', '危废规范化管理培训', '提供标识标签与包装容器']

/**
 * `code` must be in `wasteCodes`, or reading its category throws. Each call builds a new object,
 * so contracts do not share their waste lines.
 */
export function sampleWaste(code: string): Partial<ContractWaste> {
  const waste = wasteCodes.find((one) => one.code === code)!
  return {
    wasteTypeId: waste.category,
    wasteTypeName: categoryOf(waste.category).typeName,
    wasteItemId: waste.id,
    wasteItemCode: code,
    name: waste.name ?? '',
    wasteName: waste.aliasName ?? '',
    isMarketNian: false,
    annualOutput: 2.5,
    yearYieldUnit: '吨',
    isMarketPrice: false,
    recyclingPriceUnit: '元/千克',
    disposalPrice: 4800,
    disposalPriceUnit: '元/吨',
    process: '焚烧',
  }
}

const mixedWastes = ['900-047-49', '900-041-49', '900-249-08', '900-404-06']

/**
 * `daysAgo` counts back to the signing and `daysLeft` forward to the last valid day, so a negative
 * `daysLeft` makes an expired contract.
 */
interface Seed extends SeedOptions {
  clientId: number
  daysAgo: number
  daysLeft: number
  wastes?: string[]
  services?: boolean
}

/**
 * More passes than a chain of any length needs. `seedContract` also tests for this very value to
 * tell which contracts have received money.
 */
const passed = { passes: Infinity }

/** The contracts of the salesperson with an account: one of each state and warning level. */
const ownSeeds: Seed[] = [
  { clientId: 4005, daysAgo: 1, daysLeft: 364, notifies: true },
  { clientId: 4006, daysAgo: 2, daysLeft: 363, passes: 1, notifies: true },
  { clientId: 4007, daysAgo: 4, daysLeft: 361, end: 'withdrawn' },
  { clientId: 4009, daysAgo: 6, daysLeft: 359, end: 'rejected' },
  { ...passed, clientId: 4013, daysAgo: 12, daysLeft: 353, services: true },
  { ...passed, clientId: 4014, daysAgo: 40, daysLeft: 325 },
  { ...passed, clientId: 4008, daysAgo: 60, daysLeft: 80, services: true },
  { ...passed, clientId: 4003, daysAgo: 82, daysLeft: 45 },
  { ...passed, clientId: 4002, daysAgo: 110, daysLeft: 255, wastes: ['900-047-49'] },
  { ...passed, clientId: 4001, daysAgo: 345, daysLeft: 20, services: true },
  { ...passed, clientId: 4002, daysAgo: 400, daysLeft: -35 },
  { ...passed, clientId: 4010, daysAgo: 420, daysLeft: 310, wastes: [] },
]

function seedContract(seed: Seed, salesman: Account, serial: number): CustomerContract {
  // The default applies only when `wastes` is left out. An empty array stays empty and makes
  // `isModel` false below, which gives object type "2" and no customer id, customer code or
  // contract type.
  const { clientId, daysAgo, daysLeft, wastes = mixedWastes } = seed
  const client = clients.get(clientId)
  const id = String(66000 + serial)
  const signDate = today(-daysAgo)
  // A contract signed on 2026-03-14 with id "66005" gets "HT2026036005". The digits of the id keep
  // codes of the same month apart.
  const contractCode = `HT${signDate.slice(0, 7).replace('-', '')}${id.slice(1)}`
  // Serial 5 gives 48000 + 5 * 6500 = 80500 yuan; the sums repeat after nine serials.
  const contractMoney = 48000 + (serial % 9) * 6500
  const isModel = wastes.length > 0
  const hasPaid = seed.passes === Infinity
  const file = seedFile(`${contractCode}.pdf`, [client.clientName])
  // The first name contains spaces, "&" and "#", so the seeds include a file name that needs
  // escaping in a URL.
  const sealed = clientId === 4001 ? ['盖章件 A&B #1.pdf', '补充协议.pdf'] : []
  // An approved contract is paid in full once it is older than 120 days and has 12000 yuan before
  // that; the others have nothing. The payment day is 12 days after the signing but never in the
  // future: signed 40 days ago gives 28 days ago, signed 5 days ago gives today.
  const row: CustomerContract = {
    id,
    contractId: id,
    contractCode,
    contractObjectType: isModel ? String(11 + (serial % 6)) : '2',
    customerName: client.clientName,
    ...(isModel && {
      customerId: client.id,
      customerCode: client.socialCreditCode,
      customerType: client.clientSourceType,
      contractType: '1',
    }),
    salesmanId: salesman.id,
    salesmanName: salesman.nickName,
    archivedCopies: 2,
    signDate,
    validStartDate: signDate,
    validEndDate: today(daysLeft),
    address: client.address,
    contractMoney,
    contacts: client.pointOfContact || '值班室',
    contactsPhone: client.tel || '13900002099',
    createTime: when(-daysAgo),
    fileList: [{ imgUrl: file.url, imgName: file.fileName }],
    utilizeDisposalWasteList: wastes.map(sampleWaste),
    contractExtraServiceList: (seed.services ? serviceTexts : []).map((content, at) => ({
      id: `${id}${at}`,
      content,
      isCheck: at < 2 ? 1 : 0,
      status: at ? 0 : 1,
      successTime: at ? undefined : when(3 - daysAgo),
    })),
    attachmentList: sealed.map((name, at) => ({
      id: `${id}9${at}`,
      name,
      position: seedFile(name, [contractCode]).url,
    })),
    paid: !hasPaid ? 0 : daysAgo > 120 ? contractMoney : 12000,
    ...(hasPaid && { paidDay: today(-Math.max(0, daysAgo - 12)) }),
  }
  return customerContractChain.seed(row, salesman, seed)
}

export const customerContracts = table<CustomerContract>(() =>
  salespeople()
    .flatMap((salesman, at) => {
      // Index 0 gets `ownSeeds` instead, so this list counts from index 1 on, with eight contracts
      // there and one fewer for each next person.
      const others = Array.from({ length: 9 - at }, (_, nth) => {
        // Every second colleague signed today, so that the year's ranking is never empty.
        const daysAgo = nth * 17 + (at % 2 ? 0 : at)
        // Cycles through clients 4003 to 4014. Index 2 with `nth` 3 gives 4003 + 13 % 12 = 4004,
        // signed 3 * 17 + 2 = 53 days ago with 312 days left.
        const clientId = 4003 + ((at * 5 + nth) % 12)
        return { ...passed, clientId, daysAgo, daysLeft: 365 - daysAgo }
      })
      // Serials start at a multiple of 20 for each person, which keeps ids unique as long as
      // nobody has more than 20 contracts. Index 2 with `nth` 3 has serial 43 and id "66043".
      return (at ? others : ownSeeds).map((seed, nth) =>
        seedContract(seed, salesman, at * 20 + nth),
      )
    })
    .sort((a, b) => b.createTime.localeCompare(a.createTime)),
)

/**
 * Includes contracts that have expired, so `isUnderContract` compares the end date itself; the
 * last valid day still counts there.
 */
export const approvedContracts = () => customerContracts.rows.filter((row) => row.sstatus === 'YWC')

/** Whether an approved, unexpired contract of this customer covers the waste. */
export const isUnderContract = (customerName: unknown, wasteCode: string) =>
  approvedContracts().some(
    (row) =>
      row.customerName === customerName &&
      row.validEndDate >= today() &&
      row.utilizeDisposalWasteList.some((line) => line.wasteItemCode === wasteCode),
  )

/**
 * The main server's role keys: initials of the Chinese names beside them. A user's first role is
 * the acting one. Producers have several keys, all with "cf_" in them.
 */
export const Role = {
  /** 系统管理员; passes every check */
  admin: 'admin',

  // The collection business
  /** 废电池收集司机 */
  batteryCollector: 'dc',
  /** 废矿物油收集司机 */
  oilCollector: 'fy',
  /** 综合危废收集司机 */
  mixedCollector: 'zhwf',
  /** 油桶运维员 */
  drumMaintainer: 'oil_wh',
  /** 仓库管理员 */
  warehouseKeeper: 'ckgly',
  /** 市场部业务员 */
  salesperson: 'scbywy',
  /** 市场部后勤 */
  marketingClerk: 'scbhq',
  /** 市场部主管 */
  marketingSupervisor: 'scbzg',
  /** 市场部副经理 */
  marketingDeputy: 'scbfjl',
  /** 市场部负责人 */
  marketingHead: 'scbfzr',
  /** 业务经理 */
  businessManager: 'ywjl',
  /** 业务总经理 */
  businessDirector: 'yw_gm',
  /** 经营安全环保部经理 */
  safetyManager: 'jyaqhbbjl',
  /** 办公室负责人 */
  officeHead: 'bgsfzr',
  /** 财务 */
  finance: 'cw',
  /** 财务部会计 */
  accountant: 'cwbkj',
  /** 财务部出纳 */
  cashier: 'cwbcn',
  /** 财务负责人 */
  financeHead: 'cwfzr',
  /** 财务部分管领导 */
  financeLeader: 'cwbfgld',
  /** 分管领导 */
  divisionLeader: 'fgld',
  /** 副总经理 */
  deputyGeneralManager: 'fzjl',
  /** 总经理 */
  generalManager: 'zjl',
  /** 董事长 */
  chairman: 'dsz',

  // Other companies
  /** 产废企业管理员 */
  producerAdmin: 'cf_admin',
  /** 运输企业管理员 */
  carrierAdmin: 'ys_admin',
  /** 运输调度 */
  dispatcher: 'ys_dd',
  /** 运输司机 */
  transportDriver: 'ys_sj',
  /** 回收企业员工 */
  recyclingPlant: 'hs_admin',
  /** 处置企业员工 */
  disposalPlant: 'cz_admin',
  /** 处置企业业务员 */
  plantSalesperson: 'sc',

  // The recycling marketplace
  /** 回收员 */
  recycler: 'dfhsy',
  /** 再生仓库管理员 */
  recyclingKeeper: 'dfckgly',
  /** 再生仓库操作员 */
  recyclingOperator: 'dfckczy',
  /** 再生仓库财务 */
  recyclingFinance: 'dfckcw',
} as const

export type Role = (typeof Role)[keyof typeof Role]

/**
 * The approval steps of a price, with the server's status codes of a price that waits for them. A new
 * step needs a code from the server.
 */
export const priceSteps: readonly { role: Role; status?: string; childStatus?: string }[] = [
  { role: Role.businessDirector, status: 'WTS' },
  { role: Role.divisionLeader, status: 'SPZ', childStatus: 'DLDSP' },
  { role: Role.generalManager, childStatus: 'DZJLSP' },
  { role: Role.chairman, childStatus: 'DDSZSP' },
]

/**
 * Who decides after whom. The server counts the steps as nodes: 1 is the applicant, 2 the first
 * approver. It enforces the order; the app shows the buttons, and the stand-in follows the same table.
 */
export const approvers = {
  commission: [
    Role.businessDirector,
    Role.officeHead,
    Role.financeHead,
    Role.divisionLeader,
    Role.generalManager,
    Role.chairman,
  ],
  transportCost: [
    Role.marketingClerk,
    Role.safetyManager,
    Role.accountant,
    Role.businessDirector,
    Role.officeHead,
    Role.divisionLeader,
  ],
  invoice: [Role.marketingClerk, Role.businessDirector, Role.finance],
  temporaryWorkers: [
    Role.marketingClerk,
    Role.businessDirector,
    Role.officeHead,
    Role.divisionLeader,
  ],
  profit: [Role.marketingClerk, Role.marketingSupervisor, Role.businessDirector],
  prices: priceSteps.map(({ role }) => role),
  outOfWarehouse: [Role.businessDirector, Role.divisionLeader, Role.generalManager],
  customerContract: [Role.businessManager, Role.businessDirector],
} satisfies Record<string, readonly Role[]>

import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import { type Row, table, when } from '../core/engine'

export interface Company {
  companyId: string
  companyName: string
  /** "CF" producer, "HS" recycler, "CZ" disposal plant, "GF" platform, "YS" transport. */
  companyType: string
}

export const companies = {
  platform: { companyId: '101', companyName: '绿源环保科技有限公司', companyType: 'GF' },
  producer: { companyId: '201', companyName: '宏达精密机械有限公司', companyType: 'CF' },
  secondProducer: { companyId: '202', companyName: '华晨电子材料有限公司', companyType: 'CF' },
  transport: { companyId: '301', companyName: '安顺危险货物运输有限公司', companyType: 'YS' },
  recycler: { companyId: '401', companyName: '中再资源再生利用有限公司', companyType: 'HS' },
  disposal: { companyId: '402', companyName: '清源危废处置有限公司', companyType: 'CZ' },
  marketplace: { companyId: '501', companyName: '变废为宝交易服务有限公司', companyType: 'GF' },
} satisfies Record<string, Company>

export const roleNames: Record<string, string> = {
  [Role.admin]: '系统管理员',
  [Role.batteryCollector]: '废电池收集司机',
  [Role.oilCollector]: '废矿物油收集司机',
  [Role.mixedCollector]: '综合危废收集司机',
  [Role.warehouseKeeper]: '仓库管理员',
  [Role.finance]: '财务',
  [Role.salesperson]: '市场部业务员',
  [Role.marketingClerk]: '市场部后勤',
  [Role.businessManager]: '业务经理',
  [Role.businessDirector]: '业务总经理',
  [Role.generalManager]: '总经理',
  [Role.chairman]: '董事长',
  [Role.divisionLeader]: '分管领导',
  [Role.officeHead]: '办公室负责人',
  [Role.financeHead]: '财务负责人',
  [Role.accountant]: '财务部会计',
  [Role.safetyManager]: '经营安全环保部经理',
  [Role.marketingSupervisor]: '市场部主管',
  [Role.producerAdmin]: '产废企业管理员',
  [Role.carrierAdmin]: '运输企业管理员',
  [Role.dispatcher]: '运输调度',
  [Role.transportDriver]: '运输司机',
  [Role.recyclingPlant]: '回收企业员工',
  [Role.disposalPlant]: '处置企业员工',
  [Role.plantSalesperson]: '处置企业业务员',
  [Role.recycler]: '回收员',
  [Role.recyclingKeeper]: '再生仓库管理员',
  [Role.recyclingOperator]: '再生仓库操作员',
  [Role.recyclingFinance]: '再生仓库财务',
  [Role.drumMaintainer]: '油桶运维员',
}

export interface Account extends Row {
  userName: string
  password: string
  nickName: string
  /** "0" enabled, "1" disabled: a disabled account cannot log in. */
  status: string
  /** Role keys; the first is the active role. */
  roles: string[]
  company: Company
  /** Companies that the account may switch to, its own included, with its roles there. */
  companyPermits: (Company & { roles?: string[] })[]
  warehouseId: string
  warehousePermits: { warehouseId: string; warehouseName: string }[]
  /** Plate of the vehicle that the account is bound to; "" for none. */
  carNum: string
  sonModules: string[]
  bankCard: string
  openBank: string
  cardNum: string
  /** A card that the office has entered and the driver has not confirmed. */
  newCard?: { bankCard: string; openBank: string; phonenumber?: string } | undefined
  phonenumber: string
  email: string
  sex: string
  avatar: string
  city: string
  isHaveOil: boolean
  createTime: string
  updateTime: string
}

export const demoPassword = () => process.env['DEMO_PASSWORD'] || 'Demo@2026'

export const warehouses = [
  { warehouseId: '601', warehouseName: '城北中转仓' },
  { warehouseId: '602', warehouseName: '城南中转仓' },
  { warehouseId: '603', warehouseName: '开发区中转仓' },
]

const carrier = { company: companies.transport }

type Seed = [number: string, name: string, roles: string | string[], more?: Partial<Account>]

const seeds: Seed[] = [
  ['13800000001', '王志强', Role.batteryCollector, { carNum: '京A5D821' }],
  [
    '13800000002',
    '刘建军',
    Role.oilCollector,
    { sonModules: ['FY'], carNum: '京A5D822', isHaveOil: true },
  ],
  ['13800000003', '赵海波', Role.mixedCollector, { carNum: '京A5D823' }],
  ['13800000004', '李仓', Role.warehouseKeeper, { warehousePermits: warehouses.slice(0, 2) }],
  ['13800000005', '陈芳', Role.finance],
  ['13800000006', '孙晓明', Role.salesperson],
  ['13800000007', '周静', Role.marketingClerk],
  ['13800000008', '吴国栋', Role.businessManager],
  ['13800000009', '郑伟', Role.businessDirector],
  ['13800000010', '冯志远', Role.generalManager],
  ['13800000011', '蒋德胜', Role.chairman],
  ['13800000012', '沈国强', Role.divisionLeader],
  ['13800000013', '韩梅', Role.officeHead],
  ['13800000014', '杨丽华', Role.financeHead],
  ['13800000015', '朱琳', Role.accountant],
  ['13800000016', '秦峰', Role.safetyManager],
  ['13800000017', '许磊', Role.marketingSupervisor],
  ['13800000021', '何建平', Role.producerAdmin, { company: companies.producer }],
  ['13800000022', '吕倩', Role.producerAdmin, { company: companies.secondProducer }],
  ['13800000031', '施大勇', Role.carrierAdmin, { company: companies.transport }],
  ['13800000032', '张帆', Role.dispatcher, { company: companies.transport }],
  [
    '13800000033',
    '孔令军',
    Role.transportDriver,
    { ...carrier, carNum: '京B7F301', sonModules: ['FY', 'DC'] },
  ],
  ['13800000041', '曹阳', Role.recyclingPlant, { company: companies.recycler }],
  ['13800000042', '严俊', Role.disposalPlant, { company: companies.disposal }],
  ['13800000043', '华敏', Role.plantSalesperson, { company: companies.disposal }],
  ['13800000051', '金小宝', Role.recycler, { company: companies.marketplace }],
  ['13800000052', '魏仓', Role.recyclingKeeper, { company: companies.marketplace }],
  ['13800000053', '陶军', Role.recyclingOperator, { company: companies.marketplace }],
  ['13800000054', '姜文', Role.recyclingFinance, { company: companies.marketplace }],
  ['13800000061', '戚刚', Role.drumMaintainer],
  ['13800000090', '管理员', Role.admin],
  [
    '13800000091',
    '谢全能',
    [Role.businessManager, Role.batteryCollector, Role.oilCollector],
    {
      carNum: '京A5D891',
      sonModules: ['FY'],
      companyPermits: [
        {
          ...companies.platform,
          roles: [Role.businessManager, Role.batteryCollector, Role.oilCollector],
        },
        { ...companies.recycler, roles: [Role.recyclingPlant] },
      ],
    },
  ],
  [
    '13800000092',
    '邹新',
    Role.batteryCollector,
    { bankCard: '', openBank: '', carNum: '京A5D892' },
  ],
  [
    '13800000093',
    '石磊',
    Role.oilCollector,
    {
      sonModules: ['FY'],
      carNum: '京A5D896',
      isHaveOil: true,
      newCard: { bankCard: '6217000010012345678', openBank: '中国建设银行' },
    },
  ],
  // Ids follow the position in this list, so new accounts go at the end.
  [
    '13800000034',
    '吴长江',
    Role.transportDriver,
    { ...carrier, carNum: '京B7F302', sonModules: ['FY'] },
  ],
  [
    '13800000035',
    '李伟',
    Role.transportDriver,
    { ...carrier, carNum: '京B7F303', sonModules: ['DC'] },
  ],
  ['13800000036', '钱小虎', Role.transportDriver, carrier],
  ['13800000037', '李伟', Role.transportDriver, { ...carrier, carNum: '京B7F303' }],
  ['13800000018', '尤海涛', Role.businessManager, { city: '天津市' }],
  ['13800000094', '常顺', Role.batteryCollector, { status: '1' }],
]

export function account([userName, nickName, role, more = {}]: Seed, at: number): Account {
  const roles = [role].flat()
  const company = more.company ?? companies.platform
  return {
    id: String(2001 + at),
    userName,
    password: demoPassword(),
    nickName,
    status: '0',
    roles,
    company,
    companyPermits: [company],
    warehouseId: '601',
    warehousePermits: warehouses.slice(0, 1),
    carNum: '',
    sonModules: [],
    bankCard: `62220210012345${String(60000 + at)}`,
    openBank: '中国工商银行朝阳支行',
    cardNum: `11010519850${1 + (at % 9)}${10 + (at % 18)}${String(1000 + at * 7).slice(-4)}`,
    phonenumber: userName,
    email: `${userName}@example.cn`,
    sex: /[芳静梅华琳倩敏]$/.test(nickName) ? '1' : '0',
    avatar: '',
    city: '北京市',
    isHaveOil: false,
    createTime: when(-200 + at),
    updateTime: when(-60 + at),
    ...more,
  }
}

export const accounts = table<Account>(() => seeds.map(account))

export const accountOf = (userName: string) =>
  accounts.rows.find((row) => row.userName === userName)

type Caller = { user: Account; role: string }

/** Anyone who works for the collecting company. */
export const isCollectorStaff = ({ user }: Caller) =>
  user.company.companyId === companies.platform.companyId

export const isKeeper = (call: Caller) =>
  isCollectorStaff(call) && isOneOf(call.role, [Role.warehouseKeeper, Role.admin])

export const isCollectorDriver = (call: Caller) =>
  isCollectorStaff(call) &&
  isOneOf(call.role, [Role.batteryCollector, Role.oilCollector, Role.mixedCollector, Role.admin])

/** The collecting company's staff except its drivers. */
export const isOfficeStaff = (call: Caller) =>
  isCollectorStaff(call) &&
  !isOneOf(call.role, [Role.batteryCollector, Role.oilCollector, Role.mixedCollector])

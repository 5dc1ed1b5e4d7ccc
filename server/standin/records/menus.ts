/*
 * Turns an account's first role into the tree of tabs, pages and tiles that the app shows. Tiles
 * are short tuples collected in shared lists, and menus combines these lists for each role.
 * menuTree asks menuOf for the role's menu, wraps its parts with tab, and item converts the tuples
 * into menu items. Because the lists are shared, changing one changes the menu of each role that
 * includes it.
 */
import type { RoleMenuItem } from '../../../src/api/account/userMenuApi'
import type { RoutePath } from '../../../src/routes'
import { Role } from '../../../src/utils/roles'
import type { Account } from './accounts'

/** A tile or row: its name, its page, its picture, and a key where the app treats it specially. */
type Tile = readonly [name: string, page: RoutePath, icon: string, menuKey?: string]
/**
 * Groups hold tiles only, so nesting below a page stops at two levels.
 */
type Group = { group: string; icon: string; tiles: readonly Tile[] }
/**
 * The two forms are told apart by the group property, which a tuple does not have.
 */
type Entry = Tile | Group

/**
 * These prefixes are page folders and say nothing about who may see a page: the sales and manager
 * lists both link to the store list under driver. Leaving them as plain constants keeps their
 * literal types, so the joined paths can be checked against RoutePath.
 */
const driver = '/pages/system/socialSources/driver'
const common = '/pages/system/socialSources/common'
const office = '/pages/system/socialSources/adminRole'
const store = '/pages/system/socialSources/warehouseManagement'
const work = '/pages/system/common/work'
const waste = '/pages/system/waste'
const plant = '/pages/system/recovery'
const crm = '/pages/system/crm'
const sales = '/pages/system/socialSources/salesperson'

/**
 * Used as a group for producers, plants and the administrator, and as the entire work page of the
 * recycler and recycling roles.
 */
const knowledge: Tile[] = [
  ['检测报告', `${work}/detectionManagement/detectionReport/index`, 'report'],
  ['环境监测报告', `${work}/detectionManagement/environmentReport/index`, 'leaf'],
  ['标签补印', `${work}/labelPrinting/index`, 'printer'],
  ['危废溯源', `${work}/wasteTraceability/index`, 'trace'],
  ['标准政策', `${work}/knowledgeBase/standardPolicies/index`, 'book'],
  ['危废名录', `${work}/knowledgeBase/wasteNameList/index`, 'list'],
  ['危废速查', `${work}/knowledgeBase/wasteQuickSearch/index`, 'search'],
]

/**
 * satisfies checks the tuples but keeps the exact keys, so the parameter of collector accepts just
 * these three roles. A Record annotation would widen the keys to string.
 */
const collectTiles = {
  [Role.batteryCollector]: ['门店收货', `${driver}/batteryRegise`, 'battery', 'collectDC'],
  [Role.oilCollector]: ['门店收油', `${driver}/oilRegise`, 'drop', 'collectFY'],
  [Role.mixedCollector]: ['综合危废回收', `${driver}/zhwfRegise`, 'barrel', 'collectZHWF'],
} satisfies Record<string, Tile>

const todayPrice: Tile = ['今日价格', `${driver}/mine/todayPrice`, 'price']

/**
 * The fourth element is the menuKey. Tiles without one, such as the statistics tile, reach the app
 * as ordinary links.
 */
const collectorWork: Tile[] = [
  ['出车检查', `${common}/startInspect`, 'inspect', 'startInspect'],
  ['仓库入库', `${common}/warehouseStorage`, 'truck-in', 'warehouseStorage'],
  ['门店登记', `${driver}/storeRegise`, 'store-add', 'storeRegise'],
  ['门店列表', `${driver}/storeInfo`, 'store', 'storeInfo'],
  ['标签打印', `${common}/labelPrint`, 'printer', 'labelPrint'],
  todayPrice,
  ['业务统计', `${driver}/mine/businessStatistics`, 'chart'],
  ['问题反馈', `${common}/problemRecoder/problemFeedback`, 'feedback'],
]

/**
 * Stands apart from drumWork because the oil collector and the manager get this tile without the
 * other drum pages.
 */
const smartDrums: Tile = ['智能油桶', `${driver}/oil/iIntelligentOil`, 'barrel']
const drumWork: Tile[] = [
  smartDrums,
  ['油桶资料', `${driver}/oil/storeOil`, 'list'],
  ['附近异常油桶', `${driver}/oil/abnormalOil`, 'warn'],
  ['电板资料', `${driver}/oil/electricData`, 'card'],
]
const priceApprovals: Tile[] = [
  ['入库价审批', `${common}/reviewProcess/price/warehousingPrice`, 'approve'],
  ['终端报价审批', `${common}/reviewProcess/price/recoveryPrice`, 'approve'],
]
const priceLists: Tile[] = [
  ['入库报价', `${office}/warehousingPrice`, 'price'],
  ['终端报价', `${office}/recoveryPrice`, 'price'],
]
/**
 * Kept out of priceLists because the warehouse keeper and leaderWork receive the price lists
 * without the right to see this tile; the marketing clerk gets it added separately.
 */
const publishPrice: Tile = ['一键发布报价', `${office}/publishPrice`, 'send']
const transportStaff: Tile = ['运输人员', `${office}/driverManage`, 'people']
const approvals: Tile = ['审批中心', `${common}/reviewProcess/index`, 'approve']
/**
 * managerWork does not contain this tile, so the administrator's menu adds it beside that list.
 */
const statistics: Tile = ['业务统计', `${common}/statisticalCompany`, 'chart']

/**
 * Already ends with the approvals tile, so the keeper's menu does not add it again; salesWork
 * lacks it, and the salesperson's menu does add it.
 */
const warehouseWork: Tile[] = [
  ['自主入库标签', `${store}/selfStorageLabel`, 'printer'],
  ['联单入库标签', `${store}/jointStorageLabel`, 'tag'],
  ['自主入库', `${store}/selfReceiptOrderList`, 'truck-in'],
  ['出库计划', `${store}/outWarehouseApply`, 'truck-out'],
  ['库存修正', `${store}/inventoryCorrection`, 'edit'],
  ['库存修正记录', `${store}/inventoryCorrectionRecord`, 'list'],
  ['数据统计', `${store}/statisticalChart`, 'chart'],
  approvals,
]

const salesWork: Tile[] = [
  ['客户列表', `${crm}/customer/customerList`, 'people'],
  ['拜访计划', `${crm}/visitPlan/visitPlanList`, 'calendar'],
  ['合同管理', `${crm}/contractManage/contractList`, 'contract'],
  ['增值服务管理', `${crm}/contractManage/extraServiceContract`, 'contract'],
  ['合同预警', `${crm}/contractManage/contractWarnning`, 'warn'],
  ['回款预警', `${crm}/contractManage/invoiceWarnning`, 'price'],
  ['签到打卡', `${sales}/signIn/index`, 'inspect'],
  ['转移计划申请', `${sales}/transitApply/index`, 'truck-out'],
  ['转运确认', `${sales}/transitVerify/index`, 'approve'],
  ['临时工申请', `${sales}/tempWorker/tempWorkerInfo`, 'people'],
  ['门店列表', `${driver}/storeInfo`, 'store', 'storeInfo'],
]

const managerWork: Tile[] = [
  transportStaff,
  ['人员账户', `${office}/driverAccountManage`, 'card'],
  ['运输车辆', `${office}/carManage`, 'truck'],
  ['轨迹查询', `${office}/trajectoryQuery`, 'route'],
  ['车辆分布', `${office}/carsLocation`, 'place'],
  ['门店列表', `${driver}/storeInfo`, 'store', 'storeInfo'],
  ['门店审批', `${common}/processApproval`, 'approve'],
  ...priceLists,
  publishPrice,
  ...priceApprovals,
  approvals,
  smartDrums,
  ['反馈处理', `${common}/problemRecoder/problemHandling`, 'feedback'],
]

/**
 * Doubles as the fallback in menuOf: a role without its own menu gets this list, so a tile added
 * here also reaches roles that are named nowhere in menus.
 */
const leaderWork: Tile[] = [
  approvals,
  ...priceApprovals,
  ...priceLists,
  todayPrice,
  transportStaff,
  ['运输车辆', `${office}/carManage`, 'truck'],
  ['轨迹查询', `${office}/trajectoryQuery`, 'route'],
  ['车辆分布', `${office}/carsLocation`, 'place'],
  statistics,
]

/**
 * Shown to roles whose name contains cf_, together with producerLedger; menuOf picks both without
 * looking in menus.
 */
const producerWork: Entry[] = [
  ['产废登记', `${waste}/work/putWarehouseInfo/index`, 'edit'],
  ['入库确认', `${waste}/work/inConfirmation/index`, 'truck-in'],
  ['扫一扫出库', `${waste}/index/outWarehouseInfo/index`, 'scan'],
  ['自行利用确认', `${waste}/work/selfUsedConfirmation/index`, 'recycle'],
  ['委外处置确认', `${waste}/work/outConfirmation/index`, 'truck-out'],
  ['转运申请', `${waste}/work/transitApplication/index`, 'send'],
  ['磅单确认', `${waste}/work/weighingConfirmation/index`, 'scale'],
  { group: '检测与查询', icon: 'book', tiles: knowledge },
]

const producerLedger: Entry[] = [
  {
    group: '环节台账',
    icon: 'book',
    tiles: [
      ['危废产生环节台账', `${waste}/ledger/produce/index`, 'list'],
      ['危废入库环节台账', `${waste}/ledger/store/index`, 'list'],
      ['危废出库环节台账', `${waste}/ledger/out/index`, 'list'],
      ['危废自行利用/处置环节台账', `${waste}/ledger/self/index`, 'list'],
      ['危废委外利用/处置环节台账', `${waste}/ledger/other/index`, 'list'],
    ],
  },
  ['危废年/月/季度申报台账', `${waste}/ledger/annualReport/index`, 'report'],
]

/**
 * Separates waste received from outside from the plant's own, each with its own confirmation,
 * weighing and transfer pages. The self-use confirmation is the exception: it opens the same page
 * that producers use.
 */
const plantWork: Entry[] = [
  {
    group: '外来危废',
    icon: 'truck-in',
    tiles: [
      ['外来入库管理', `${plant}/work/otherWaste/putWarehouseInfo/index`, 'truck-in'],
      ['外来入库确认', `${plant}/work/otherWaste/inConfirmation/index`, 'approve'],
      ['外来磅单确认', `${plant}/work/otherWaste/weighingConfirmation/index`, 'scale'],
      ['外来库存总览', `${plant}/work/otherWaste/storeAll/index`, 'chart'],
      ['外来转运申请', `${plant}/work/otherWaste/transitApplication/index`, 'send'],
    ],
  },
  {
    group: '自产危废',
    icon: 'recycle',
    tiles: [
      ['自产入库登记', `${plant}/work/selfWaste/putWarehouseInfo/index`, 'edit'],
      ['自产入库确认', `${plant}/work/selfWaste/inConfirmation/index`, 'approve'],
      ['自产自行利用确认', `${waste}/work/selfUsedConfirmation/index`, 'recycle'],
      ['自产委外处置确认', `${plant}/work/selfWaste/outConfirmation/index`, 'truck-out'],
      ['自产转运申请', `${plant}/work/selfWaste/transitApplication/index`, 'send'],
      ['自产磅单确认', `${plant}/work/selfWaste/weighingConfirmation/index`, 'scale'],
      ['自产库存总览', `${plant}/work/selfWaste/storeAll/index`, 'chart'],
    ],
  },
  ['扫一扫出库', `${plant}/index/outWarehouseInfo/index`, 'scan'],
  ['转运管理', `${plant}/work/transitManagement/index`, 'truck'],
  { group: '检测与查询', icon: 'book', tiles: knowledge },
]

/**
 * Own and outside waste have separate annual declarations inside their groups, and the last tile,
 * outside both groups, leads to the combined one.
 */
const plantLedger: Entry[] = [
  {
    group: '自产危废台账',
    icon: 'book',
    tiles: [
      ['危废产生环节台账', `${plant}/ledger/produce/index`, 'list'],
      ['危废入库环节台账', `${plant}/ledger/store/index`, 'list'],
      ['危废出库环节台账', `${plant}/ledger/out/index`, 'list'],
      ['危废自行利用/处置环节台账', `${plant}/ledger/self/index`, 'list'],
      ['危废委外利用/处置环节台账', `${plant}/ledger/other/index`, 'list'],
      ['危废年/月/季度申报台账', `${plant}/ledger/selfAnnualReport/index`, 'report'],
    ],
  },
  {
    group: '外来危废台账',
    icon: 'book',
    tiles: [
      ['外来危废出入库登记簿', `${plant}/ledger/otherInOut/index`, 'list'],
      ['外来危废入库交接单', `${plant}/ledger/otherIn/index`, 'list'],
      ['库存危废出库交接单', `${plant}/ledger/otherOut/index`, 'list'],
      ['危险废物移库单', `${plant}/ledger/otherTransfer/index`, 'list'],
      ['危险废物退货单', `${plant}/ledger/otherSendBack/index`, 'list'],
      ['外来危废年/月/季度申报台账', `${plant}/ledger/otherAnnualReport/index`, 'report'],
    ],
  },
  ['总年/月/季度申报台账', `${plant}/ledger/annualReportTotal/index`, 'report'],
]

const dispatchWork: Tile[] = [
  ['派车总览', '/pages/system/transport/work/assignCar/index', 'truck'],
  ['任务总览', '/pages/system/transport/work/assignPlan/index', 'calendar'],
  ['运输任务管理', '/pages/system/transport/work/transportPlan/index', 'route'],
  ['运输状态查询', '/pages/system/transport/work/transportState/index', 'search'],
  ['车辆与人员', '/pages/system/transport/work/userCarManage/index', 'people'],
]

/**
 * menuTree appends these to the last tab for each role, after the role's own tiles.
 */
const everyone: Tile[] = [
  ['通讯录', '/pages/system/addressBook/index', 'people'],
  ['公告信息', '/pages/index/moreNotice/index', 'notice'],
  ['编辑资料', '/pages/mine/info/edit', 'edit'],
  ['常见问题', '/pages/mine/help/index', 'feedback'],
]

/**
 * Appears on the battery collector's work page but on the transport driver's personal page, as
 * that driver's work list is empty.
 */
const transferInformation: Tile = ['转移信息', `${work}/transferInformation/index`, 'route']

/**
 * The order tile must stay first, because the mixed collector receives only the first element of
 * this list.
 */
const collectorMine: Tile[] = [
  ['我的订单', `${driver}/myOrder`, 'list', 'myOrder'],
  ['过磅单', `${driver}/weighingSheet`, 'scale'],
  ['结算单', `${driver}/settlementList`, 'card'],
]

/**
 * A missing ledger, orders or hasScan removes that tab altogether. A missing mine only means that
 * the personal page shows the common tiles.
 */
interface RoleMenu {
  work: readonly Entry[]
  ledger?: readonly Entry[]
  mine?: readonly Tile[]
  hasScan?: boolean
  /** The marketplace's order list, second tab. */
  orders?: RoutePath
}

/**
 * Opens the same page as the manager's store approval tile, under another name.
 */
const deletionRequests: Tile = ['审批流程', `${common}/processApproval`, 'approve']

/**
 * Builds on the eight common tiles: the battery and oil collectors end up with eleven, the mixed
 * collector with nine. The role's own collecting tile comes first.
 */
const collector = (role: keyof typeof collectTiles): RoleMenu => ({
  work: [
    collectTiles[role],
    ...collectorWork,
    ...(role === Role.mixedCollector ? [] : [deletionRequests]),
    ...(role === Role.oilCollector ? [smartDrums] : []),
    ...(role === Role.batteryCollector ? [transferInformation] : []),
  ],
  mine: role === Role.mixedCollector ? collectorMine.slice(0, 1) : collectorMine,
  hasScan: true,
})

/**
 * Shared by the disposal plant and its salesperson; the recycling plant repeats these lists
 * because it adds one more tile.
 */
const plantMenu: RoleMenu = { work: plantWork, ledger: plantLedger }

const menus: Record<string, RoleMenu> = {
  [Role.batteryCollector]: collector(Role.batteryCollector),
  [Role.oilCollector]: collector(Role.oilCollector),
  [Role.mixedCollector]: collector(Role.mixedCollector),
  [Role.warehouseKeeper]: {
    work: [...warehouseWork, transportStaff, ...priceLists, ...priceApprovals],
  },
  [Role.finance]: {
    work: [approvals, statistics, ['个税预警', `${common}/personalTaxWarn`, 'warn']],
  },
  [Role.salesperson]: {
    work: [...salesWork, approvals],
    mine: [['管理首页', `${office}/index`, 'chart']],
  },
  [Role.businessManager]: { work: managerWork },
  [Role.marketingClerk]: { work: [...leaderWork, publishPrice] },
  [Role.carrierAdmin]: {
    work: dispatchWork,
    ledger: [['危废运输台账', '/pages/system/transport/ledger/transport/transport', 'truck']],
  },
  [Role.transportDriver]: {
    work: [],
    mine: [['司机首页', '/pages/system/driver/index', 'truck'], transferInformation],
  },
  [Role.recyclingPlant]: {
    work: [...plantWork, ['废电池(油)', '/pages/system/wasteBatteries/index/index', 'battery']],
    ledger: plantLedger,
  },
  [Role.disposalPlant]: plantMenu,
  [Role.plantSalesperson]: plantMenu,
  [Role.recycler]: { work: knowledge, orders: '/pages/turnWasteIntoWealth/orderListSc' },
  [Role.recyclingKeeper]: { work: knowledge, orders: '/pages/turnWasteIntoWealth/orderListRc' },
  [Role.recyclingOperator]: { work: knowledge, orders: '/pages/turnWasteIntoWealth/orderListRc' },
  [Role.recyclingFinance]: { work: knowledge, orders: '/pages/turnWasteIntoWealth/orderListRc' },
  [Role.drumMaintainer]: { work: drumWork },
  [Role.safetyManager]: { work: [approvals] },
  [Role.accountant]: { work: [approvals] },
  [Role.admin]: {
    work: [
      // No collecting tiles: they open only for a driver who has chosen today's warehouse.
      { group: '收集业务', icon: 'truck', tiles: collectorWork },
      { group: '仓库管理', icon: 'store', tiles: warehouseWork },
      { group: '客户与合同', icon: 'people', tiles: salesWork },
      { group: '运营管理', icon: 'chart', tiles: [...managerWork, statistics] },
      { group: '智能油桶', icon: 'barrel', tiles: drumWork },
      { group: '检测与查询', icon: 'book', tiles: knowledge },
    ],
    hasScan: true,
  },
}

/**
 * Roles that borrow another role's menu. The lookup goes one step only, so the value must itself
 * be a key of menus; pointing to another alias would end in the leader fallback.
 */
const alike: Record<string, string> = {
  [Role.dispatcher]: Role.carrierAdmin,
  [Role.officeHead]: Role.finance,
  [Role.financeHead]: Role.finance,
}

function menuOf(role: string): RoleMenu {
  // Tested before the table, so a role name with cf_ anywhere in it gets the producer menu even if
  // menus has an entry for it.
  if (role.includes('cf_')) return { work: producerWork, ledger: producerLedger }
  return menus[alike[role] ?? role] ?? { work: leaderWork }
}

const picture = (icon: string) => `/static/images/menu/${icon}.svg`

/**
 * A group becomes an M item whose tiles are converted by the same function, and a tile becomes a C
 * item. Keep it to one parameter, since map also passes the index as a second argument.
 */
function item(entry: Entry): RoleMenuItem {
  if ('group' in entry) {
    return {
      menuName: entry.group,
      icon: picture(entry.icon),
      menuType: 'M',
      children: entry.tiles.map(item),
    }
  }
  const [menuName, component, icon, menuKey] = entry
  // When there is no menuKey, spreading undefined adds nothing, so the property is absent and not
  // present with an undefined value.
  return { menuName, component, icon: picture(icon), menuType: 'C', ...(menuKey && { menuKey }) }
}

/** A tab holds one page, and that page holds the tiles. */
function tab(
  menuKey: string,
  menuName: string,
  component: RoutePath,
  entries: readonly Entry[] = [],
): RoleMenuItem {
  // The nesting is tab, then page, then tiles. Without entries the page still gets an empty
  // children array. The key also names both pictures: ledger needs ledger.png and ledger_true.png.
  return {
    menuKey,
    menuName,
    icon: `/static/images/tabbar/${menuKey}.png`,
    iconAfter: `/static/images/tabbar/${menuKey}_true.png`,
    menuType: 'M',
    children: [{ menuName, component, menuType: 'C', children: entries.map(item) }],
  }
}

export function menuTree(account: Account): RoleMenuItem[] {
  // Only the first role counts; further roles on the account add nothing to the menu.
  const role = account.roles[0]
  if (!role) return []
  const menu = menuOf(role)
  // The array order is the order of the tabs. The work tab is there even for an empty list, as
  // with the transport driver, and an empty ledger array would likewise still produce a tab,
  // because only a missing one is skipped.
  return [
    tab('index', '首页', '/pages/index'),
    ...(menu.orders ? [tab('order', '订单', menu.orders)] : []),
    tab('work', '工作', '/pages/work/index', menu.work),
    ...(menu.hasScan ? [tab('scan', '扫一扫', `${common}/appScan`)] : []),
    ...(menu.ledger ? [tab('ledger', '台账', '/pages/ledger/index', menu.ledger)] : []),
    tab('mine', '我的', '/pages/mine/index', [...(menu.mine ?? []), ...everyone]),
  ]
}

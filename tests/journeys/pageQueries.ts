import type { RoutePath } from '../../src/routes'

type Row = Record<string, string>

const collectors = '/system/user/getUserListByDept?companyId=101&deptId=10110'

/** How the every-page journey and `scripts/look.mjs` open a page. */
export interface PageOpening {
  /** The account that opens it, where the menus and folders suggest the wrong one. */
  holder?: string
  /** A list on the main server; its first row is passed to `query` and `storage`. */
  list?: string
  query?: (row: Row) => object
  /** Records that the opener hands over in local storage, by key. */
  storage?: (row: Row) => object
}

const smartDrum: PageOpening = {
  list: '/biz/storeOil/list',
  query: (row) => ({ id: row['oilId'] }),
}

const bundle = (priceType: string): PageOpening => ({
  holder: '13800000009',
  list: `/biz/priceTotal/list?status=DCL&priceType=${priceType}`,
  query: (row) => ({ id: row['id'] }),
})

const storageArea: PageOpening = { query: () => ({ id: 'WLWF-W1A', name: 'A区' }) }

/** Pages that need more than their path. `[list, query]` is short for `{ list, query }`. */
export const pageQueries: {
  [P in RoutePath]?: PageOpening | [list: string, query: (row: Row) => object]
} = {
  '/pages/index/moreNotice/details': [
    '/biz/noticeOperate/list',
    (row) => ({ params: { id: row['noticeId'] } }),
  ],
  '/pages/system/socialSources/driver/oil/companyDetails': [
    '/biz/storeOil/list',
    (row) => ({ id: row['storeId'] }),
  ],
  '/pages/system/socialSources/driver/oil/oilDetails': smartDrum,
  '/pages/system/socialSources/driver/oil/editOli': smartDrum,
  '/pages/system/socialSources/driver/oil/oilAddLog': smartDrum,
  '/pages/system/addressBook/userList': [collectors, () => ({ id: '10110', companyId: '101' })],
  '/pages/system/addressBook/userInfo': [collectors, (row) => ({ id: row['userId'] })],
  '/pages/system/recovery/work/otherWaste/putWarehouseInfo/handInfo': [
    '/biz/waste/generationOrder/hsGetVerifyList?status=YQR',
    (row) => ({ id: row['id'] }),
  ],
  '/pages/system/recovery/work/selfWaste/storeAll/storeInfo': storageArea,
  '/pages/system/recovery/work/otherWaste/storeAll/storeInfo': storageArea,
  '/pages/system/crm/contractManage/addContract': [
    '/crmApp/contract/list',
    (row) => ({ id: row['contractId'], type: 'edit' }),
  ],
  '/pages/system/crm/contractManage/transportRecord': [
    '/crmApp/contract/list?searchKey=宏达',
    (row) => ({ customerCode: row['customerCode'] }),
  ],
  '/pages/system/crm/contractManage/extraServiceContractDetails': [
    '/crmApp/contract/list?searchKey=科达',
    (row) => ({ contractId: row['contractId'] }),
  ],
  '/pages/system/socialSources/common/reviewProcess/crm/contractApproval': {
    holder: '13800000008',
  },
  '/pages/system/socialSources/common/reviewProcess/crm/contractApprovalDetails': {
    holder: '13800000008',
    list: '/crmApp/contract/auditList?states=DCL',
    query: (row) => ({ id: row['contractId'] }),
  },
  '/pages/system/socialSources/common/reviewProcess/temporaryWorker': { holder: '13800000006' },
  '/pages/system/socialSources/common/reviewProcess/temporaryWorkerInfo': {
    holder: '13800000007',
    list: '/biz/temporaryWorkerApproval/list?states=DCL',
    query: (row) => ({ id: row['id'] }),
  },
  '/pages/system/driver/oilManage/oilDetails': { query: () => ({ id: '6001' }) },
  '/pages/system/driver/oilManage/addCollectOil': { query: () => ({ id: '6001' }) },
  '/pages/system/driver/oilManage/editOilDrumInfo': { query: () => ({ id: '6001', sn: 'FY6001' }) },
  '/pages/system/driver/oilManage/unitMationInfo': { query: () => ({ id: '5001' }) },
  '/pages/system/driver/oilManage/unitMationAdd': {
    query: () => ({ id: '5001', viewType: 'edit' }),
  },
  '/components/system/driver/oilManage/recycleOilRecord/handInfo': {
    query: () => ({ params: { id: '9001', unit: '顺达汽车修理厂', pay_status: '0' } }),
  },
  '/pages/system/crm/visitPlan/viewVisitResult': [
    '/crmApp/visitPlan/list?status=1',
    (row) => ({ id: row['id'] }),
  ],
  '/pages/system/crm/visitPlan/addVisitPlan': [
    '/crmApp/visitPlan/list',
    (row) => ({ id: row['id'], type: 'edit' }),
  ],
  '/pages/system/crm/customer/addCustomer': [
    '/crmApp/clientInfo/list',
    (row) => ({ id: row['id'], type: 'edit' }),
  ],
  '/pages/system/common/work/detectionManagement/detectionReport/handAdd': [
    '/biz/app/inspectReport/getInspectReportList',
    (row) => ({ id: row['id'], type: 'edit' }),
  ],
  '/pages/system/common/work/detectionManagement/environmentReport/handAdd': [
    '/biz/app/inspectEnvironment/getInspectReportList',
    (row) => ({ id: row['id'], type: 'edit' }),
  ],
  '/pages/system/wasteBatteries/outWarehouse/handAdd': {
    list: '/biz/batteryInbound/getList?status=DCK',
    storage: (row) => ({ wasteBatteriesInfo: [row] }),
  },
  '/pages/system/crm/customer/customerDetails': [
    '/crmApp/clientInfo/list',
    (row) => ({ id: row['id'] }),
  ],
  '/components/system/waste/transitApplicationInfo/index': [
    '/biz/waste/deliveryOrder/manual',
    (row) => ({ figureCode: row['figureCode'], viewType: 'edit' }),
  ],
  '/components/system/transport/withdrawOrderInfo': {
    holder: '13800000032',
    list: '/biz/returnOrder/list',
    query: (row) => ({ id: row['id'], viewType: 'ysadmin' }),
  },
  '/pages/system/transport/work/transportPlan/index': { holder: '13800000033' },
  '/pages/system/transport/work/transportPlan/transportPlanInfo': { holder: '13800000034' },
  '/pages/system/recovery/work/transitManagement/dispatcherUser/wasteDatails': [
    '/biz/waste/transitOrder/getList?transferStatus=YZY',
    (row) => ({ params: { transitCode: row['transitCode'] } }),
  ],
  '/pages/system/socialSources/salesperson/transitVerify/transitVerifyInfo': [
    '/biz/waste/transitOrder/salesmanApplyList?transferStatus=DSP',
    (row) => ({ id: row['id'], transitCode: row['transitCode'], viewType: 'view' }),
  ],
  '/pages/system/driver/startInspectLogDetails': [
    '/biz/carDepartInfo/list',
    (row) => ({ id: row['id'] }),
  ],
  '/pages/system/driver/transportRecordInfo': [
    '/biz/socialSource/list',
    ({ id, payNo, payTime, ylRegisterType }) => ({
      data: { id, payNo, payTime, ylRegisterType, viewType: 'view' },
    }),
  ],
  '/pages/system/common/work/transferInformation/transferIndex': {
    holder: '13800000033',
    query: () => ({ current: 1 }),
  },
  '/pages/system/common/work/transferInformation/transmissionRecordDetails': {
    holder: '13800000033',
    list: '/biz/tripartiteCompany1/tripartiteList',
    query: (row) => ({ id: row['id'], viewType: 'view' }),
  },
  '/pages/system/common/work/transferInformation/trajectoryDetails': {
    holder: '13800000033',
    list: '/biz/carTracksRecord/list',
    query: (row) => ({ ysCode: row['ysCode'], fromType: 'list' }),
  },
  '/pages/system/socialSources/common/startInspectLogDetails': [
    '/biz/carDepartInfo/list',
    (row) => ({ id: row['id'] }),
  ],
  '/pages/system/socialSources/common/reviewProcess/price/warehousingPriceInfo': bundle('RKJ'),
  '/pages/system/socialSources/common/reviewProcess/price/recoveryPriceInfo': bundle('ZDBJ'),
  '/pages/system/socialSources/common/reviewProcess/price/publishPriceProcess': bundle(''),
  '/pages/system/socialSources/adminRole/driverManageAdd': [
    '/biz/driverInfo/list?driver=刘建军',
    (row) => ({ id: row['id'], viewType: 'view' }),
  ],
  '/pages/system/socialSources/common/userContract/index': {
    list: '/biz/driverInfo/list?driver=刘建军',
    query: () => ({ viewType: 'view', showType: 'FY' }),
    storage: (row) => ({ userContractData: [row] }),
  },
  '/pages/system/socialSources/adminRole/driverAccountManageAdd': [
    '/system/socialSourceRole/salesmanList',
    (row) => ({ id: row['userId'], viewType: 'view' }),
  ],
  '/pages/system/socialSources/adminRole/carManageAdd': [
    '/biz/carDriver/societyList',
    (row) => ({ id: row['id'], viewType: 'edit' }),
  ],
  '/pages/system/socialSources/adminRole/carManageInfo': [
    '/biz/carDriver/societyList',
    (row) => ({ id: row['id'] }),
  ],
  '/pages/system/socialSources/adminRole/trajectoryDetailsByCar': [
    '/biz/socialSource/getCarNewTrajectory?status=YSZ',
    (row) => ({ carNum: row['carNum'] }),
  ],
  '/pages/system/socialSources/adminRole/trajectoryDetailsByOrder': [
    '/biz/socialSource/getOderTrajectory?status=YWC',
    (row) => ({ id: row['id'] }),
  ],
  '/pages/system/socialSources/adminRole/publishPriceView': {
    list: '/biz/priceTotal/list?status=YQR',
    storage: ({ terminalPriceList, todayPriceList }) => ({
      publishPrice: { terminalPriceList, todayPriceList },
    }),
  },
  '/pages/system/socialSources/common/businessCost': { holder: '13800000009' },
  '/pages/system/socialSources/common/businessCostDetails': {
    holder: '13800000009',
    list: '/crmApp/commissionMain/list?status=DCL',
    query: (row) => ({ id: row['id'] }),
  },
  '/pages/system/socialSources/common/transportationCost': { holder: '13800000009' },
  '/pages/system/socialSources/common/transportationCostDetails': {
    holder: '13800000009',
    list: '/biz/transportationCostMain/list?status=DCL',
    query: (row) => ({ id: row['id'] }),
  },
  '/pages/system/socialSources/common/invoiceApplication': { holder: '13800000009' },
  '/pages/system/socialSources/common/invoiceApplicationDetails': {
    holder: '13800000009',
    list: '/biz/invoiceApply/list?status=DCL',
    query: (row) => ({ id: row['id'] }),
  },
  '/pages/system/socialSources/common/reviewProcess/profitStatement': { holder: '13800000009' },
  '/pages/system/socialSources/common/reviewProcess/profitStatementInfo': {
    holder: '13800000009',
    list: '/biz/profitStatement/list?states=DCL',
    query: (row) => ({ id: row['id'] }),
  },
  '/pages/system/socialSources/common/reviewProcess/outInitiate/index': { holder: '13800000009' },
  '/pages/system/socialSources/common/reviewProcess/outInitiate/reviewInfo': {
    holder: '13800000009',
    list: '/biz/outApplyMain/getAuditList?status=DCL',
    query: (row) => ({ id: row['id'] }),
  },
  '/pages/system/socialSources/common/processDetails': [
    '/system/flowApprover/list',
    (row) => ({ id: row['id'] }),
  ],
  '/pages/system/socialSources/driver/orderDetails': [
    '/biz/socialSource/list',
    (row) => ({ orderId: row['id'] }),
  ],
  '/pages/system/socialSources/driver/batteryRegise': [
    '/biz/socialSource/list',
    (row) => ({ orderId: row['id'] }),
  ],
  '/pages/system/socialSources/driver/oilRegise': [
    '/biz/socialSource/list',
    (row) => ({ orderId: row['id'] }),
  ],
  '/pages/system/socialSources/driver/zhwfRegise': [
    '/biz/socialSource/list',
    (row) => ({ orderId: row['id'] }),
  ],
  '/pages/system/socialSources/driver/storeRegise': [
    '/system/socialStore/getStoreList',
    (row) => ({ unitCode: row['unitCode'] }),
  ],
  '/pages/system/socialSources/driver/submitOrder': [
    '/biz/socialSource/list?status=DQR',
    (row) => ({ id: row['id'] }),
  ],
  '/pages/system/socialSources/driver/storeInfoDetails': [
    '/system/socialStore/getStoreList',
    (row) => ({ unitCode: row['unitCode'] }),
  ],
  '/pages/system/socialSources/driver/weighingDetails': [
    '/biz/poundList/getPoundList',
    (row) => ({ id: row['poundId'] }),
  ],
  '/pages/system/socialSources/driver/settlementDetails': [
    '/biz/stockIncomePayment/getListBySalesmanMain',
    (row) => ({ id: row['poundId'] }),
  ],
  '/pages/system/socialSources/warehouseManagement/selfReceiptOrderInfo': [
    '/bizpc/selfReceiptOrder/list',
    (row) => ({ id: row['id'] }),
  ],
  '/pages/system/socialSources/common/reviewProcess/stockIncomePaymentInfo': {
    holder: '13800000007',
    list: '/biz/stockIncomePayment/getListBySalesmanMain',
    query: (row) => ({ poundId: row['poundId'] }),
  },
  '/pages/system/socialSources/common/reviewProcess/stockIncomePayment': { holder: '13800000007' },
  '/pages/system/socialSources/common/reviewProcess/stockIncomeConfirmInfo': {
    holder: '13800000005',
    list: '/biz/stockIncomePayment/getListBySalesmanMain?status=YQR',
    query: (row) => ({ type: 'in', poundId: row['poundId'] }),
  },
  '/pages/system/socialSources/common/reviewProcess/stockIncomeConfirm': { holder: '13800000005' },
  '/pages/system/socialSources/common/reviewProcess/poundListInfo': {
    holder: '13800000004',
    list: '/biz/poundList/getPoundList',
    query: (row) => ({ poundId: row['poundId'] }),
  },
  '/pages/system/socialSources/common/reviewProcess/poundList': { holder: '13800000004' },
  ...Object.fromEntries(
    ['outWarehouseApplyForm', 'outWarehouseApplyInfo', 'outDetails', 'outWareTotal'].map((name) => [
      `/pages/system/socialSources/warehouseManagement/${name}`,
      ['/biz/outApplyMain/outList', (row: Row) => ({ id: row['id'] })],
    ]),
  ),
  '/pages/system/socialSources/warehouseManagement/scanOutWareInfo': [
    '/biz/outApplyMain/outList',
    (row) => ({
      id: row['id'],
      itemStr: (row as unknown as { outDetails: object[] }).outDetails[0],
    }),
  ],
  '/pages/turnWasteIntoWealth/editOrder': [
    '/biz/prodOrder/list?status=1',
    (row) => ({ id: row['orderId'] }),
  ],
}

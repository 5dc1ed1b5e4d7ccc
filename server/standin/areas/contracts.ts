import type { ContractFields, ContractWaste } from '../../../src/api/crm/crmContractApi'
import { Role } from '../../../src/utils/roles'
import { forbid, restricted } from '../core/access'
import type { Api, Call } from '../core/api'
import { actorOf } from '../core/approvalChain'
import { filter, listOf, newId, page, pick, refuse, Reply, today, when } from '../core/engine'
import { downloadStored, findFile } from '../core/files'
import { total } from '../core/sums'
import { clients, isSalesStaff } from '../records/clients'
import { collectorContractChain, contracts } from '../records/contracts'
import {
  type CustomerContract,
  customerContractChain as chain,
  customerContracts,
  isSalesmanOf,
  salespeople,
  sampleWaste,
  serviceTexts,
} from '../records/customerContracts'
import { checkOffice } from '../records/staff'
import { trackingOrders } from '../records/transfers'

const root = '/crmApp/contract'
const paymentDays = 90

const storedPath = (address: unknown) => findFile(address) ?? refuse('文件不存在')
const daysUntil = (day: string) => Math.round((Date.parse(day) - Date.parse(today())) / 86_400_000)
const contains = (query: unknown, ...texts: unknown[]) =>
  texts.some((text) => String(text ?? '').includes(String(query ?? '')))

/** A salesperson sees only their own contracts. */
const maySee = (row: CustomerContract, { user, role }: Call) =>
  role !== Role.salesperson || isSalesmanOf(row, user)

const visibleTo = (call: Call) => customerContracts.rows.filter((row) => maySee(row, call))
const approvedFor = (call: Call) => visibleTo(call).filter((row) => row.sstatus === 'YWC')

function contractOf(call: Call, id: unknown): CustomerContract {
  const row = customerContracts.get(id)
  return maySee(row, call) ? row : forbid()
}

const levels = ['一级', '二级', '三级']

function withExpiry(row: CustomerContract) {
  const days = daysUntil(row.validEndDate)
  const isWatched = row.sstatus === 'YWC' && days >= 0
  return {
    ...row,
    isExpired: days < 0 ? '已过期' : '未过期',
    warningDay: Math.max(0, days),
    warning: isWatched ? levels.findLast((_, at) => days <= 90 - at * 30) : undefined,
  }
}

const unpaidFor = (call: Call) =>
  approvedFor(call)
    .filter((row) => row.paid < Number(row.contractMoney))
    .map((row) => {
      const days = daysUntil(row.signDate) + paymentDays
      const biiWarning = days < 0 ? 2 : days <= 15 ? 1 : 0
      return { ...row, billTime: row.signDate, billWarningDay: days, biiWarning }
    })

function warnStatics(found: unknown[], values: unknown[]) {
  const [oneCount = 0, twoCount = 0, threeCount = 0] = values.map(
    (value) => found.filter((one) => one === value).length,
  )
  return { count: oneCount + twoCount + threeCount, oneCount, twoCount, threeCount }
}

// prettier-ignore
const formFields = [
  'customerId', 'customerName', 'customerCode', 'contractObjectType', 'contractType',
  'customerType', 'archivedCopies', 'contractCode', 'validStartDate', 'address', 'contractMoney',
  'contacts', 'contactsPhone', 'fixedTelephone',
] as const

// prettier-ignore
const wasteFields = [
  'wasteTypeId', 'wasteTypeName', 'wasteItemId', 'wasteItemCode', 'name', 'wasteName',
  'isMarketNian', 'annualOutput', 'yearYieldUnit', 'isMarketPrice', 'recyclingPrice',
  'recyclingPriceUnit', 'disposalPrice', 'disposalPriceUnit', 'process', 'wasteRemark',
] as const

function checkedFields({ body, user, role }: Call, stored?: CustomerContract) {
  const fields = pick<ContractFields, (typeof formFields)[number]>(body, formFields)
  const [signDate, validEndDate] = [String(body['signDate']), String(body['validEndDate'])]
  if (!fields.contractObjectType) refuse('合同对象类型不能为空')
  if (Number.isNaN(daysUntil(signDate) + daysUntil(validEndDate))) refuse('合同日期不正确')
  if (fields.customerId && clients.get(fields.customerId).clientName !== fields.customerName) {
    refuse('客户名称与所选客户不一致')
  }
  const isTaken = (row: CustomerContract) =>
    row !== stored && row.contractCode === fields.contractCode
  if (fields.contractCode && customerContracts.rows.some(isTaken)) refuse('合同编号已存在')

  const salesmanId = role === Role.salesperson ? user.id : body['salesmanId'] || stored?.salesmanId
  const salesman = salespeople().find((one) => one.id === String(salesmanId)) ?? user
  return {
    ...fields,
    signDate,
    validEndDate,
    salesmanId: salesman.id,
    salesmanName: salesman.nickName,
    fileList: listOf(body['fileList']).map(({ imgUrl, imgName }) => ({
      imgUrl: storedPath(imgUrl),
      imgName: String(imgName),
    })),
    utilizeDisposalWasteList: listOf(body['utilizeDisposalWasteList'])
      .filter((line) => line['wasteItemCode'])
      .map((line) => pick<ContractWaste, (typeof wasteFields)[number]>(line, wasteFields)),
    contractExtraServiceList: listOf(body['contractExtraServiceList']).map((item) => ({
      id: newId(),
      content: String(item['content']),
      isCheck: Number(item['isCheck']) === 1 ? 1 : 0,
      status: 0,
    })),
  }
}

function serveContracts(api: Api): void {
  api.get(`${root}/list`, (call) => {
    const { searchKey, searchContractLevel: level, expiredDay } = call.query
    const rows = visibleTo(call)
      .map(withExpiry)
      .filter((row) => contains(searchKey, row.customerName, row.salesmanName, row.address))
      .filter((row) => !level || (level === '全部' ? row.warning : row.warning === level))
      .filter(
        (row) =>
          !expiredDay || (row.isExpired === '未过期' && row.warningDay <= Number(expiredDay)),
      )
    const found = filter(rows, call.query, {
      customerName: 'has',
      validEndDate: 'to',
      contractState: ['isExpired', 'is'],
      searchStartDate: ['signDate', 'from'],
      searchEndDate: ['signDate', 'to'],
    })
    return page(found, call.query)
  })
  api.get(`${root}/getContractCount`, (call) =>
    warnStatics(
      visibleTo(call).map((row) => withExpiry(row).warning),
      levels,
    ),
  )
  api.get(`${root}/getContractBillCount`, (call) =>
    warnStatics(
      unpaidFor(call).map((row) => row.biiWarning),
      [0, 1, 2],
    ),
  )
  api.get(`${root}/overduePaymentList`, (call) => {
    const found = filter(unpaidFor(call), call.query, {
      customerName: 'has',
      validEndDate: 'to',
      searchContractBillLevel: ['biiWarning', 'is'],
    })
    return page(found, call.query)
  })

  api.get(`${root}/automatically`, () => {
    const serial = String(customerContracts.rows.length + 1).padStart(4, '0')
    return new Reply({ contractCode: `HT${today().slice(0, 7).replace('-', '')}${serial}` })
  })
  api.get('/system/user/getSalesmanList', () =>
    salespeople().map(({ id, nickName }) => ({ userId: id, nickName })),
  )
  api.get('/crmApp/salesman/list', ({ query }) => {
    const rows = salespeople().map(({ id, nickName }) => ({ id, salesmanName: nickName }))
    return page(filter(rows, query, { salesmanName: 'has' }), query)
  })
  // Recognition returns the same contract for every file, and never the customer's seal.
  api.post(`${root}/getFileContentApp`, ({ body }) => {
    storedPath(body['url'])
    return {
      customerName: null,
      contractCode: '',
      contacts: '',
      contractType: '1',
      archivedCopies: 2,
      contractMoney: 36000,
      signDate: today(),
      validStartDate: today(),
      validEndDate: today(364),
      utilizeDisposalWasteList: [{ ...sampleWaste('900-047-49'), wasteTypeName: null }],
      contractExtraServiceList: serviceTexts.map((content) => ({ content, isCheck: 1 })),
    }
  })

  api.post(root, (call) => {
    const id = newId()
    const row = { ...checkedFields(call), id, contractId: id, createTime: when() }
    chain.submit(customerContracts.add({ ...row, attachmentList: [], paid: 0 }), call.user)
  })
  api.put(root, (call) => {
    const row = contractOf(call, call.body['contractId'])
    if (row.sstatus !== 'CH' && row.sstatus !== 'BH') refuse('只有已撤回或已驳回的合同可以修改')
    chain.submit(Object.assign(row, checkedFields(call, row)), call.user)
  })

  api.get('/biz/waste/contractInfo/crmGetContractInfoList', ({ query }) => {
    const hauls = trackingOrders.rows
      .filter((trip) => trip.startTime)
      .map(({ startTime, crew, order, actualWeight }) => ({
        cfLicenseNumber: order.from.licenseNumber,
        transportationStartTime: startTime,
        plateNumber: crew?.carNumber,
        driver: crew?.driver,
        wasteUnit: order.from.companyName,
        recyclingUnit: order.to.companyName,
        transportationTonnage: actualWeight ?? total(order.packages),
      }))
    return page(filter(hauls, query, { cfLicenseNumber: 'is' }), query)
  })
}

function serveExtraServices(api: Api): void {
  const base = '/crmApp/app/contractExtraService'
  const chosenOf = (row: CustomerContract) =>
    row.contractExtraServiceList.filter((item) => item.isCheck)
  const countOf = (row: CustomerContract, status: number) =>
    chosenOf(row).filter((item) => item.status === status).length

  api.post(`${base}/page2`, (call) => {
    const rows = filter(approvedFor(call), call.body, { customerName: 'has' })
      .filter((row) => !call.body['isOnlyShowHaveExtraService'] || chosenOf(row).length)
      .map((row) => ({ ...row, successNum: countOf(row, 1), notSuccessNum: countOf(row, 0) }))
    return page(rows, call.body)
  })
  api.get(`${base}/getMoreInfoByContractId/:id`, (call) => {
    const row = contractOf(call, call.params['id'])
    return {
      contractInfo: row,
      successSum: countOf(row, 1),
      notSuccessSum: countOf(row, 0),
      contractExtraServiceList: chosenOf(row),
    }
  })
  api.put(`${base}/setSuccess/:id`, (call) => {
    const items = approvedFor(call).flatMap(chosenOf)
    const item = items.find(({ id }) => id === call.params['id']) ?? refuse('数据不存在')
    if (item.status) refuse('该服务已完成')
    Object.assign(item, { status: 1, successTime: when() })
  })
}

/** Customers' and collectors' contracts share these endpoints, each with a chain of its own. */
function serveApprovals(api: Api): void {
  api.get(`${root}/auditList`, ({ query, user }) => {
    const actor = actorOf(user, query['role'])
    const tab = query['states']
    const pending = chain.tab(customerContracts.rows, 'DCL', actor)
    // There is no tab for one's own requests, so a salesperson finds the closed ones here.
    const ofCustomers =
      tab === 'YCL' && actor.role === Role.salesperson
        ? customerContracts.rows.filter((row) => isSalesmanOf(row, user) && !pending.includes(row))
        : chain.tab(customerContracts.rows, tab, actor)
    const rows = [...ofCustomers, ...collectorContractChain.tab(contracts.rows, tab, actor)]
      .filter((row) => contains(query['query'], row.customerName, row.contractCode))
      .sort((a, b) => b.createTime.localeCompare(a.createTime))
      .map((row) => ({ ...row, driverInfo: undefined }))
    return page(rows, query)
  })
  api.get(`${root}/ossDownloadSimple`, ({ query }) => downloadStored(query['fileName']))
  api.get(
    `${root}/:id`,
    (call) => contracts.find(call.params['id']) ?? contractOf(call, call.params['id']),
  )

  api.post(`${root}/audit`, (call) => {
    const { contractId, role, states, result } = call.body
    const actor = actorOf(call.user, role)
    const ofCollector = contracts.find(contractId)
    if (ofCollector) collectorContractChain.decide(ofCollector, actor, states, result)
    else chain.decide(contractOf(call, contractId), actor, states, result)
  })
  api.post(`${root}/withdraw`, (call) => {
    const { contractId } = call.body
    const ofCollector = contracts.find(contractId)
    if (ofCollector) collectorContractChain.withdraw(ofCollector, actorOf(call.user))
    else chain.withdraw(contractOf(call, contractId), actorOf(call.user))
  })
  api.post(`${root}/uploadSeal`, (call) => {
    const row = contractOf(call, call.body['contractId'])
    if (row.sstatus !== 'YWC') refuse('合同审批完成后才能归档')
    row.attachmentList = listOf(call.body['attachmentlist']).map(({ id, name, position }) => ({
      id: String(id || newId()),
      name: String(name),
      position: storedPath(position),
    }))
  })
}

export default function contractArea(open: Api): void {
  const sales = restricted(open, isSalesStaff)
  serveContracts(sales)
  serveExtraServices(sales)
  serveApprovals(
    restricted(open, ({ user }) => {
      checkOffice(user)
      return true
    }),
  )
}

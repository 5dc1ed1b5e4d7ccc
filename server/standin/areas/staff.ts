/*
 * Keeps staff records, their contracts and their log-in accounts in step, with `userId` linking a
 * person to an account. Requests are validated first; then the person is changed, contracts that
 * no longer apply are voided and a new one enters the approval chain. Editing a person voids all
 * of that person's contracts, whereas signing a new one replaces only unfinished contracts of the
 * same type. Changes to staff pass through `managedStaff`, while `readableContract` also admits
 * the collector who signed.
 */
import { Role } from '../../../src/utils/roles'
import type { Api } from '../core/api'
import { filter, listOf, newId, page, refuse, today, type Values, when } from '../core/engine'
import { downloadStored, findFile } from '../core/files'
import { pdf } from '../core/spreadsheet'
import { type Account, accounts } from '../records/accounts'
import {
  collectorContract,
  collectorContractChain,
  type Contract,
  contracts,
  contractsOf,
  voidContract,
} from '../records/contracts'
import { settle } from '../records/messages'
import {
  blankStaff,
  businessManagers,
  checkOffice,
  cityCodeOf,
  cityNameOf,
  collectionStaff,
  managerOf,
  type Staff,
  staff,
} from '../records/staff'

type StaffFields = typeof blankStaff

/**
 * Extra roles that `managedStaff` passes to `checkOffice`; the other callers pass none.
 */
const operators = [Role.businessManager, Role.warehouseKeeper, Role.marketingClerk]

/**
 * Renames the stored dates for the client: `validStartDate` leaves as `validStartTime`.
 * `checkedTerms` does the reverse for input.
 */
const contractEntry = (row: Contract) => ({
  contractId: row.id,
  type: row.type,
  sstatus: row.sstatus,
  signature: row.signature,
  validStartTime: row.validStartDate,
  validEndTime: row.validEndDate,
  attachmentList: row.attachmentList,
})

const readBack = (person: Staff) => ({
  ...person,
  userId: person.userId || 0,
  cityName: cityNameOf(person.cityCode),
  contractList: contractsOf(person).map(contractEntry),
})

/** Merges a request's editable fields into `stored`, or refuses an incomplete record. */
function checkedFields(body: Values, stored: StaffFields & { id?: string }): StaffFields {
  // The keys of `blankStaff` decide what can be edited; other sent keys are ignored. An omitted
  // field keeps its stored value, while an empty string clears it. Working on a copy keeps the
  // shared blank record unchanged.
  const fields = { ...blankStaff }
  for (const key of Object.keys(fields) as (keyof StaffFields)[]) {
    fields[key] = String(body[key] ?? stored[key])
  }
  if (!fields.driver || !fields.driverIdCard) refuse('请填写姓名和身份证号')
  if (!/^1\d{10}$/.test(fields.driverPhone)) refuse('手机号格式错误')
  // The person's own row is excluded by id. A new person has no id yet, so every row counts.
  if (staff.rows.some((one) => one.driverPhone === fields.driverPhone && one.id !== stored.id)) {
    refuse('该手机号已登记为运输人员')
  }
  return fields
}

function checkedTerms(body: Values, fields: StaffFields) {
  // Only the first contract of the list is read; an empty list gives blank terms, which the checks
  // below refuse.
  const [entry = {}] = listOf(body['contractList'])
  const terms = {
    type: String(entry['type'] ?? ''),
    signature: String(entry['signature'] ?? ''),
    validStartDate: String(entry['validStartTime'] ?? ''),
    validEndDate: String(entry['validEndTime'] ?? ''),
  }
  if (!['DC', 'FY'].includes(terms.type)) refuse('请选择合同类型')
  // The dates are compared as text, which follows the calendar for year-first dates such as
  // 2026-03-01 and 2026-12-31. A missing end date sorts before any start date and is refused too.
  if (!terms.validStartDate || terms.validEndDate < terms.validStartDate) refuse('合同有效期不正确')
  if (!findFile(terms.signature)) refuse('请先完成签名')
  // Bank details and address are optional for a person but required as soon as a contract is
  // signed.
  if (!fields.bankCard || !fields.bankName || !fields.address) refuse('请完善银行卡信息和地址')
  return terms
}

function sign(person: Staff, terms: ReturnType<typeof checkedTerms>, user: Account): void {
  person.isCreateContract = 'Y'
  // The contract is stored first, and the stored row is what enters the approval chain.
  collectorContractChain.submit(contracts.add(collectorContract(person, terms, user)), user)
}

/** The log-in account takes its names from the staff record. */
function update(person: Staff, fields: StaffFields): void {
  // A person without an account has nothing to synchronise. For the others the new phone number
  // becomes the log-in name, so it is checked against all other accounts before either record
  // changes.
  const own = accounts.find(person.userId)
  if (own && accounts.rows.some((one) => one !== own && one.userName === fields.driverPhone)) {
    refuse('该手机号已被其他账号使用')
  }
  Object.assign(person, fields)
  if (own) Object.assign(own, { nickName: person.driver, userName: person.driverPhone })
}

function managedStaff(id: unknown, user: Account): Staff {
  // The right is checked before the lookup, so callers without it do not learn whether the id
  // exists.
  checkOffice(user, operators)
  return collectionStaff().find((one) => one.id === String(id)) ?? refuse('数据不存在')
}

/** Returns a collector's contract if the caller is the office or that collector. */
function readableContract(row: Contract | undefined, user: Account) {
  const signer = row?.driverInfo ?? refuse('合同不存在')
  // The staff record may have been removed since the signing; then no user matches and only the
  // office gets through.
  if (staff.find(signer.id)?.userId !== user.id) checkOffice(user)
  return { row: row!, signer }
}

/** The transport staff and their recycling contracts. */
export default function staffArea(api: Api): void {
  api.get('/system/user/getManagerList', ({ user }) => {
    checkOffice(user)
    return businessManagers()
  })

  api.get('/biz/driverInfo/list', ({ query, user }) => {
    checkOffice(user)
    const rows = filter(collectionStaff(), query, {
      type: 'is',
      personnelType: 'has',
      state: 'is',
      driver: 'has',
      driverPhone: 'has',
      cityCode: 'is',
    })
    return page(rows.map(readBack), query)
  })

  api.get('/biz/driverInfo/societyGetInfo/:id', ({ params, user }) => {
    const person = staff.get(params['id'])
    if (person.userId !== user.id) checkOffice(user)
    // The company must match in both cases, for the office as well as for the person.
    if (person.companyId !== user.company.companyId) refuse('无权查看该数据！')
    return readBack(person)
  })

  api.post('/biz/driverInfo/societyAdd', ({ body, user }) => {
    checkOffice(user)
    // The body is read as a list, and only its first entry is used.
    const given = listOf(body)[0] ?? refuse('请填写人员信息')
    const fields = checkedFields(given, blankStaff)
    // The terms are checked before the person is added, so a faulty contract does not leave behind
    // a person without one.
    const terms = fields.isCreateContract === 'Y' ? checkedTerms(given, fields) : undefined
    const { companyId, companyName } = user.company
    // The values after the spread win over sent ones: a new person belongs to the caller's company
    // and city and starts without an account.
    const person = staff.add({
      ...fields,
      companyId,
      companyName,
      userId: '',
      cityCode: cityCodeOf(user),
      createTime: when(),
    })
    if (terms) sign(person, terms, user)
  })

  api.post('/biz/driverInfo/societyEdit', ({ body, user }) => {
    const person = managedStaff(body['id'], user)
    // The flag goes back to `N` because the loop below voids all of the person's contracts.
    update(person, { ...checkedFields(body, person), isCreateContract: 'N' })
    for (const row of contractsOf(person)) voidContract(row, user)
    settle(person.id)
  })

  api.post('/biz/driverInfo/createContract', ({ body, user }) => {
    const person = managedStaff(body['id'], user)
    const fields = checkedFields(body, person)
    const terms = checkedTerms(body, fields)
    // Only contracts of the same type matter. One still in approval, `YFQ`, refuses the request
    // before anything changes; a finished one, `YWC`, stays, and the others are voided. A finished
    // `DC` contract can thus stand beside a new one.
    const earlier = contractsOf(person).filter((row) => row.type === terms.type)
    if (earlier.some((row) => row.sstatus === 'YFQ')) refuse('该人员已有同类型合同正在审批')
    update(person, fields)
    for (const row of earlier) if (row.sstatus !== 'YWC') voidContract(row, user)
    sign(person, terms, user)
  })

  // The two routes differ only in the state they write: 0 after `personnelStart`, 1 after
  // `personnelBlock`.
  for (const [action, state] of [
    ['personnelStart', '0'],
    ['personnelBlock', '1'],
  ] as const) {
    api.put(`/biz/driverInfo/${action}/:id`, ({ params, user }) => {
      managedStaff(params['id'], user).state = state
    })
  }

  api.delete('/biz/driverInfo/societyRemove/:id', ({ params, user }) => {
    const person = managedStaff(params['id'], user)
    for (const row of contractsOf(person)) voidContract(row, user)
    // The account goes as well, so no log-in outlives its staff record.
    if (accounts.find(person.userId)) accounts.remove(person.userId)
    staff.remove(person.id)
    settle(person.id)
  })

  api.post('/biz/driverInfo/driverMigration', ({ body, user }) => {
    const person = managedStaff(body['id'], user)
    const { cityCode, city } = managerOf(body['managerId'])
    person.cityCode = cityCode
    // The account follows to the new manager's city and loses its car number. Without an account
    // the empty object takes the write, and nothing else changes.
    Object.assign(accounts.find(person.userId) ?? {}, { carNum: '', city })
  })

  api.post('/biz/driverInfo/updateContract', ({ body, user }) => {
    const { row } = readableContract(contracts.find(body['contractId']), user)
    // The sent list replaces the old one, so attachments missing from it are dropped. An unknown
    // file refuses the request before the assignment, leaving the old list in place.
    row.attachmentList = listOf(body['attachmentList']).map(({ id, name, position }) => ({
      id: String(id || newId()),
      name: String(name),
      position: findFile(position) ?? refuse('文件不存在'),
    }))
  })

  api.delete('/biz/driverInfo/deleteContractAttachment/:id', ({ params, user }) => {
    // The path carries only the attachment's id, so its contract has to be searched for. If none
    // holds it, `readableContract` refuses.
    const holder = contracts.rows.find((one) =>
      one.attachmentList.some(({ id }) => id === params['id']),
    )
    const { row } = readableContract(holder, user)
    row.attachmentList = row.attachmentList.filter(({ id }) => id !== params['id'])
  })

  api.get('/biz/driverInfo/downloadContractPdf', ({ query, user }) => {
    const { row, signer } = readableContract(contracts.find(query['contractId']), user)
    const waste = row.type === 'DC' ? '废铅蓄电池' : '废矿物油'
    const isApprovalForm = query['type'] === 'SP'
    // The approval form prints one line per approval step, with a default text where a step has no
    // remark. The contract itself prints the signer's identity and bank details instead.
    const details = isApprovalForm
      ? (row.approvalProcessRecords as Values[]).map((step) =>
          [step['createTime'], step['createName'], step['remark'] ?? '发起申请'].join('  '),
        )
      : [
          `身份证：${signer.driverIdCard}`,
          `银行卡号：${signer.bankCard}`,
          `开户行：${signer.bankName}`,
        ]
    return pdf(`${waste}回收合同${isApprovalForm ? '审批表' : ''}`, [
      `合同编号：${row.contractCode}`,
      `甲方：${signer.companyName}`,
      `乙方：${signer.driver}`,
      `有效期：${row.validStartDate} 至 ${row.validEndDate}`,
      ...details,
      `打印日期：${today()}`,
    ])
  })

  // `fileUrl` takes precedence; `fileName` is used only when no `fileUrl` was sent.
  api.get('/system/oss/downloadOss', ({ query }) =>
    downloadStored(query['fileUrl'] ?? query['fileName']),
  )
}

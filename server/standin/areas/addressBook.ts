import type { Department, Person, PersonDetails } from '../../../src/api/account/addressBookApi'
import { Role } from '../../../src/utils/roles'
import type { Api } from '../core/api'
import { filter, Reply } from '../core/engine'
import { type Account, accounts, companies, roleNames } from '../records/accounts'

/** Departments by role key; all other roles belong to the office. */
const departments: Record<string, readonly string[]> = {
  收集运输部: [
    Role.batteryCollector,
    Role.oilCollector,
    Role.mixedCollector,
    Role.transportDriver,
    Role.drumMaintainer,
  ],
  仓储部: [Role.warehouseKeeper, Role.recyclingKeeper, Role.recyclingOperator],
  财务部: [Role.finance, Role.financeHead, Role.accountant, Role.recyclingFinance],
  市场部: [
    Role.salesperson,
    Role.marketingClerk,
    Role.marketingSupervisor,
    Role.plantSalesperson,
    Role.recycler,
  ],
  业务部: [Role.businessManager, Role.businessDirector, Role.dispatcher, Role.carrierAdmin],
  经营安全环保部: [Role.safetyManager, Role.producerAdmin],
  总经办: [Role.generalManager, Role.chairman, Role.divisionLeader],
  综合办公室: [],
}
const names = Object.keys(departments)

function deptOf(user: Account) {
  const at = names.findIndex((name) => departments[name]!.includes(user.roles[0] ?? ''))
  const index = at < 0 ? names.length - 1 : at
  return { deptId: `${user.company.companyId}${10 + index}`, deptName: names[index]! }
}

export default function addressBook(api: Api): void {
  const staffOf = (companyId: unknown) =>
    accounts.rows.filter((user) => user.company.companyId === String(companyId))

  api.get('/system/company/getCompanyList', () =>
    Object.values(companies).map(({ companyId, companyName }) => ({ companyId, companyName })),
  )

  api.get('/system/dept/getDeptList', ({ query }) => {
    const found = new Map<string, Department>()
    for (const user of staffOf(query['companyId'])) {
      const dept = deptOf(user)
      const known = found.get(dept.deptId)
      if (known) known.userCount = (known.userCount ?? 0) + 1
      else found.set(dept.deptId, { ...dept, userCount: 1 })
    }
    return filter([...found.values()], query, { deptName: 'has' })
  })

  api.get('/system/user/getUserListByDept', ({ query }) => {
    const people: Person[] = staffOf(query['companyId'])
      .filter((user) => deptOf(user).deptId === query['deptId'])
      .map(({ id, nickName }) => ({ userId: id, nickName }))
    const rows = filter(people, query, { nickName: 'has' })
    return new Reply({ rows, total: rows.length })
  })

  api.get('/system/user/:id', ({ params }) => {
    const found = accounts.get(params['id'])
    const user: PersonDetails = {
      userId: found.id,
      nickName: found.nickName,
      userName: found.userName,
      companyName: found.company.companyName,
      roleName: found.roles.map((role) => roleNames[role] ?? role).join('、'),
      dept: deptOf(found),
    }
    return { user }
  })
}

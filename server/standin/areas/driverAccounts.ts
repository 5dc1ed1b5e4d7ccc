/*
 * Manages the log-in accounts of collection staff for the office: listing, creating, editing,
 * blocking and deleting them, and offering the people and vehicles they can be bound to. An
 * account is tied to a staff entry, whose `userId` is filled on creation and emptied on deletion,
 * and to a vehicle through its plate in `carNum`. Requests that name an account go through
 * `driverAccount`, which checks the caller before looking it up.
 */
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import type { Api } from '../core/api'
import { filter, newId, page, refuse, when } from '../core/engine'
import { checkSms, expireSessions } from '../core/session'
import { type Account, account, accountOf, accounts } from '../records/accounts'
import {
  checkOffice,
  cityNameOf,
  collectionStaff,
  collectorRoles,
  isDriver,
  staffOf,
} from '../records/staff'
import { collectionVehicles, type Vehicle, vehicleOf, vehiclesFor } from '../records/vehicles'

/**
 * Gives the first collector role in upper case, or undefined for other users, so it also serves as
 * a test. Creation does the reverse and lowers the account type to get the role.
 */
const kindOf = (user: Account) =>
  user.roles.find((role) => isOneOf(role, collectorRoles))?.toUpperCase()

const driverAccounts = () => accounts.rows.filter((user) => kindOf(user) && staffOf(user))

/**
 * A `contract` of 0 marks a private vehicle, which is found by its driver's phone number.
 */
const privateVehicleOf = (phone: unknown) =>
  collectionVehicles().find((one) => one.contract === 0 && one.driverPhone === phone)

const vehicleEntry = ({ id, carNum, companyName }: Vehicle) => ({ id, carNum, companyName })

/** Staff without an account. Internal staff need a hazardous-goods licence for all but batteries. */
const candidatesFor = (accountType: unknown) =>
  collectionStaff().filter(
    (one) =>
      !one.userId &&
      one.state === '0' &&
      isDriver(one) &&
      (accountType === 'DC' || one.type === '1' || /[34]/.test(one.personnelType)),
  )

/**
 * Checks the choice again on saving, so an id that was not on offer is refused. The private
 * vehicle may be undefined, hence the optional access in the search.
 */
function bindableVehicle(carId: unknown, accountType: unknown, phone: string): Vehicle {
  const offered = [privateVehicleOf(phone), ...vehiclesFor(accountType)]
  return offered.find((one) => one?.id === String(carId)) ?? refuse('该车辆不能绑定此类型的账号')
}

/**
 * Joins account, staff entry and vehicle into one flat row. `carAffiliation` is 1 only if the
 * bound vehicle is the user's own private one; this works because the login name is the driver's
 * phone.
 */
function readBack(user: Account) {
  const vehicle = vehicleOf(user.carNum)
  const { id, userName, nickName, status, carNum, cardNum, bankCard, openBank, phonenumber } = user
  return {
    ...{ userId: id, userName, nickName, status, carNum, cardNum, bankCard, openBank, phonenumber },
    driverId: staffOf(user)?.id,
    personnelType: staffOf(user)?.personnelType,
    accountType: kindOf(user),
    carId: vehicle?.id,
    companyName: vehicle?.companyName,
    carAffiliation: vehicle && vehicle === privateVehicleOf(userName) ? 1 : 0,
    createTime: user.createTime,
    updateTime: user.updateTime,
  }
}

function driverAccount(userId: unknown, user: Account, roles?: string[]): Account {
  checkOffice(user, roles)
  return driverAccounts().find((one) => one.id === String(userId)) ?? refuse('账号不存在')
}

const managed = (userId: unknown, user: Account) =>
  driverAccount(userId, user, [Role.businessManager])

/**
 * Any value but '1' counts as '0', a missing one included. Setting '1' also ends the user's
 * sessions, so that the block takes effect on a phone already logged in.
 */
function setStatus(target: Account, status: unknown): void {
  target.status = String(status) === '1' ? '1' : '0'
  target.updateTime = when()
  if (target.status === '1') expireSessions(target.userName)
}

/** The log-in accounts of the transport staff. */
export default function driverAccountArea(api: Api): void {
  const base = '/system/socialSourceRole'

  api.get(`${base}/salesmanList`, ({ query, user }) => {
    checkOffice(user)
    // Filtering runs on the joined rows because `accountType` exists there and not on the stored
    // account.
    const rows = filter(driverAccounts().map(readBack), query, {
      status: 'is',
      accountType: 'is',
      nickName: 'has',
      userName: 'has',
      carNum: 'has',
      createTime: 'has',
    })
    return page(rows, query)
  })

  api.get(`${base}/:id`, ({ params, user }) => readBack(driverAccount(params['id'], user)))

  api.post(base, ({ body, user }) => {
    checkOffice(user, [Role.businessManager])
    const role = String(body['accountType']).toLowerCase()
    if (!isOneOf(role, collectorRoles)) refuse('账号类型不正确')
    const person =
      candidatesFor(body['accountType']).find((one) => one.id === String(body['driverId'])) ??
      refuse('该人员不能创建此类型的账号')
    if (accountOf(person.driverPhone)) refuse('登录账户已存在')
    // The vehicle is checked while this object is built, ahead of `accounts.add`, so a refusal
    // leaves neither an account nor a changed staff entry behind.
    const more = {
      id: newId(),
      carNum: bindableVehicle(body['carId'], role, person.driverPhone).carNum,
      cardNum: person.driverIdCard,
      bankCard: person.bankCard,
      openBank: person.bankName,
      city: cityNameOf(person.cityCode) ?? '',
      createTime: when(),
      ...(role === Role.oilCollector && { sonModules: ['FY'] }),
    }
    const added = accounts.add(account([person.driverPhone, person.driver, role, more], 0))
    // This link takes the person off the candidate list.
    person.userId = added.id
    setStatus(added, body['status'])
  })

  api.put(`${base}/socialEdit`, ({ body, user }) => {
    const target = managed(body['userId'], user)
    // The vehicle is checked only when it changes, so an edit of the status alone does not need
    // the current vehicle to be on offer.
    if (vehicleOf(target.carNum)?.id !== String(body['carId'])) {
      target.carNum = bindableVehicle(body['carId'], kindOf(target), target.userName).carNum
    }
    setStatus(target, body['status'])
  })

  api.delete(`${base}/socialDel/:id`, ({ params, user }) => {
    const target = managed(params['id'], user)
    // Emptying the link lets the person become a candidate again. The assertion holds because
    // `driverAccounts` keeps only users with a staff entry.
    staffOf(target)!.userId = ''
    accounts.remove(target.id)
  })

  api.put(`${base}/accountBlock/:id`, ({ params, user }) =>
    setStatus(managed(params['id'], user), '1'),
  )
  api.put(`${base}/accountStart/:id`, ({ params, user }) =>
    setStatus(managed(params['id'], user), '0'),
  )

  api.post(`${base}/resetPasswords`, ({ body, user }) => {
    const target = managed(body['userId'], user)
    // The password becomes the last six characters of the login name: 13800000001 gives 000001.
    target.password = target.userName.slice(-6)
  })

  api.post('/biz/socialSourceRole/bankCardEdit', ({ body, user }) => {
    const target = driverAccount(body['userId'], user)
    const card = {
      bankCard: String(body['bankCard'] ?? ''),
      openBank: String(body['openBank'] ?? ''),
      phonenumber: String(body['phonenumber'] ?? ''),
    }
    if (!/^\d{15,20}$/.test(card.bankCard) || !card.openBank) refuse('请完善银行卡信息')
    checkSms(card.phonenumber, body['smsCode'])
    // The new card is kept apart, so `readBack` goes on showing the former `bankCard` and
    // `openBank`.
    target.newCard = card
  })

  api.get('/biz/driverInfo/getDriverList', ({ query, user }) => {
    checkOffice(user)
    return candidatesFor(query['role']).map(({ id, driver, driverPhone, personnelType }) => ({
      id,
      driver,
      driverPhone,
      personnelType,
    }))
  })

  api.get('/biz/driverInfo/getPrivateDriver', ({ query, user }) => {
    checkOffice(user)
    const vehicle = privateVehicleOf(query['phoneId'])
    return vehicle ? vehicleEntry(vehicle) : null
  })

  // Private vehicles are left out here; `getPrivateDriver` offers them by phone number.
  api.get('/biz/carDriver/societyCarList', ({ query, user }) => {
    checkOffice(user)
    return vehiclesFor(query['accountType'])
      .filter((one) => one.contract !== 0)
      .map(vehicleEntry)
  })
}

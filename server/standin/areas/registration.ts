/*
 * Takes registrations from people who have no account yet and turns the approved ones into
 * accounts. Both register routes add an application with status `DSH` to one table; the desk lists
 * these and decides on them, and only an approval goes on to `openAccount`. A waiting application
 * reserves its phone number, which a rejection frees again. The applicant's kind, `registerType`,
 * decides which fields are required and what sort of account is opened.
 */
import type { RecyclerRegistration } from '../../../src/api/market/jointRecycleApi'
import { Role } from '../../../src/utils/roles'
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import { move, type Moves, newId, refuse, table, type Values, when } from '../core/engine'
import { checkSms, sendSms } from '../core/session'
import {
  account,
  accountOf,
  accounts,
  companies,
  type Company,
  demoPassword,
} from '../records/accounts'
import { checkTenant } from '../records/recyclePrices'

interface Application {
  id: string
  phonenumber: string
  password: string
  /** 0 a company, 1 a person, 2 a recycler of the marketplace. */
  registerType: number
  companyName: string
  nickName: string
  cardNum: string
  createTime: string
  status: string
  carNum?: string
}

const applications = table<Application>(() => [])
/**
 * Both moves start from `DSH` alone, so an application that has been decided fits neither of them.
 */
const decide = {
  approve: { from: ['DSH'], to: 'YTG' },
  reject: { from: ['DSH'], to: 'YBH' },
} satisfies Moves

/**
 * The first entry is the sector's own name, the rest are its branches. Branch codes come from the
 * position, so new branches belong at the end of a list.
 */
const sectors: Record<string, [name: string, ...branches: string[]]> = {
  C: ['制造业', '化学原料和化学制品制造业', '汽车制造业', '电气机械和器材制造业'],
  F: ['批发和零售业', '汽车、摩托车零配件零售', '润滑油批发'],
  G: ['交通运输、仓储和邮政业', '道路运输业', '装卸搬运和仓储业'],
  M: ['科学研究和技术服务业', '研究和试验发展', '专业技术服务业'],
  O: ['居民服务、修理和其他服务业', '机动车、电子产品和日用产品修理业', '其他服务业'],
  Q: ['卫生和社会工作', '医院', '基层医疗卫生服务'],
}

/**
 * Only waiting applications count here: an approved one is covered by its account, and a rejected
 * one must not block a new attempt.
 */
const isTaken = (phone: unknown) =>
  accountOf(String(phone)) !== undefined ||
  applications.rows.some((one) => one.phonenumber === phone && one.status === 'DSH')

/**
 * Required from companies only. Of these, `applicationOf` keeps just the company name, the card
 * number and the legal person's name, which serves as `nickName`.
 */
const companyFields = [
  'companyName',
  'licenseNumber',
  'industryCode',
  'industryCodeTwo',
  'legalName',
  'legalTel',
  'cardNum',
  'cardPhoto',
  'cardPhotoAgainst',
  'businessPhoto',
  'gatePhoto',
]

export default function registration(api: Api, desk: Desk): void {
  const open = { isOpen: true }

  api.get(
    '/system/sector/getCategory',
    ({ query }) => {
      const sectorType = String(query['sectorType'])
      // The value -1 asks for the sectors themselves; any other value is taken as a sector's
      // letter and asks for its branches.
      if (sectorType === '-1') {
        return Object.entries(sectors).map(([type, [typeName]]) => ({ type, typeName }))
      }
      // An unknown sector falls back to a list with only a name, so the answer is empty. For C the
      // branches are numbered C1, C2 and C3.
      const [, ...branches] = sectors[sectorType] ?? ['']
      return branches.map((typeName, at) => ({ type: `${sectorType}${at + 1}`, typeName }))
    },
    open,
  )

  api.get(
    '/auth/sms/registerCode',
    ({ query }) => {
      const phone = String(query['phonenumber'] ?? '')
      // Checked before sending, so a number that is already in use gets no code.
      if (isTaken(phone)) refuse('该手机号已注册')
      sendSms(phone)
    },
    open,
  )

  api.post(
    '/auth/register',
    ({ body }) => {
      const isCompany = Number(body['registerType']) === 0
      const wanted = ['phonenumber', 'smsCode', 'password', ...(isCompany ? companyFields : [])]
      // An empty string counts as missing, just like an absent field.
      if (wanted.some((field) => !body[field])) refuse('请完善注册信息')
      if (isTaken(body['phonenumber'])) refuse('该手机号已注册')
      checkSms(body['phonenumber'], body['smsCode'])
      applications.add(applicationOf(body))
    },
    open,
  )

  api.post(
    '/biz/joint/register',
    ({ body }) => {
      checkTenant(body)
      const given = body as unknown as RecyclerRegistration
      const { name, phoneId, plateNum, wasteIds, wareHouseIds, cityCode } = given
      // Testing the first element refuses a missing list as well as an empty one, so at least one
      // waste and one warehouse must be chosen.
      if (![name, phoneId, plateNum, wasteIds?.[0], wareHouseIds?.[0], cityCode].every(Boolean)) {
        refuse('请完善注册信息')
      }
      if (isTaken(phoneId)) refuse('该手机号已注册')
      // The spread has to come first: without a password `applicationOf` produces the text
      // "undefined", which `demoPassword()` then replaces.
      applications.add({
        ...applicationOf({ phonenumber: phoneId, nickName: name, registerType: 2 }),
        password: demoPassword(),
        carNum: plateNum,
      })
    },
    open,
  )

  desk.get('registrations', () => applications.rows)
  desk.post('registrations', ({ id, isApproved }) => {
    const one = applications.get(id)
    // The status moves before the account is opened, so a refused move also stops a second account
    // for the same application.
    move(one, 'status', isApproved ? decide.approve : decide.reject)
    if (isApproved) openAccount(one)
  })
}

/**
 * A company sends no `nickName` as a rule of the required fields, so the legal person's name
 * stands in. The handlers above may use this constant because they run only after the module has
 * loaded.
 */
const applicationOf = (body: Values) => ({
  phonenumber: String(body['phonenumber']),
  password: String(body['password']),
  registerType: Number(body['registerType']),
  companyName: String(body['companyName'] ?? ''),
  nickName: String(body['nickName'] ?? body['legalName'] ?? ''),
  cardNum: String(body['cardNum'] ?? ''),
  createTime: when(),
  status: 'DSH',
})

/** A company starts as a waste producer; a person waits for the office to assign a role. */
function openAccount({ phonenumber, nickName, registerType, ...one }: Application): void {
  // A recycler joins the shared marketplace company and keeps the application's id as the account
  // id, whereas the other kinds get a new id and a company of their own.
  if (registerType === 2) {
    const { id, carNum = '' } = one
    const more = { id, company: companies.marketplace, carNum }
    accounts.add(account([phonenumber, nickName, Role.recycler, more], accounts.rows.length))
    return
  }
  // A person also gets a company record with its own id, but with an empty name and type.
  const isCompany = registerType === 0
  const company: Company = {
    companyId: newId(),
    companyName: isCompany ? one.companyName : '',
    companyType: isCompany ? 'CF' : '',
  }
  const more = { id: newId(), password: one.password, cardNum: one.cardNum, company, bankCard: '' }
  const roles = isCompany ? [Role.producerAdmin] : []
  accounts.add(account([phonenumber, nickName, roles, more], accounts.rows.length))
}

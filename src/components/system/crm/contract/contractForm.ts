import type { CrmClientRow } from '@/api/crm/crmClientApi'
import type { Contract, ContractExtraService, ContractFields } from '@/api/crm/crmContractApi'
import { dateText } from '@/utils/dateParts'
import { isMissing, isOneOf, noteForm, pickFields, sameId, textOf } from '@/utils/serverData'
import { numberFilter } from '@/utils/typedNumber'
import { type Catalogue, categorize, loadedLine, newLine, type WasteLine } from './wasteLines'

export type FormMode = 'add' | 'edit' | 'view'

export interface ContractForm extends ContractFields {
  contractExtraServiceList: ContractExtraService[]
  utilizeDisposalWasteList: WasteLine[]
}

const blank: ContractFields = {
  customerId: '',
  customerName: '',
  customerCode: '',
  salesmanId: '',
  salesmanName: '',
  contractObjectType: '',
  contractType: '',
  customerType: '',
  archivedCopies: '',
  contractCode: '',
  signDate: '',
  validStartDate: '',
  validEndDate: '',
  contractFiler: '',
  address: '',
  contractMoney: '',
  contacts: '',
  contactsPhone: '',
  fixedTelephone: '',
  wasteType: null,
}
const fieldNames = Object.keys(blank) as (keyof ContractFields)[]

/** Model contracts get the full form, with a CRM customer and waste lines. */
export const isModelType = (objectType: unknown) => isOneOf(objectType, [11, 12, 13, 14, 15, 16])

export const isChosen = (service: ContractExtraService) => sameId(service.isCheck, 1)

export const newForm = (): ContractForm => ({
  ...blank,
  contractExtraServiceList: [],
  utilizeDisposalWasteList: [newLine()],
})

export const loadedForm = (contract: Contract): ContractForm => ({
  ...blank,
  ...pickFields(contract, fieldNames),
  contractExtraServiceList: (contract.contractExtraServiceList ?? []).map((one) => ({ ...one })),
  utilizeDisposalWasteList: (contract.utilizeDisposalWasteList ?? []).map(loadedLine),
})

/** The fields that only the model form shows. Each group belongs to one choice. */
const modelFields = [
  ['customerId', 'customerType'],
  ['contractType'],
  ['salesmanId', 'salesmanName'],
] as const

/** By form, its values when it last left the model type. */
const leftBehind = new WeakMap<ContractForm, ContractFields>()

/**
 * Leaving the model form drops the fields that the short form cannot show. They come back with it,
 * because a salesperson's own id, for one, has no field to enter it again.
 */
export function setObjectType(form: ContractForm, type: ContractForm['contractObjectType']): void {
  const [before, now] = [isModelType(form.contractObjectType), isModelType(type)]
  const left = leftBehind.get(form)
  if (before && !now) {
    leftBehind.set(form, { ...form })
    for (const name of modelFields.flat()) form[name] = ''
  } else if (!before && now && left) {
    for (const group of modelFields) {
      const isOther = group[0] === 'customerId' && form.customerName !== left.customerName
      if (!isOther && group.every((name) => isMissing(form[name])))
        Object.assign(form, pickFields(left, group))
    }
  }
  form.contractObjectType = type
}

export const customerFields = (client: CrmClientRow): Partial<ContractFields> => ({
  customerId: client.id,
  customerName: textOf(client.clientName),
  customerType: textOf(client.clientSourceType),
  address: textOf(client.wholeAddress),
  contacts: textOf(client.pointOfContact),
  contactsPhone: textOf(client.tel),
  fixedTelephone: textOf(client.landline),
})

/** Reads amounts such as "36,000.00" as if they were typed. */
function withPlainFigures<T extends object>(record: T, ...keys: (keyof T)[]): T {
  const figures = keys.flatMap((key) => {
    const text = record[key]
    return typeof text === 'string' ? [[key, numberFilter()(text)]] : []
  })
  return { ...record, ...(Object.fromEntries(figures) as Partial<T>) }
}

/** Notes the form for `mergeRecognised`. */
export const noteContract = (form: ContractForm) =>
  noteForm(
    () => form,
    ['customerId', 'customerName', 'customerType'],
    ['salesmanId', 'salesmanName'],
  )

/** Copies what was recognised in the contract file. Empty fields keep the form's values. */
export function mergeRecognised(
  form: ContractForm,
  read: Contract,
  catalogue: Catalogue,
  fillIn = noteContract(form),
): void {
  const found = withPlainFigures(read, 'contractMoney')
  // A contract file gives a name without an id, which would be saved with another salesman's id.
  if (isMissing(found.salesmanId) || isMissing(found.salesmanName))
    found.salesmanId = found.salesmanName = ''
  const isOther = found.customerName && found.customerName !== form.customerName
  const before = form.contractObjectType
  fillIn({
    // The id of the picked customer must not stay beside another name.
    ...(isOther && { customerId: '', customerType: '' }),
    ...pickFields(
      found,
      fieldNames.filter((name) => !isMissing(found[name])),
    ),
  })
  const type = form.contractObjectType
  form.contractObjectType = before
  setObjectType(form, type)

  const { contractExtraServiceList: services, utilizeDisposalWasteList: lines } = found
  if (services?.length) {
    fillIn({
      contractExtraServiceList: services.map((service) => ({ ...service, isCheck: 0 })),
    })
  }
  if (lines?.length) {
    const utilizeDisposalWasteList = lines.map((line) =>
      loadedLine(withPlainFigures(line, 'annualOutput', 'recyclingPrice', 'disposalPrice')),
    )
    categorize(utilizeDisposalWasteList, catalogue)
    fillIn({ utilizeDisposalWasteList })
  }
}

/** The contract number to use when the server generates none. */
export const fallbackCode = (date = new Date()) =>
  `HT${dateText('month', date).replace('-', '')}0002`

/** Returns the first failed check with the tab that holds its fields, or undefined. */
export function validateContract(form: ContractForm, needsSalesman: boolean) {
  const isModel = isModelType(form.contractObjectType)
  const { contractObjectType, signDate, validStartDate, validEndDate } = form
  const required = [contractObjectType, signDate, validStartDate, validEndDate]
  required.push(form.address, form.contacts, form.contactsPhone)
  if (isModel)
    required.push(form.customerId, form.contractType, form.customerCode, form.contractCode)
  if (isModel && needsSalesman) required.push(form.salesmanId)
  if (required.some(isMissing)) {
    return { tab: 0, message: isModel ? '基本信息必填项不能为空！' : '必填项不能为空！' }
  }
  const isComplete = (line: WasteLine) => line.wasteTypeName && line.wasteItemCode && line.wasteName
  if (isModel && !form.utilizeDisposalWasteList.every(isComplete)) {
    return { tab: 1, message: '危废信息必填项不能为空！' }
  }
  return undefined
}

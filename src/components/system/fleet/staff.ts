import type { DriverInfo } from '@/api/fleet/driverInfoApi'
import { dateText } from '@/utils/dateParts'
import { type Id, keepNulls, pickFields, sameId, type Served, textOf } from '@/utils/serverData'

export const blankStaff = () => ({
  isCreateContract: 'Y',
  type: '0',
  personnelType: '5',
  state: '0',
  driver: '',
  driverPhone: '',
  driverIdCard: '',
  licenseValidityImg: '',
  licenseValidityPeriodStart: '',
  licenseValidityPeriod: '',
  riskImg: '',
  professionalValidityPeriodImg: '',
  professionalValidityPeriodStart: '',
  professionalValidityPeriod: '',
  bothImg: '',
  bankCard: '',
  bankName: '',
  address: '',
  idCardFront: '',
  idCardBack: '',
  bankCardFront: '',
})
export type StaffForm = ReturnType<typeof blankStaff>

/** The record to send. The server's other fields go back as they came; bank details are text. */
export const staffRecord = <T extends Served<DriverInfo>>(form: StaffForm, stored?: T) => ({
  ...stored,
  ...keepNulls(form, stored),
  ...pickFields(form, ['bankCard', 'bankName', 'address', ...contractPhotos]),
})

/** A contract that runs from `start`, by default today, to the end of this year. */
export const newContract = (start = dateText('day')) => ({
  type: '',
  validStartTime: start,
  validEndTime: `${dateText('year')}-12-31`,
})
export type NewContract = ReturnType<typeof newContract>

type StaffKind = Pick<DriverInfo, 'type' | 'personnelType'>

export const isInternal = (staff: StaffKind) => sameId(staff.type, 0)

/** The staff type that decides the certificates; external staff need none, like type 2. */
const certificateType = (staff: StaffKind) =>
  isInternal(staff) ? textOf(staff.personnelType) : '2'

const photoLabels = {
  licenseValidityImg: '驾驶证',
  riskImg: '危货驾驶证',
  professionalValidityPeriodImg: '押运证',
  bothImg: '两证合一',
  idCardFront: '身份证人像面',
  idCardBack: '身份证国徽面',
  bankCardFront: '银行卡正面',
}
type PhotoField = keyof typeof photoLabels

const certificates: Record<string, PhotoField[]> = {
  1: ['professionalValidityPeriodImg'],
  2: [],
  3: ['licenseValidityImg', 'riskImg', 'professionalValidityPeriodImg', 'bothImg'],
  4: ['licenseValidityImg', 'riskImg'],
}
/** Type 3 needs either the last or the other two. */
const alternatives: PhotoField[] = ['riskImg', 'professionalValidityPeriodImg', 'bothImg']
const contractPhotos: PhotoField[] = ['idCardFront', 'idCardBack', 'bankCardFront']

export const photoSlots = (staff: StaffKind, hasContract: boolean) =>
  [
    ...(certificates[certificateType(staff)] ?? ['licenseValidityImg' as const]),
    ...(hasContract ? contractPhotos : []),
  ].map((field) => ({
    field,
    label: photoLabels[field],
    required: certificateType(staff) !== '3' || !alternatives.includes(field),
  }))

/** The label and date fields of the certificate whose validity is recorded, if there is one. */
export function validityRow(staff: StaffKind) {
  const type = certificateType(staff)
  if (type === '2') return undefined
  const end = type === '1' ? 'professionalValidityPeriod' : 'licenseValidityPeriod'
  const name = { 1: '押运证', 3: '危货证/两证合一', 4: '危货证' }[type] ?? '驾驶证'
  return { label: `${name}有效期限`, start: `${end}Start`, end } as const
}

export const resetOnTypeChange = {
  licenseValidityPeriodStart: '',
  licenseValidityPeriod: '',
  professionalValidityPeriodImg: '',
  professionalValidityPeriodStart: '',
  professionalValidityPeriod: '',
}

export const validateContractType = (staff: StaffKind, contractType: string) =>
  sameId(staff.personnelType, 5) && contractType === 'FY'
    ? '普货车驾驶员不支持该类型合同的创建！'
    : ''

type Check = [label: string, value: unknown]
const firstMissing = (checks: Check[]) => checks.find(([, value]) => !value)?.[0]

function certificateChecks(form: StaffForm): Check[] {
  const type = certificateType(form)
  const { riskImg, bothImg, professionalValidityPeriodImg: escortImg } = form
  const row = validityRow(form)
  if (!row) return []
  const hasDates = form[row.start] && form[row.end]
  if (type === '1') return [['押运证及驾驶证有效期限', escortImg && hasDates]]
  return [
    ['驾驶证及驾驶证有效期限', form.licenseValidityImg && hasDates],
    ['危货驾驶证及驾驶证有效期限', type !== '4' || riskImg],
    [
      '请上传危货驾驶证及押运证或两证合一证书，并且驾驶证有效期限',
      type !== '3' || bothImg || (riskImg && escortImg),
    ],
  ]
}

/** Returns the message of the first failing check, or "". `contract` is the one about to be signed. */
export function validateStaff(form: StaffForm, contract?: NewContract): string {
  const unfilled = firstMissing([
    ['类型', certificateType(form)],
    ['姓名', form.driver.trim()],
    ['身份证号', form.driverIdCard],
    ['联系电话', form.driverPhone],
  ])
  if (unfilled) return `请先填写${unfilled}!`

  const checks = certificateChecks(form)
  if (contract || form.isCreateContract === 'Y') {
    checks.push(
      ['银行卡号', form.bankCard],
      ['开户行', form.bankName.trim()],
      ['地址', form.address.trim()],
      ['身份证正面', form.idCardFront],
      ['身份证反面', form.idCardBack],
      ['银行卡正面', form.bankCardFront],
    )
  }
  if (contract) {
    checks.push(
      ['合同类型', contract.type],
      ['合同有效期', contract.validStartTime && contract.validEndTime],
    )
  }
  const empty = firstMissing(checks)
  return empty ? `${empty}不能为空!` : validateContractType(form, contract?.type ?? '')
}

/** The labels of a staff type, which may be several codes joined by commas; "" when none is known. */
export const personnelLabel = (
  types: readonly { text: string; value: string }[],
  codes: Id | null | undefined,
) =>
  textOf(codes)
    .split(',')
    .flatMap((code) => types.find((type) => sameId(type.value, code.trim()))?.text ?? [])
    .join('、')

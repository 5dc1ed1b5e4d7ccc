import type { CarOwnerCompany } from '@/api/fleet/carManageApi'
import { sameId, textOf } from '@/utils/serverData'

export const blankVehicle = () => ({
  approvedDriveModel: 'PHC',
  transportCompanyId: '',
  /** 0 owner car, 1 company car. */
  contract: 0,
  carNum: '',
  carLoadCapacity: '',
  insuranceValidityStart: '',
  insuranceValidityEnd: '',
  annualReviewTime: '',
  carState: '0',
  imageDriving: '',
  imageOperation: '',
  driver: '',
  driverIdCard: '',
  driverPhone: '',
  companyName: '',
  address: '',
  licenseNumber: '',
  roadTransportLicenseNumber: '',
})
export type VehicleForm = ReturnType<typeof blankVehicle>

export const isOwnerEntry = (entry: CarOwnerCompany) => sameId(entry.contract, 0)

/** The form's owner fields after an entry is picked: a company's data, or blanks for a private owner. */
export function ownerFields(entry: CarOwnerCompany) {
  const company = isOwnerEntry(entry) ? undefined : entry
  return {
    transportCompanyId: textOf(entry.companyId),
    contract: company ? 1 : 0,
    companyName: textOf(company?.companyName),
    address: textOf(company?.businessRegistrationAddress),
    licenseNumber: textOf(company?.licenseNumber),
    roadTransportLicenseNumber: textOf(company?.roadTransportLicenseNumber),
    driver: textOf(company?.contactPerson),
    driverPhone: textOf(company?.contactPhone),
  }
}

const required = {
  approvedDriveModel: '车型',
  transportCompanyId: '车辆归属',
  carNum: '车牌号',
  carLoadCapacity: '载重',
  annualReviewTime: '车辆年审日期',
  insuranceValidityStart: '保险有效期',
  insuranceValidityEnd: '保险有效期',
}
const requiredOfOwner = {
  driver: '车主姓名',
  driverIdCard: '车主身份证号',
  driverPhone: '车主手机号码',
}

/** Returns the message of the first failing check, or "". */
export function validateVehicle(form: VehicleForm): string {
  const labels = Object.entries({ ...required, ...(form.contract === 0 && requiredOfOwner) })
  const missing = labels.find(([key]) => !textOf(form[key as keyof VehicleForm]).trim())
  if (missing) return `请先填写${missing[1]}!`
  if (!form.imageDriving) return '请先上传行驶证!'
  return form.imageOperation ? '' : '请先上传营运证!'
}

export const vehicleBody = (form: VehicleForm) => ({
  ...form,
  // A company's contact person must not be saved with a private owner's identity number.
  driverIdCard: form.contract === 0 ? form.driverIdCard : '',
  imageDrivingList: { url: form.imageDriving, name: '行驶证' },
  imageOperationList: { url: form.imageOperation, name: '营运证' },
})

/** The dictionary's label of a vehicle type, or else the code. */
export const vehicleTypeLabel = (
  types: readonly { text: string; value: string }[],
  code: string | null | undefined,
) => types.find((type) => sameId(type.value, code))?.text ?? code

import type { CarDepartInfo, YesNo } from '@/api/socialSources/socialSourceDriverApi'
import { exact } from '@/utils/decimal'
import { Role } from '@/utils/roles'

type ItemKey = 'certificate' | 'safetyDevice' | 'safetySystem' | 'turnOffDevice'

export interface CheckItem {
  key: ItemKey
  title: string
  question: string
  answer: YesNo
  remark: string
}

const questions: [ItemKey, string, string][] = [
  ['certificate', '证件检查', '驾驶证、行驶证、道路运输证是否齐全有效、随身携带。'],
  [
    'safetyDevice',
    '车辆标识检查',
    '安全检验标志、保险标志、车辆标志灯、标志牌、反光标识等安全装置配置是否完好。',
  ],
  [
    'safetySystem',
    '安全系统检查',
    '侧后防护装置、灭火器、卫星定位装置、车辆制动、灯光、转向等安全系统是否符合运行要求，轮胎规格是否合格、磨损正常。',
  ],
  ['turnOffDevice', '阀门检查', '运输车辆切断阀门是否安装完好，处于关闭状态。'],
]

const transportQuestions: Record<ItemKey, string> = {
  certificate:
    '检查车辆号牌安装是否完好，安全检验标志、保险标志是否放置正确，驾驶证、行驶证、道路运输证、剧毒化学品道路运输通行证是否齐全有效、随车携带。',
  safetyDevice:
    '检查车辆标志灯、标志牌、反光标识、侧后防护装置、灭火器等安全装置配置是否完好，卫星定位装置工作是否正常。',
  safetySystem: '车辆制动、灯光、转向等安全系统是否符合运行要求，轮胎规格是否合格、磨损正常。',
  turnOffDevice: '液体危险货物运输罐车切断装置是否安装完好，处于关闭状态。',
}

/** A transport driver answers all four items, regardless of role. */
export const transportItems = (): CheckItem[] =>
  questions.map(([key], at) => ({
    key,
    title: `0${at + 1}`,
    question: transportQuestions[key],
    answer: '',
    remark: '',
  }))

const isEscorted = (role: string) => role === Role.oilCollector || role === Role.mixedCollector

/** The role's companion: a required escort, or an optional mate. */
export const companionOf = (role: string) =>
  isEscorted(role)
    ? { name: '押运员', missing: '请选择押运员', personnelType: '1,3', isOptional: false }
    : { name: '随车人员', missing: '请选择随车人员！', personnelType: '2', isOptional: true }

/** Only tankers and mixed loads have a valve to check. */
export function itemsFor(role: string): CheckItem[] {
  const count = isEscorted(role) ? 4 : 3
  return questions
    .slice(0, count)
    .map(([key, title, question]) => ({ key, title, question, answer: '', remark: '' }))
}

/** Returns a warning when the mileage is implausible after the previous one. It never blocks. */
export function mileageWarning(typed: string, previous: number | undefined): string {
  const value = exact(typed)
  if (previous === undefined || value.lte(0)) return ''
  if (value.gt(previous + 300)) {
    return '您输入的里程数比前一天填写的数值超过300公里，请核实并修改。'
  }
  return value.lt(previous) ? '您输入的里程数小于前一天填写的数值，请核实并修改。' : ''
}

export function validateInspection(form: {
  kilometre: string
  missingCompanion: string
  items: readonly CheckItem[]
}): string {
  if (exact(form.kilometre).lte(0)) return '请填写出发里程数！'
  if (form.missingCompanion) return form.missingCompanion
  if (form.items.some((item) => !item.answer)) return '请选择检查项目内容！'
  const isSilent = form.items.some((item) => item.answer === 'N' && !item.remark.trim())
  return isSilent ? '检查项目异常内容描述不能为空！' : ''
}

export function recordOf(form: {
  carNumber: string
  kilometre: string
  patcher?: string
  items: readonly CheckItem[]
}): CarDepartInfo {
  const status = form.items.every((item) => item.answer !== 'N')
  const answer = (key: ItemKey) => form.items.find((item) => item.key === key)?.answer ?? ''
  // A remark is sent only for an item answered "N".
  const remark = (key: ItemKey) =>
    form.items.find((item) => item.key === key && item.answer === 'N')?.remark.trim() ?? ''
  return {
    carNumber: form.carNumber,
    kilometre: exact(form.kilometre).toNumber(),
    ...(form.patcher !== undefined && { patcher: form.patcher }),
    certificate: answer('certificate'),
    safetyDevice: answer('safetyDevice'),
    safetySystem: answer('safetySystem'),
    turnOffDevice: answer('turnOffDevice'),
    certificateRemark: remark('certificate'),
    safetyDeviceRemark: remark('safetyDevice'),
    safetySystemRemark: remark('safetySystem'),
    turnOffDeviceRemark: remark('turnOffDevice'),
    status,
  }
}

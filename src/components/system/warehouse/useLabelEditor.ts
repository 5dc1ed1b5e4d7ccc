import { computed, ref, shallowRef } from 'vue'
import {
  addFigureCodeLabel,
  type FigureCodeLabel,
  getCompanyInfo,
  getDateFigureCode,
  getFigureCodeLabel,
  type LabelType,
  type LabelUnit,
  type OwnCompany,
  updateFigureCodeLabel,
  type WasteCodeRow,
} from '@/api/figureCodeLabelApi'
import { getContactsList, type LabelContact } from '@/api/figureCodeLabelListApi'
import { refreshPages } from '@/composables/refreshPages'
import { send } from '@/composables/send'
import { useFields } from '@/composables/useFields'
import { useRecord } from '@/composables/useRecord'
import { useSideRequest } from '@/composables/useSideRequest'
import { returnTo, useLeaveLater, useSubmit } from '@/composables/useSubmit'
import { showToast } from '@/runtime/notices'
import { usePage } from '@/runtime/pages'
import type { TagSize } from '@/utils/ble/label'
import { tagFromLabel } from '@/utils/ble/wasteLabel'
import { formatDate } from '@/utils/ranvo'
import { fillForm, keepNulls, sameId, type Served, textOf } from '@/utils/serverData'
import {
  codePrefix,
  composeFigureCode,
  emptyLabel,
  inheritedFrom,
  labelOf,
  labelOfCode,
  nextSerial,
  serialText,
  validateForPrint,
  validateForSave,
} from './figureCode'
import { mayPrint } from './mayPrint'

const store = '/pages/system/socialSources/warehouseManagement'
const lists = {
  ZZRK: `${store}/selfStorageLabel`,
  YLRK: `${store}/jointStorageLabel`,
} as const

const filledFields = (label: FigureCodeLabel) =>
  Object.fromEntries(Object.entries(label).filter(([, value]) => value !== ''))

const emptyCompany: OwnCompany = {
  companyId: '',
  companyName: '',
  licenseNumber: '',
  contactPerson: '',
  contactPhone: '',
}

/**
 * The state of a warehouse label that is being made, corrected or viewed. `LabelEditor` renders it;
 * each of the two pages adds its own waste fields.
 */
export function useLabelEditor(type: LabelType) {
  const { query } = usePage()
  const id = query['id'] ?? ''
  const mode = ref<'add' | 'edit' | 'view'>(
    !id ? 'add' : query['viewType'] === 'edit' ? 'edit' : 'view',
  )
  const form = ref(emptyLabel(type))
  if (!id) form.value.genDate = formatDate(new Date())

  /** The code printed on the packages. It is kept unless one of its parts changes. */
  let printed = { prefix: '', serial: '', composed: '', figureCode: '' }
  const record = id
    ? useRecord(
        () => getFigureCodeLabel({ id }),
        (label) => {
          const own = labelOf(label, type)
          const { figureCode, serialNumber } = own
          printed = {
            prefix: codePrefix(own),
            serial: serialNumber,
            composed: composeFigureCode(own),
            figureCode,
          }
          form.value = own
        },
      )
    : undefined
  const figureCode = computed(() => {
    const composed = composeFigureCode(form.value)
    return composed === printed.composed ? printed.figureCode : composed
  })

  const { value: company } = useSideRequest(
    getCompanyInfo,
    ({ data }) => {
      const own = fillForm(emptyCompany, data)
      const { contactPerson, ...unit } = own
      if (!id) Object.assign(form.value, unit, { contacts: contactPerson })
      return own
    },
    { parent: () => (mode.value === 'view' ? '' : 'editing') },
  )

  const contactLists = new Map<string, LabelContact[]>()

  /** The contacts of a unit, or undefined if the request failed. */
  async function contactsOf(license: string): Promise<LabelContact[] | undefined> {
    const reply = !contactLists.has(license) && (await send(() => getContactsList({ license })))
    if (reply) {
      const blank = { contacts: '', contactPhone: '' }
      contactLists.set(license, reply.data?.map((one) => fillForm(blank, one)) ?? [])
    }
    return contactLists.get(license)
  }

  let hasContactFailed = false

  async function setContact() {
    const { licenseNumber } = form.value
    const list = await contactsOf(licenseNumber)
    if (form.value.licenseNumber !== licenseNumber) return
    // After a failure the unit's contact is unknown, and ours would be wrong.
    hasContactFailed = !list
    if (!list) return
    const [first] = list
    form.value.contacts = first?.contacts ?? company.value?.contactPerson ?? ''
    form.value.contactPhone = first?.contactPhone ?? company.value?.contactPhone ?? ''
  }

  let hasPickedUnit = false

  function setSerial(serial: string) {
    form.value.serialNumber = serial
    if (!serial) showToast('当日的顺序码已用完，请更换产生日期！')
  }

  let newestSerial = 0
  let hasSerialFailed = false

  /**
   * Loads the serial after the latest label of the same unit, waste and day. A new label also copies
   * that label's fields, or those of the catalogue `row` if it is the first. A retry only fills the
   * fields that are still empty.
   */
  async function loadSerial(row?: Served<WasteCodeRow>, isRetry = false) {
    const own = ++newestSerial
    const prefix = codePrefix(form.value)
    const { licenseNumber, wasteCode, genDate } = form.value
    hasSerialFailed = false
    if (!isRetry) form.value.serialNumber = prefix === printed.prefix ? printed.serial : ''
    if (row && mode.value === 'add') Object.assign(form.value, labelOfCode(row))
    if (!licenseNumber || !wasteCode || !genDate || prefix === printed.prefix) return
    const reply = await send(() => getDateFigureCode({ date: prefix }))
    if (own !== newestSerial) return
    hasSerialFailed = !reply || codePrefix(form.value) !== prefix
    if (!reply || hasSerialFailed) return
    const latest = reply.data
    setSerial(latest ? nextSerial(textOf(latest.figureCode)) : serialText(1))
    if (mode.value !== 'add') return
    if (latest) {
      const kept = isRetry ? filledFields(form.value) : {}
      return void Object.assign(form.value, inheritedFrom(latest), kept)
    }
    if (!hasPickedUnit && company.value) {
      form.value.companyId = company.value.companyId
      form.value.companyName = company.value.companyName
    }
    if (!isRetry || !form.value.contacts) await setContact()
  }

  let serialRequest: Promise<void> | undefined
  const renewSerial = (row?: Served<WasteCodeRow>) => (serialRequest = loadSerial(row))

  /**
   * Repeats what failed to load for the label. Returns false without a serial from the server, or
   * when that differs from the one that the keeper typed meanwhile.
   */
  async function retryFailed(): Promise<boolean> {
    await serialRequest
    if (hasContactFailed && !form.value.contacts) await setContact()
    if (!hasSerialFailed) return true
    leaveSerial()
    const typed = form.value.serialNumber
    await loadSerial(undefined, true)
    if (hasSerialFailed) return false
    const { serialNumber } = form.value
    if (!typed || !serialNumber || typed === serialNumber) return true
    showToast(`顺序码应为${serialNumber}，已更正，请核对！`)
    return false
  }

  async function setUnit(row: Served<LabelUnit>) {
    hasPickedUnit = true
    const unit = fillForm({ companyName: '', licenseNumber: '' }, row)
    // Unit rows carry no id, so it is known only for the user's own company.
    const own = company.value
    const companyId = own && sameId(own.licenseNumber, unit.licenseNumber) ? own.companyId : ''
    Object.assign(form.value, unit, { companyId, contacts: '', contactPhone: '' })
    await renewSerial()
    if (!form.value.contacts) await setContact()
  }

  /** Pads a typed serial to three digits. */
  function leaveSerial() {
    const { serialNumber } = form.value
    if (serialNumber) form.value.serialNumber = serialText(Number(serialNumber))
  }

  const fields = useFields({ stored: () => record?.record.value })

  /** Completes and validates the form. Returns the label, or undefined after a toast. */
  async function validLabel(validate: (label: FigureCodeLabel) => string) {
    if (!(await retryFailed()) || !fields.isWellFormed()) return undefined
    leaveSerial()
    const label = { ...form.value, figureCode: figureCode.value }
    return fields.check(() => validate(label)) ? label : undefined
  }

  // Printing a new label.

  const isPreviewing = ref(false)
  const shown = shallowRef<FigureCodeLabel>()
  const tagFrom = computed(() => shown.value && tagFromLabel(shown.value))

  async function keep(label: FigureCodeLabel) {
    if (await send(() => addFigureCodeLabel(label))) refreshPages()
  }

  const { submit: print, isBusy: isPrinting } = useSubmit(async () => {
    const label = await validLabel(validateForPrint)
    if (!label || !(await mayPrint(label.figureCode))) return
    shown.value = label
    isPreviewing.value = true
    void keep(label)
  })

  function printDone({ printNum, tagSize }: { printNum: string | number; tagSize: TagSize }) {
    if (shown.value) void keep({ ...shown.value, printSize: tagSize, printNumber: printNum })
  }

  /** Steps to the next package of the same waste. */
  function goOn() {
    isPreviewing.value = false
    setSerial(nextSerial(form.value.serialNumber))
  }

  async function backToList() {
    isPreviewing.value = false
    await returnTo(lists[type])
  }

  // Correcting a stored label.

  const leaveLater = useLeaveLater()
  const { submit: save, isBusy: isSaving } = useSubmit(async () => {
    const label = await validLabel(validateForSave)
    const notices = { loading: '正在提交中...', done: '修改成功' }
    if (!label) return
    const kind = keepNulls({ ylRegisterType: label.ylRegisterType }, record?.record.value)
    if (!(await send(() => updateFigureCodeLabel({ ...label, ...kind }), notices))) return
    return leaveLater(() => {
      mode.value = 'view'
      return record?.reload()
    })
  })

  return {
    type,
    mode,
    form,
    figureCode,
    record,
    company,
    contactsOf,
    renewSerial,
    setUnit,
    leaveSerial,
    refuse: fields.refuse,
    print,
    isPrinting,
    isPreviewing,
    tagFrom,
    printDone,
    goOn,
    backToList,
    save,
    isSaving,
  }
}

export type LabelEditorState = ReturnType<typeof useLabelEditor>

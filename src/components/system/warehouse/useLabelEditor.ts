import { computed, ref, shallowRef } from 'vue'
import {
  addFigureCodeLabel,
  getCompanyInfo,
  getDateFigureCode,
  getFigureCodeLabel,
  updateFigureCodeLabel,
  type FigureCodeLabel,
  type LabelType,
  type LabelUnit,
  type OwnCompany,
  type WasteCodeRow,
} from '@/api/figureCodeLabelApi'
import { getContactsList, type LabelContact } from '@/api/figureCodeLabelListApi'
import { isOk } from '@/api/request'
import { emitEvent } from '@/runtime/events'
import { modal } from '@/runtime/modal'
import { showLoading, showToast } from '@/runtime/notices'
import { usePage } from '@/runtime/pages'
import type { TagSize } from '@/utils/ble/label'
import {
  codePrefix,
  composeFigureCode,
  inheritedFrom,
  labelOfCode,
  nextSerial,
  printFault,
  saveFault,
  serialText,
} from './figureCode'
import { mayPrint } from './mayPrint'
import { formatDate } from '@/utils/ranvo'
import { tagFromLabel } from '@/utils/ble/wasteLabel'
import { useRecord } from '@/composables/useRecord'
import { returnTo, useLeaveLater, useSubmit } from '@/composables/useSubmit'

const store = '/pages/system/socialSources/warehouseManagement'
const lists = {
  ZZRK: `${store}/selfStorageLabel`,
  YLRK: `${store}/jointStorageLabel`,
} as const

const emptyLabel = (type: LabelType): FigureCodeLabel => ({
  type,
  ylRegisterType: 'DC',
  licenseNumber: '',
  wasteCode: '',
  genDate: '',
  serialNumber: '',
  figureCode: '',
  wasteType: '',
  wasteTypeName: '',
  ...labelOfCode({ code: '' }),
  weight: '',
  companyId: '',
  companyName: '',
  contacts: '',
  contactPhone: '',
  printSize: '',
  printNumber: '',
  remark: '',
})

/**
 * A label of the warehouse being made, corrected or read. `LabelEditor` shows it; the two pages say
 * where its waste comes from.
 */
export function useLabelEditor(type: LabelType) {
  const { query } = usePage()
  const id = query['id'] ?? ''
  const mode = ref<'add' | 'edit' | 'view'>(
    !id ? 'add' : query['viewType'] === 'edit' ? 'edit' : 'view',
  )
  const form = ref(emptyLabel(type))
  if (!id) form.value.genDate = formatDate(new Date())

  /** The code as it stands on the packages; it changes only with one of its parts. */
  let printed = { prefix: '', serial: '', composed: '', figureCode: '' }
  const record = id
    ? useRecord(
        () => getFigureCodeLabel({ id }),
        (label) => {
          const given = Object.entries(label).filter(([, value]) => value !== null)
          const serialNumber = label.figureCode.slice(34)
          const own = { ...emptyLabel(type), ...Object.fromEntries(given), serialNumber }
          const { figureCode } = label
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

  const company = shallowRef<OwnCompany>()
  const companyKnown = (async () => {
    if (mode.value === 'view') return false
    const reply = await getCompanyInfo().catch(() => undefined)
    if (!reply || !isOk(reply) || !reply.data) return false
    company.value = reply.data
    if (mode.value === 'add') {
      const { contactPerson, ...unit } = reply.data
      Object.assign(form.value, unit, { contacts: contactPerson })
    }
    return true
  })()

  const contactLists = new Map<string, Promise<LabelContact[]>>()

  /** The contacts of the label's unit; a list that failed is asked for again. */
  function contactsOf(license: string): Promise<LabelContact[]> {
    const known = contactLists.get(license)
    if (known) return known
    const list = getContactsList({ license }).then(
      (reply) => reply.data ?? [],
      () => (contactLists.delete(license), []),
    )
    contactLists.set(license, list)
    return list
  }

  async function setContact() {
    const { licenseNumber } = form.value
    const [first] = await contactsOf(licenseNumber)
    if (form.value.licenseNumber !== licenseNumber) return
    form.value.contacts = first?.contacts ?? company.value?.contactPerson ?? ''
    form.value.contactPhone = first?.contactPhone ?? company.value?.contactPhone ?? ''
  }

  let hasPickedUnit = false

  function setSerial(serial: string) {
    form.value.serialNumber = serial
    if (!serial) showToast('当日的顺序码已用完，请更换产生日期！')
  }

  /**
   * The serial that comes after the latest label of the same unit, waste and day. A new label also
   * takes over what that label says, or what `row` of the catalogue says for the first of its kind.
   */
  async function renewSerial(row?: WasteCodeRow) {
    const prefix = codePrefix(form.value)
    const { licenseNumber, wasteCode, genDate } = form.value
    form.value.serialNumber = prefix === printed.prefix ? printed.serial : ''
    if (!licenseNumber || !wasteCode || !genDate || prefix === printed.prefix) return
    const reply = await getDateFigureCode({ date: prefix }).catch(() => undefined)
    if (!reply || !isOk(reply) || codePrefix(form.value) !== prefix) return
    const latest = reply.data
    setSerial(latest ? nextSerial(latest.figureCode) : serialText(1))
    if (mode.value !== 'add') return
    if (latest) return void Object.assign(form.value, inheritedFrom(latest))
    if (!hasPickedUnit && company.value) {
      form.value.companyId = company.value.companyId
      form.value.companyName = company.value.companyName
    }
    if (row) Object.assign(form.value, labelOfCode(row))
    await setContact()
  }

  async function setUnit({ companyName, licenseNumber }: LabelUnit) {
    hasPickedUnit = true
    Object.assign(form.value, { companyName, licenseNumber, contacts: '', contactPhone: '' })
    await renewSerial()
    if (!form.value.contacts) await setContact()
  }

  /** One or two digits typed by hand become the three that a code needs. */
  function leaveSerial() {
    const { serialNumber } = form.value
    if (serialNumber) form.value.serialNumber = serialText(Number(serialNumber))
  }

  // Printing a new label.

  const isPreviewing = ref(false)
  const shown = shallowRef<FigureCodeLabel>()
  const tagFrom = computed(() => shown.value && tagFromLabel(shown.value))
  const keep = (label: FigureCodeLabel) => void addFigureCodeLabel(label).catch(() => {})

  const { submit: print, isBusy: isPrinting } = useSubmit(async () => {
    const label = { ...form.value, figureCode: figureCode.value }
    const fault = printFault(label)
    if (fault) return showToast(fault)
    if (!(await mayPrint(label.figureCode))) return
    shown.value = label
    isPreviewing.value = true
    keep(label)
  })

  function printDone({ printNum, tagSize }: { printNum: string | number; tagSize: TagSize }) {
    if (shown.value) keep({ ...shown.value, printSize: tagSize, printNumber: printNum })
  }

  /** The next package of the same waste. */
  function goOn() {
    isPreviewing.value = false
    setSerial(nextSerial(form.value.serialNumber))
  }

  async function backToList() {
    isPreviewing.value = false
    await returnTo(lists[type])
    emitEvent('refreshPage')
  }

  // Correcting a stored one.

  const leaveLater = useLeaveLater()
  const { submit: save, isBusy: isSaving } = useSubmit(async () => {
    const label = { ...form.value, figureCode: figureCode.value }
    const fault = saveFault(label)
    if (fault) return showToast(fault)
    const close = showLoading('正在提交中...')
    try {
      if (!isOk(await updateFigureCodeLabel(label))) return
    } finally {
      close()
    }
    modal.msg('修改成功')
    emitEvent('refreshPage')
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
    companyKnown,
    contactsOf,
    renewSerial,
    setUnit,
    leaveSerial,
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

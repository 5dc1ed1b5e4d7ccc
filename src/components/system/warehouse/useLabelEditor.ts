import { computed, nextTick, ref, shallowRef, watch } from 'vue'
import { getDicts } from '@/api/dictApi'
import {
  addFigureCodeLabel,
  type FigureCodeLabel,
  getCompanyInfo,
  getDateFigureCode,
  getFigureCodeCompanyInfo,
  getFigureCodeInfo,
  getFigureCodeLabel,
  type LabelType,
  type LabelUnit,
  type OwnCompany,
  updateFigureCodeLabel,
} from '@/api/warehouse/figureCodeLabelApi'
import { getContactsList, type LabelContact } from '@/api/warehouse/figureCodeLabelListApi'
import { send } from '@/composables/send'
import { useFields } from '@/composables/useFields'
import { useRecord } from '@/composables/useRecord'
import { useSideRequest } from '@/composables/useSideRequest'
import { returnTo, useLeaveLater, useSubmit } from '@/composables/useSubmit'
import { showToast } from '@/runtime/notices'
import { usePage } from '@/runtime/pages'
import { refreshPages } from '@/runtime/refreshPages'
import { dealDict, formatDate } from '@/utils/ranvo'
import { fillForm, keepNulls, noteForm, pickFields, sameId, type Served } from '@/utils/serverData'
import {
  codePrefix,
  composeFigureCode,
  emptyLabel,
  joinChosen,
  labelOf,
  nextSerial,
  serialText,
  validateForPrint,
  validateForSave,
  wasteOf,
} from './figureCode'
import { confirmReprint, useLabelPreview } from './useLabelPreview'

const store = '/pages/system/socialSources/warehouseManagement'
const lists = {
  ZZRK: `${store}/selfStorageLabel`,
  YLRK: `${store}/jointStorageLabel`,
} as const

const emptyCompany: OwnCompany = {
  companyId: '',
  companyName: '',
  licenseNumber: '',
  contactPerson: '',
  contactPhone: '',
}

/**
 * The state of a warehouse label that is being made, corrected or viewed. `LabelEditor` renders it;
 * each of the two pages adds its own waste fields. `entryOf` returns the catalogue's texts for a
 * waste code, as far as the page has loaded them.
 */
export function useLabelEditor(
  type: LabelType,
  entryOf: (wasteCode: string) => Partial<FigureCodeLabel> = () => ({}),
) {
  const { query } = usePage()
  const id = query['id'] ?? ''
  const mode = ref<'add' | 'edit' | 'view'>(
    !id ? 'add' : query['viewType'] === 'edit' ? 'edit' : 'view',
  )
  const form = ref(emptyLabel(type))
  if (!id) form.value.genDate = formatDate(new Date())

  const fillOwnUnit = noteForm(() => form.value, ['licenseNumber', 'companyName'])
  /** Fills in what the app knows, and leaves alone what the keeper has typed or picked. */
  const fill = noteForm(
    () => form.value,
    ['contacts', 'contactPhone'],
    ['features', 'featuresName'],
    ['pattern', 'patternName'],
  )

  /** Replaces typed fields too: they belonged to the previous choice. */
  function replace(fields: Partial<FigureCodeLabel>) {
    Object.assign(form.value, fields)
    fill(fields)
  }

  const record = id ? useRecord(() => getFigureCodeLabel({ id })) : undefined
  const stored = computed(() => record?.record.value && labelOf(record.record.value, type))
  watch(stored, (label) => label && (form.value = { ...label }))

  /** The code printed on the packages is kept unless one of its parts changes. */
  const figureCode = computed(() => {
    const composed = composeFigureCode(form.value)
    const isKept = stored.value && composed === composeFigureCode(stored.value)
    return isKept ? stored.value!.figureCode : composed
  })

  const { value: company, ensure: ensureCompany } = useSideRequest(
    getCompanyInfo,
    ({ data }) => {
      const own = fillForm(emptyCompany, data)
      const { licenseNumber, companyName } = own
      if (!id) fillOwnUnit({ licenseNumber, companyName })
      // Notes our name, so that the code of another unit replaces it.
      if (!id && form.value.licenseNumber === licenseNumber) fill({ companyName })
      return own
    },
    { when: () => mode.value !== 'view' },
  )

  /** The unit code, once it has been typed in full. */
  const license = computed(() => {
    const { licenseNumber } = form.value
    return mode.value !== 'view' && licenseNumber.length === 18 ? licenseNumber : ''
  })
  const contactList = useSideRequest(
    () => getContactsList({ license: license.value }),
    ({ data }) => (data ?? []).map((one) => fillForm({ contacts: '', contactPhone: '' }, one)),
    { parent: () => license.value },
  )

  const prefix = computed(() => {
    const { wasteCode, genDate } = form.value
    return license.value && wasteCode && genDate ? codePrefix(form.value) : ''
  })
  const storedPrefix = computed(() => stored.value && codePrefix(stored.value))

  // A typed serial stays while the prefix is first completed, but not when it changes.
  watch(prefix, (now, before) => {
    if (now && now === storedPrefix.value) replace({ serialNumber: stored.value!.serialNumber })
    else if (before && mode.value !== 'view') replace({ serialNumber: '' })
  })

  function setSerial(serialNumber: string, set: typeof replace = fill) {
    set({ serialNumber })
    if (!serialNumber) showToast('当日的顺序码已用完，请更换产生日期！')
  }

  const latest = useSideRequest(
    () => getDateFigureCode({ date: prefix.value }),
    ({ data }) => {
      const label = data ? labelOf(data, type) : undefined
      setSerial(label ? nextSerial(label.figureCode) : serialText(1))
      return label
    },
    { parent: () => (prefix.value === storedPrefix.value ? '' : prefix.value) },
  )

  /** The contact of a unit. Ours counts for another unit only if that is known to have none. */
  function contactOf(unit: string): LabelContact | undefined {
    const { contactPerson = '', contactPhone = '', licenseNumber } = company.value ?? {}
    const list = contactList.value.value
    const isOurs = !!list || licenseNumber === unit
    return list?.[0] ?? (isOurs ? { contacts: contactPerson, contactPhone } : undefined)
  }

  const picked = shallowRef<Partial<OwnCompany>>()
  /** What is known of the unit, its id included. */
  const unit = computed(() => {
    const { licenseNumber } = form.value
    const known = [stored.value, latest.value.value, company.value, picked.value]
    return known.find((one) => sameId(one?.licenseNumber, licenseNumber))
  })

  /** The unit's entry in the list, which has no id. It names a unit whose code was typed. */
  const listedUnit = useSideRequest(
    () => getFigureCodeCompanyInfo({ pageNum: 1, pageSize: 30, queryCode: license.value }),
    ({ rows }) => rows?.find((one) => sameId(one.licenseNumber, license.value)),
    { parent: () => (unit.value ? '' : license.value) },
  )
  const named = computed(() => unit.value ?? listedUnit.value.value)

  /** What the latest label of the prefix, the label being corrected or the lists say. */
  const suggested = computed((): Partial<FigureCodeLabel> => {
    const { licenseNumber, wasteCode } = form.value
    const earlier = mode.value === 'add' ? latest.value.value : undefined
    const isSame = (field: 'licenseNumber' | 'wasteCode') =>
      stored.value?.[field] === form.value[field]
    const waste = earlier ?? (isSame('wasteCode') ? stored.value : undefined)
    const contact = earlier ?? (isSame('licenseNumber') ? stored.value : contactOf(licenseNumber))
    return {
      ...entryOf(wasteCode),
      ...(waste && wasteOf(waste)),
      ...(named.value?.companyName && pickFields(named.value, ['companyName'])),
      ...pickFields(contact, ['contacts', 'contactPhone']),
    }
  })

  let previous = { unit: '', contacts: [] as (LabelContact | undefined)[] }
  /** Whether the contact was picked or corrected by hand, but is one of the unit before. */
  const isOfPrevious = () =>
    previous.contacts.some(
      (one) =>
        sameId(one?.contacts, form.value.contacts) ||
        sameId(one?.contactPhone, form.value.contactPhone),
    )
  // A unit that is not known does not take over the name and contact of the one before.
  watch(
    () => form.value.licenseNumber,
    (now, before) => {
      if (before.length === 18) {
        const contacts = [
          // The list is requested again when the code was only touched.
          ...(before === previous.unit ? previous.contacts : []),
          ...(contactList.value.value ?? []),
          contactOf(before),
          latest.value.value,
          stored.value,
        ]
        previous = { unit: before, contacts }
        fill({ companyName: '', contacts: '', contactPhone: '' })
      }
      const isOther = now.length === 18 && now !== previous.unit
      if (isOther && isOfPrevious()) replace({ contacts: '', contactPhone: '' })
    },
    { flush: 'sync' },
  )
  // Once the requests have dropped what they hold of the unit before.
  watch([suggested, latest.isLoading], ([fields, isLoading]) => isLoading || fill(fields), {
    flush: 'post',
  })

  function setUnit(row: Served<LabelUnit>) {
    const chosen = fillForm({ companyName: '', licenseNumber: '' }, row)
    const isOther = chosen.licenseNumber !== form.value.licenseNumber
    replace({ ...chosen, ...(isOther && { contacts: '', contactPhone: '' }) })
    // Last, so that the contacts of the unit before are gone when this one is filled in.
    picked.value = chosen
  }

  /** Pads a typed serial to three digits. */
  function leaveSerial() {
    const { serialNumber } = form.value
    if (/^\d+$/.test(serialNumber)) form.value.serialNumber = serialText(Number(serialNumber))
  }

  const fields = useFields({ stored: () => record?.record.value })
  const hazards = useSideRequest(
    () => getDicts('waste_features'),
    ({ data }) => dealDict(data ?? []),
    { when: () => mode.value !== 'view' },
  )

  /**
   * Returns the label as it is on screen, or undefined after a toast. What is still missing is
   * loaded first, and must be checked before the next tap.
   */
  async function validLabel(validate: (label: FigureCodeLabel) => string) {
    leaveSerial()
    const seen = JSON.stringify(form.value)
    const [areHazardsKnown] = await Promise.all([
      hazards.ensure(),
      latest.ensure(),
      listedUnit.ensure(),
    ])
    if (!form.value.contacts) await Promise.all([contactList.ensure(), ensureCompany()])
    await nextTick()
    if (JSON.stringify(form.value) !== seen) return void showToast('标签信息已更新，请核对！')
    if (!areHazardsKnown || !fields.isWellFormed()) return undefined
    // The printer ticks the dictionary's names; a catalogue may word them differently.
    const chosen = joinChosen(hazards.value.value!, form.value.features.split(','))
    const label = {
      ...form.value,
      features: chosen.codes,
      featuresName: chosen.names,
      companyId: unit.value?.companyId ?? '',
      figureCode: figureCode.value,
    }
    return fields.check(() => validate(label)) ? label : undefined
  }

  const { shown, isPreviewing, tagFrom, preview, printDone } = useLabelPreview()
  /** What was sent for this package. The server may have stored it although its reply was lost. */
  let sent: FigureCodeLabel[] = []

  /**
   * Returns whether a label may be stored under its code. If another package has it, the label gets
   * the next serial, which the keeper then checks.
   */
  async function mayStore({ figureCode, serialNumber }: FigureCodeLabel): Promise<boolean> {
    const reply = await send(() => getFigureCodeInfo({ figureCode }), { loading: '加载中...' })
    if (!reply?.data) return !!reply
    if (figureCode === shown.value?.figureCode) return confirmReprint()
    const { id: owner, weight, printNumber } = reply.data
    const isSent = (one: FigureCodeLabel) =>
      one.figureCode === figureCode && Number(one.weight) === Number(weight)
    if (sameId(owner, id) || (!printNumber && sent.some(isSent))) return true

    await latest.reload()
    const newest = latest.value.value?.serialNumber ?? ''
    setSerial(nextSerial(newest > serialNumber ? newest : serialNumber), replace)
    const next = form.value.serialNumber
    if (next) showToast(`顺序码${serialNumber}已被使用，已更正为${next}，请核对！`)
    return false
  }

  const { submit: print, isBusy: isPrinting } = useSubmit(async () => {
    const label = await validLabel(validateForPrint)
    if (!label || !(await mayStore(label))) return
    sent.push(label)
    const reply = await send(() => addFigureCodeLabel(label), { loading: '正在提交中...' })
    refreshPages()
    if (reply) preview(label)
  })

  /** Steps to the next package of the same waste. */
  function goOn() {
    isPreviewing.value = false
    shown.value = undefined
    sent = []
    setSerial(nextSerial(form.value.serialNumber), replace)
  }

  async function backToList() {
    isPreviewing.value = false
    await returnTo(lists[type])
  }

  const leaveLater = useLeaveLater()
  const { submit: save, isBusy: isSaving } = useSubmit(async () => {
    const label = await validLabel(validateForSave)
    if (!label) return
    const isNewCode = label.figureCode !== stored.value?.figureCode
    if (isNewCode && !(await mayStore(label))) return
    const done = isNewCode ? '修改成功，数字识别码已变更，请重新打印标签！' : '修改成功'
    const notices = { loading: '正在提交中...', done }
    const body = keepNulls(label, record?.record.value)
    if (!(await send(() => updateFigureCodeLabel(body), notices))) return
    return leaveLater(1500, () => {
      form.value = label
      mode.value = 'view'
      return record?.reload()
    })
  })

  return {
    type,
    mode,
    form,
    figureCode,
    hazards: computed(() => hazards.value.value ?? []),
    record,
    contacts: computed(() => contactList.value.value ?? []),
    fill,
    replace,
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

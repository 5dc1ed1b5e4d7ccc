import { computed, reactive, ref, shallowRef } from 'vue'
import {
  automatically,
  type Contract,
  type ContractFile,
  getContractDetails,
  getContractFileInfo,
  postContract,
  putContract,
} from '@/api/crm/crmContractApi'
import { getWasteType, getWasteTypeCode } from '@/api/warehouse/figureCodeLabelApi'
import type { AttachedFile } from '@/components/common/pictures/FileList.vue'
import { send } from '@/composables/send'
import { useFields } from '@/composables/useFields'
import { useLatest } from '@/composables/useLatest'
import { newRecord, useRecord } from '@/composables/useRecord'
import { useSideRequest } from '@/composables/useSideRequest'
import { useLeaveLater, useSubmit } from '@/composables/useSubmit'
import { useUploads } from '@/composables/useUploads'
import { showDialog, showToast } from '@/runtime/notices'
import { appStore } from '@/store/user'
import { Role } from '@/utils/roles'
import {
  fallbackCode,
  type FormMode,
  isModelType,
  loadedForm,
  mergeRecognised,
  newForm,
  noteContract,
  validateContract,
} from './contractForm'
import { type Catalogue, lineBody } from './wasteLines'

export type ContractEditor = ReturnType<typeof useContractForm>

function useCatalogue(isNeeded: boolean) {
  const categories = shallowRef<Catalogue['categories']>([])
  const refreshes = ref(0)
  useSideRequest(getWasteType, (reply) => (categories.value = reply.data ?? []), {
    parent: () => (isNeeded && refreshes.value) || undefined,
  })
  const codes = useSideRequest(getWasteTypeCode, (reply) => reply.data?.filter((one) => one.code), {
    when: () => isNeeded,
  })
  return {
    catalogue: computed(() => ({ categories: categories.value, codes: codes.value.value ?? [] })),
    ensureCodes: codes.ensure,
    refreshCategories: () => refreshes.value++,
  }
}

/** Loads, fills and saves a customer contract. */
export function useContractForm(mode: FormMode, id: () => string, onLoad: (c: Contract) => void) {
  const form = reactive(newForm())
  const tab = ref(0)
  const fileList = shallowRef<ContractFile[]>([])
  const isModelContract = computed(() => isModelType(form.contractObjectType))
  // A salesperson's contracts are their own.
  const needsSalesman = appStore.actingRole !== Role.salesperson
  const { catalogue, ensureCodes, refreshCategories } = useCatalogue(mode !== 'view')

  const record = useRecord<Contract>(
    () => (mode === 'add' ? newRecord({}) : id() && getContractDetails({ id: id() })),
    (contract) => {
      if (mode === 'add') return
      Object.assign(form, loadedForm(contract))
      fileList.value = contract.fileList ?? []
      onLoad(contract)
    },
  )

  const lacksCode = () => isModelContract.value && !form.contractCode
  const { submit: getContractCode } = useSubmit(async () => {
    const reply = lacksCode() && (await send(automatically))
    // The user may have typed a number or changed the type meanwhile.
    if (!reply || !lacksCode()) return
    form.contractCode = reply.contractCode || fallbackCode()
    // The number in the contract's own file may still replace it.
    fillIn({ contractCode: form.contractCode })
  })

  const uploads = useUploads()
  const uploaded = shallowRef<AttachedFile[]>([])

  /** A contract keeps one file: the newest upload, or else the one that is stored. */
  function setUploaded(files: AttachedFile[]) {
    uploaded.value = files
    fileList.value = files.length
      ? files.slice(-1).map(({ name, url }) => ({ imgUrl: url, imgName: name }))
      : (record.record.value?.fileList ?? [])
  }

  const fillIn = noteContract(form)
  const recognitions = ref(0)
  const readFile = useLatest(async (url: string) => {
    const request = async () =>
      (await Promise.all([getContractFileInfo({ url }), ensureCodes()]))[0]
    return (await send(request, { loading: '内容识别中...' }))?.data
  })

  async function recognise({ url }: { url: string }) {
    recognitions.value++
    const found = await readFile(url)
    recognitions.value--
    if (!found || !isModelContract.value) return
    mergeRecognised(form, found, catalogue.value, fillIn)
    await getContractCode()
  }

  async function isConfirmed() {
    if (mode !== 'add' || !isModelContract.value) return true
    if (!form.contractExtraServiceList.length) return true
    const question = { title: '温馨提示', text: '是否确认新增？', confirmText: '确认' }
    return (await showDialog(question)).confirm
  }

  const fields = useFields({
    stored: () => record.record.value,
  })
  const leaveLater = useLeaveLater()
  const { submit: save, isBusy } = useSubmit(async () => {
    if (!fields.isWellFormed()) return
    const error = validateContract(form, needsSalesman)
    if (error) tab.value = error.tab
    if (!fields.check(() => error?.message)) return
    if (!(await uploads.settled()) || !(await isConfirmed())) return

    const lines = form.utilizeDisposalWasteList.map((line) => lineBody(line, catalogue.value))
    const body = { ...form, utilizeDisposalWasteList: lines, fileList: fileList.value }
    const request = () =>
      mode === 'add' ? postContract(body) : putContract({ ...body, contractId: id() })
    if (!(await send(request, { loading: '提交中' }))) return
    showToast(mode === 'add' ? '新增合同成功' : '修改合同成功')
    return leaveLater(500)
  })

  // Recognition rewrites the form, so the user has to see its result before saving.
  const isFilling = computed(() => uploads.isUploading.value || recognitions.value > 0)
  const canSave = computed(() => record.isReady.value && !isBusy.value && !isFilling.value)

  return {
    mode,
    form,
    tab,
    record,
    isModelContract,
    needsSalesman,
    catalogue,
    refreshCategories,
    getContractCode,
    isWellFormed: fields.isWellFormed,
    fileList,
    uploaded,
    setUploaded,
    noteFields: fillIn.note,
    recognise,
    save,
    canSave,
  }
}

import { shallowRef, watch } from 'vue'
import { downLoadFile } from '@/api/download'
import {
  type ContractAttachment,
  deleteContractAttachment,
  type DriverInfo,
  getDriverInfo,
  type StaffContract,
  updateContractFile,
} from '@/api/fleet/driverInfoApi'
import { withQuery } from '@/api/request'
import { send } from '@/composables/send'
import { useSubmit } from '@/composables/useSubmit'
import { useUploads } from '@/composables/useUploads'
import { pickFiles } from '@/runtime/files'
import { showDialog, showLoading, showToast } from '@/runtime/notices'
import { type Id, sameId, textOf } from '@/utils/serverData'

const maxMegabytes = 30

interface Added extends Pick<StaffContract, 'contractId'> {
  file: ContractAttachment
  isSaved: boolean
}

/** Uploads, deletes and downloads the attachments of a staff member's contracts. */
export function useContractAttachments(staff: () => DriverInfo, reload: () => Promise<unknown>) {
  const uploads = useUploads()
  // Files stay here until a reloaded record holds them.
  const added = shallowRef<Added[]>([])
  watch(staff, () => (added.value = added.value.filter((one) => !one.isSaved)))

  const addedTo = (contract: StaffContract) =>
    added.value.filter((one) => sameId(one.contractId, contract.contractId))

  /** Replaces the contract's whole list, so new files are added to the one that the server has now. */
  async function replaceList(contract: StaffContract, own: Added[]) {
    const reply = await getDriverInfo(textOf(staff().id))
    const stored = reply.data?.contractList?.find((one) =>
      sameId(one.contractId, contract.contractId),
    )
    if (!stored) return { code: 500 }
    const list = stored.attachmentList ?? []
    const isListed = ({ file }: Added) => list.some(({ position }) => position === file.position)
    const attachmentList = [...list, ...own.filter((one) => !isListed(one)).map((one) => one.file)]
    return updateContractFile({ contractId: stored.contractId, attachmentList })
  }

  async function save(contract: StaffContract, done = '上传成功') {
    const own = addedTo(contract).filter((one) => !one.isSaved)
    if (!own.length) return
    const options = { loading: '正在上传', failed: '附件未保存，请重试' }
    if (!(await send(() => replaceList(contract, own), options))) return
    showToast(done)
    added.value = added.value.map((one) => (own.includes(one) ? { ...one, isSaved: true } : one))
    void reload()
  }

  async function upload(contract: StaffContract, picked: File[]) {
    const small = picked.filter((file) => file.size <= maxMegabytes * 1024 * 1024)
    const tooLarge = small.length < picked.length ? `文件大小不能超过${maxMegabytes}M` : ''
    if (!small.length) return showToast(tooLarge)

    const uploaded: ContractAttachment[] = []
    const closeMask = showLoading('正在上传')
    await Promise.all(
      small.map((file, at) =>
        uploads.upload(
          file,
          ({ fileName, url }) => (uploaded[at] = { name: fileName ?? file.name, position: url }),
          { original: true },
        ),
      ),
    ).finally(closeMask)

    const files = uploaded.filter(Boolean)
    if (!files.length) return
    const contractId = contract.contractId ?? null
    added.value = [...added.value, ...files.map((file) => ({ contractId, file, isSaved: false }))]
    const failed = picked.length - files.length
    await save(
      contract,
      failed ? `${files.length}个上传成功，${failed}个上传失败 ${tooLarge}` : undefined,
    )
  }

  async function remove(id: Id, name: string) {
    if (!(await showDialog({ text: `请确认是否删除附件【${name}】！` })).confirm) return
    const options = { loading: '正在删除...', done: '删除成功', failed: '删除失败' }
    if (await send(() => deleteContractAttachment({ id }), options)) await reload()
  }

  const { submit: removeOnce } = useSubmit(remove)
  // One after another, because each save replaces the list that it has read.
  let queue = Promise.resolve<unknown>(undefined)
  const inTurn = (work: () => Promise<unknown>) => (queue = queue.then(work, work))

  return {
    addedTo,
    async choose(contract: StaffContract) {
      const picked = await pickFiles({ count: 9 })
      if (picked.length) await inTurn(() => upload(contract, picked))
    },
    retry: (contract: StaffContract) => inTurn(() => save(contract)),
    remove: removeOnce,
    download({ name, position }: ContractAttachment) {
      const fileUrl = withQuery('/system/oss/downloadOss', { fileName: name, fileUrl: position })
      downLoadFile({ originalName: textOf(name), fileUrl })
    },
  }
}

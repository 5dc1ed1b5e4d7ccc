import { ref, shallowRef } from 'vue'
import { isRefusal } from '@/api/failures'
import { send } from '@/composables/send'
import { useSubmit } from '@/composables/useSubmit'
import { showDialog } from '@/runtime/notices'
import { type DisplayValue, orDash } from '@/utils/format'

interface Outcome<L> {
  accepted: L[] | null | undefined
  refused: unknown[] | null | undefined
}

/** Asks before a label leaves the scanned list, with the weight typed for it. */
export const confirmRemoval = async (figureCode: DisplayValue): Promise<boolean> =>
  (await showDialog({ text: `请确认是否移除【${orDash(figureCode)}】！` })).confirm

/** Sends each label that `AppScan` reads to the server's scanned list. */
export function useLabelScan<R extends { code: number }, L>(
  request: (codes: { figureCode: string }[]) => Promise<R>,
  read: (reply: R) => Outcome<L>,
) {
  const isScanning = ref(false)
  const scanList = shallowRef<L[]>([])

  /** A label that stays in view is read every second, but sent only once. */
  let lastRead = ''
  /** Labels in the order in which they were read. It is emptied when all are settled. */
  const waiting: string[] = []

  const requestSweep = (figureCode: string) =>
    request([{ figureCode }]).catch((failure: unknown) => {
      // A rejection is final; after a network failure the labels are sent when they are read again.
      if (!isRefusal(failure)) {
        lastRead = ''
        waiting.length = 0
      }
      throw failure
    })

  async function settle(figureCode: string) {
    const reply = await send(() => requestSweep(figureCode), { loading: '正在识别二维码内容' })
    if (!reply) return
    const { accepted, refused } = read(reply)
    scanList.value = refused?.length ? [] : (accepted ?? [])
    if (!refused?.length) return
    await showDialog({ title: '提示', text: '该二维码已出库，请勿重复扫码！', showCancel: false })
  }

  const { submit: settleAll } = useSubmit(async () => {
    for (const label of waiting) await settle(label)
    waiting.length = 0
  })

  function sweep(figureCode: string) {
    if (figureCode === lastRead || waiting.includes(figureCode)) return
    lastRead = figureCode
    waiting.push(figureCode)
    void settleAll()
  }

  function closeScan() {
    lastRead = ''
    scanList.value = []
    isScanning.value = false
  }

  return { isScanning, scanList, sweep, closeScan }
}

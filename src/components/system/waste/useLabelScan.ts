import { ref, shallowRef } from 'vue'
import { isRefusal, logUnexpected } from '@/api/failures'
import { send } from '@/composables/send'
import { isNoticeOpen, showDialog } from '@/runtime/notices'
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
  /** Labels that the server has not answered. */
  const waiting = new Set<string>()
  /** Those that it has answered while others were waiting. */
  const answered = new Set<string>()

  /** Returns false after a network failure. A rejection is final. */
  async function settle(figureCode: string): Promise<boolean> {
    let isLost = false
    const requestSweep = () =>
      request([{ figureCode }]).catch((failure: unknown) => {
        isLost = !isRefusal(failure)
        throw failure
      })
    const reply = await send(requestSweep, { loading: '正在识别二维码内容' })
    if (!reply) return !isLost
    const { accepted, refused } = read(reply)
    scanList.value = refused?.length ? [] : (accepted ?? [])
    if (refused?.length) {
      const text = '该二维码已出库，请勿重复扫码！'
      await showDialog({ title: '提示', text, showCancel: false })
    }
    return true
  }

  async function settleWaiting() {
    for (const label of waiting) {
      const isAnswered = await settle(label)
      waiting.delete(label)
      // The next read goes on with the others, and with this one last.
      if (!isAnswered) return void waiting.add(label)
      answered.add(label)
    }
    answered.clear()
  }

  let running: Promise<void> | undefined
  const settleAll = () =>
    (running ??= settleWaiting()
      .catch(logUnexpected)
      .finally(() => (running = undefined)))

  function sweep(figureCode: string) {
    if (figureCode !== lastRead && !answered.has(figureCode)) waiting.add(figureCode)
    lastRead = figureCode
    // The camera goes on behind a dialog, and each failure could open another one.
    if (waiting.size && !isNoticeOpen()) void settleAll()
  }

  /** Sends what is still waiting. Await it before the list reloads. */
  async function closeScan() {
    isScanning.value = false
    await running
    if (waiting.size) await settleAll()
    if (waiting.size) {
      const text = `${waiting.size}个标签可能未识别成功，请核对列表，缺少的请重新扫码！`
      await showDialog({ title: '提示', text, showCancel: false })
    }
    waiting.clear()
    answered.clear()
    lastRead = ''
    scanList.value = []
  }

  return { isScanning, scanList, sweep, closeScan }
}

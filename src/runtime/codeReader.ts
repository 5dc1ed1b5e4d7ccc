import type { BarcodeDetector, BarcodeFormat } from 'barcode-detector/ponyfill'
import { onMounted, onScopeDispose, type Ref, ref } from 'vue'
import { deskCall } from './deskCall'
import { onPageHide, onPageShow } from './pages'
import { hasDesk } from './phone'
import { wait } from './timers'

const formats: BarcodeFormat[] = [
  'qr_code',
  'code_128',
  'ean_13',
  'ean_8',
  'upc_a',
  'upc_e',
  'codabar',
  'code_39',
  'code_93',
  'itf',
]

/** Uses the browser's barcode detector if there is one, otherwise loads the bundled one. */
async function makeDetector(): Promise<BarcodeDetector> {
  const own = (globalThis as { BarcodeDetector?: typeof BarcodeDetector }).BarcodeDetector
  const known = (await own?.getSupportedFormats().catch(() => [])) ?? []
  if (own && known.includes('qr_code')) {
    return new own({ formats: formats.filter((format) => known.includes(format)) })
  }
  const [reader, wasm] = await Promise.all([
    import('barcode-detector/ponyfill'),
    import('zxing-wasm/reader/zxing_reader.wasm?url'),
  ])
  reader.prepareZXingModule({ overrides: { locateFile: () => wasm.default } })
  return new reader.BarcodeDetector({ formats })
}

/** `none`: no camera or no detector is available. */
export type CameraState = 'opening' | 'open' | 'none'

/**
 * Scans codes from the camera shown in `video`, and from the desk, while the component is mounted
 * and its page is on top. Pauses for `rest` ms after each code.
 */
export function useCodeReader(
  video: Readonly<Ref<HTMLVideoElement | null>>,
  onCode: (text: string) => void,
  rest = 0,
): { camera: Ref<CameraState> } {
  const camera = ref<CameraState>('opening')
  let running: AbortController | undefined
  let restsUntil = 0

  async function take(text: string, signal: AbortSignal): Promise<void> {
    while (Date.now() < restsUntil) await wait(restsUntil - Date.now())
    if (signal.aborted) return
    if (text) restsUntil = Date.now() + rest
    onCode(text)
  }

  async function readCamera(signal: AbortSignal): Promise<void> {
    const stream = await navigator.mediaDevices.getUserMedia({
      video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } },
    })
    const giveBack = () => stream.getTracks().forEach((track) => track.stop())
    const element = video.value
    if (signal.aborted || !element) return giveBack()
    signal.addEventListener('abort', giveBack)
    element.srcObject = stream
    await element.play()
    const detector = await makeDetector()
    camera.value = 'open'
    while (!signal.aborted) {
      if (!stream.active) throw new Error('the camera has gone')
      const [code] = Date.now() < restsUntil ? [] : await detector.detect(element)
      if (code) await take(code.rawValue, signal)
      await wait(100)
    }
  }

  async function readDesk(signal: AbortSignal): Promise<void> {
    while (!signal.aborted) {
      const { text } = await deskCall<{ text: string | null }>('code')
      if (text !== null) await take(text, signal)
      await wait(300)
    }
  }

  function start() {
    if (running) return
    const own = (running = new AbortController())
    camera.value = 'opening'
    readCamera(own.signal).catch((error: unknown) => {
      if (own.signal.aborted) return
      console.warn('camera', error)
      camera.value = 'none'
    })
    if (hasDesk()) readDesk(own.signal).catch((error: unknown) => console.warn('desk', error))
  }

  function stop() {
    running?.abort()
    running = undefined
  }

  onMounted(start)
  onPageShow(start)
  onPageHide(stop)
  onScopeDispose(stop)
  return { camera }
}

/*
 * Holds the state of a simulated Bluetooth radio, label printer and scale, and keeps the labels
 * printed on it. The desk alters the state through `change`, which raises the version and wakes
 * the phones waiting in the long poll. Print jobs read the printer's fault from the same state.
 */
import type { DeskDevices } from '../../../src/runtime/deskRadio'
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import { onReset, type Values, when } from '../core/engine'
import { keepFile } from '../core/files'
import { readJob } from '../core/printer'

export interface PrintedLabel {
  id: number
  time: string
  copies: number
  width: number
  height: number
  picture: string
  texts: string[]
}

const atStart = (): DeskDevices => ({
  isBluetoothOn: true,
  printer: { isOn: true, fault: '' },
  scale: { isOn: true, weight: 1250.5 },
})

let devices = atStart()
let labels: PrintedLabel[] = []
let version = 1
const waiting: (() => void)[] = []

/**
 * `splice(0)` empties the list while handing over its resolvers, so a later change does not call
 * them again. Resolvers whose poll has already timed out are harmless, as settling a promise twice
 * does nothing.
 */
function change(next: DeskDevices): void {
  devices = next
  version++
  for (const tell of waiting.splice(0)) tell()
}

// Resetting through `change` keeps the version rising, so waiting phones also learn of the reset.
onReset(() => {
  labels = []
  change(atStart())
})

/** Returns the printer's replies to a job, in order. */
function print({ job, texts }: Values): string[] {
  const reply = (printMsg: string) => JSON.stringify({ taskid: '1', printMsg })
  if (devices.printer.fault === 'paper') return [reply('2')]
  const printed = readJob(Buffer.from(String(job), 'base64'))
  if (!printed) return [reply('9')]
  if (devices.printer.fault === 'broken') return [reply('77'), reply('5')]
  const { picture, ...page } = printed
  labels.unshift({
    ...page,
    id: labels.length + 1,
    time: when(),
    picture: keepFile(picture, 'image/png', '.png'),
    texts: texts as string[],
  })
  return [reply('77'), reply('0')]
}

export default function deviceArea(_: Api, desk: Desk): void {
  // Long poll: the phone sends its known version and waits for the next change.
  desk.get('phone/devices', async ({ since }) => {
    // A first call without `since` gives NaN, which equals no version, and is answered at once.
    if (Number(since) === version) {
      await new Promise<void>((resolve) => {
        waiting.push(resolve)
        // After 20 seconds the poll returns the unchanged state; `unref` keeps this timer from
        // holding the process open.
        setTimeout(resolve, 20000).unref()
      })
    }
    return { ...devices, version }
  })
  desk.post('phone/print', print)

  desk.get('devices', () => ({ ...devices, labels }))
  desk.codes('已打印的标签', () =>
    labels.flatMap(({ id, texts }) => {
      // A text of exactly 37 word characters counts as the label's code; labels without one are
      // left out.
      const code = texts.find((text) => /^\w{37}$/.test(text))
      return code ? [{ name: `第${id}张 ${texts[0]}`, code }] : []
    }),
  )
  desk.post('devices', ({ isBluetoothOn, printer, scale }) =>
    change({
      isBluetoothOn: (isBluetoothOn as boolean | undefined) ?? devices.isBluetoothOn,
      printer: { ...devices.printer, ...(printer as object) },
      scale: { ...devices.scale, ...(scale as object) },
    }),
  )
}

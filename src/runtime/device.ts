import { openInBrowser } from './browserPhone'
import { hasDesk, thePhone } from './phone'

export async function writeClipboard(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    const field = document.createElement('textarea')
    field.value = text
    field.style.position = 'fixed'
    field.style.opacity = '0'
    document.body.append(field)
    field.select()
    const isCopied = document.execCommand('copy')
    field.remove()
    return isCopied
  }
}

export async function dial(number: string): Promise<void> {
  const uri = `tel:${number.replace(/[^\d+*#]/g, '')}`
  await (hasDesk() ? (await thePhone()).openUri(uri) : openInBrowser(uri))
}

/** Opens a URI in another app. Returns false when no app handles it. */
export async function openApp(uri: string): Promise<boolean> {
  return (await thePhone()).openUri(uri)
}

export function vibrate(ms = 100): void {
  navigator.vibrate?.(ms)
}

/** Plays a short scanner beep. */
export function beep(): void {
  const audio = new AudioContext()
  const tone = audio.createOscillator()
  tone.frequency.value = 1800
  tone.connect(audio.destination)
  tone.onended = () => void audio.close()
  tone.start()
  tone.stop(audio.currentTime + 0.12)
}

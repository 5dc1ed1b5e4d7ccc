import { markRaw, ref, shallowReactive, shallowRef } from 'vue'

/**
 * Notices: toast, blocking mask, dialog and action sheet, at most one of each at a time.
 * `NoticeHost` renders them above every page.
 */

export type ToastIcon = 'none' | 'success' | 'error'

export interface ToastOptions {
  icon?: ToastIcon
  ms?: number
}

export const toast = shallowRef<{ text: string; icon: ToastIcon }>()
let toastTimer: ReturnType<typeof setTimeout> | undefined

/** Shows a toast and closes the open mask. Later masks do not hide it. */
export function showToast(text: string, options: ToastOptions = {}): void {
  hideLoading()
  if (!text) return
  clearTimeout(toastTimer)
  toast.value = { text: String(text), icon: options.icon ?? 'none' }
  toastTimer = setTimeout(() => (toast.value = undefined), options.ms ?? 1500)
}

export function hideToast(): void {
  toast.value = undefined
}

export const mask = shallowRef<{ text: string }>()

/**
 * Blocks the screen, invisibly when `text` is empty. The returned function closes this mask, never
 * a later one.
 */
export function showLoading(text = '加载中...'): () => void {
  const own = { text }
  mask.value = own
  return () => {
    if (mask.value === own) mask.value = undefined
  }
}

/** Closes the open mask, whoever opened it. */
export function hideLoading(): void {
  mask.value = undefined
}

export interface DialogOptions {
  title?: string
  text: string
  confirmText?: string
  cancelText?: string
  confirmColor?: string
  cancelColor?: string
  showCancel?: boolean
}

export interface DialogOutcome {
  confirm: boolean
  cancel: boolean
}

interface Waiting<O, T> {
  options: O
  answer: (outcome: T) => void
}

const dialogs = shallowReactive<Waiting<DialogOptions, DialogOutcome>[]>([])
export const openDialogs: readonly Waiting<DialogOptions, DialogOutcome>[] = dialogs

/** Shows a dialog; a second one waits until the first closes. */
export function showDialog(options: DialogOptions): Promise<DialogOutcome> {
  return new Promise((resolve) => {
    const entry = markRaw({
      options,
      answer(outcome: DialogOutcome) {
        const at = dialogs.indexOf(entry)
        if (at < 0) return
        dialogs.splice(at, 1)
        resolve(outcome)
      },
    })
    dialogs.push(entry)
  })
}

export interface SheetOptions {
  title?: string
  choices: readonly string[]
}

export const sheet = shallowRef<Waiting<SheetOptions, number>>()

/** Resolves with the chosen index, or -1 when dismissed. */
export function showSheet(options: SheetOptions): Promise<number> {
  sheet.value?.answer(-1)
  return new Promise((resolve) => {
    sheet.value = {
      options,
      answer(index) {
        sheet.value = undefined
        resolve(index)
      },
    }
  })
}

/** Returns true when a notice is open that the back key would close. */
export const isNoticeOpen = () => !!(openDialogs[0] ?? sheet.value ?? preview.value)

/**
 * Handles the back key before the page sees it. Back is ignored under a mask, because leaving
 * during a save would hide its result.
 */
export function dismissNotice(): boolean {
  const open = openDialogs[0]
  if (open) {
    if (open.options.showCancel !== false) open.answer({ confirm: false, cancel: true })
    return true
  }
  if (mask.value) return true
  if (sheet.value) {
    sheet.value.answer(-1)
    return true
  }
  const isPreviewing = preview.value !== undefined
  preview.value = undefined
  return isPreviewing
}

export const preview = ref<{ urls: string[]; index: number }>()

/** Shows pictures full screen; a long press or the button saves the current one. */
export function showPictures(urls: string[], index = 0): void {
  preview.value = { urls, index: Math.max(0, index) }
}

import type { DisplayValue } from '@/utils/format'

/** theme: done; warn: waiting; danger: refused; info: in progress; plain: neutral or closed. */
export type Tone = 'theme' | 'warn' | 'danger' | 'info' | 'plain'

export interface StatusState {
  text: string
  tone: Tone
}

/** The text and tone of each status code. The key "*" covers every other code, and none. */
export type StatusStates = Readonly<Record<string, StatusState | undefined>>

export const stateOf = (states: StatusStates, status: DisplayValue): StatusState | undefined =>
  states[String(status ?? '')] ?? states['*']

/** Builds a state table from dictionary options. Codes without a tone get `otherTone`. */
export const dictStates = (
  options: readonly { text: string; value: string | number }[],
  tones: Readonly<Record<string, Tone>>,
  otherTone: Tone = 'warn',
): StatusStates =>
  Object.fromEntries(
    options.map(({ text, value }) => [value, { text, tone: tones[value] ?? otherTone }]),
  )

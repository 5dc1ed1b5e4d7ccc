import type { DisplayValue } from '@/utils/format'
import { figureCodeParts } from './figureCodeParts'

export interface InfoLine {
  label: string
  value?: DisplayValue
  /** Left out when the value is missing. */
  unit?: string | null | undefined
  /** Adds a button that copies the value. */
  copies?: boolean
  /** Puts a long text under its label and keeps its line breaks. */
  stacked?: boolean
  /** Turns the value into a link. */
  onTap?: (() => unknown) | undefined
}

/** Falsy entries are skipped, so a conditional line is `isShown && { … }`. */
export type InfoLines = readonly (InfoLine | false | '' | 0 | null | undefined)[]

export const shownLines = (lines: InfoLines = []): InfoLine[] => lines.filter((line) => !!line)

/** Returns true for a line that is only a label and a text beside it. */
export const isPlainText = ({ value, copies, stacked, onTap }: InfoLine): boolean =>
  !copies && !stacked && !onTap && !figureCodeParts(value)

/** Longer labels have a line of their own, or wrap. */
const longestLabel = 10

/** Returns the width of a column that holds the labels. Chinese characters are 1 em wide. */
export function labelColumn(lines: readonly InfoLine[]): string {
  const widths = lines.map(({ label }) => label.length - (label.match(/[ -~]/g)?.length ?? 0) * 0.4)
  return `${Math.max(4, ...widths.filter((width) => width <= longestLabel))}em`
}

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

const longestLabel = 10

/** Returns the label's width in em. Chinese characters are 1 em wide. */
const widthOf = ({ label }: InfoLine) => label.length - (label.match(/[ -~]/g)?.length ?? 0) * 0.4

/** Puts each value with a long label under it, or all values of the card would get narrow. */
export const stackLong = (lines: readonly InfoLine[]): InfoLine[] =>
  lines.map((line) => (widthOf(line) > longestLabel ? { ...line, stacked: true } : line))

/** Returns the width of a column that holds all but the long labels. */
export const labelColumn = (lines: readonly InfoLine[]): string =>
  `${Math.max(4, ...lines.map(widthOf).filter((width) => width <= longestLabel))}em`

import { looselyEqual } from './common'
import { isMissing } from './serverData'

/** A picker option; extra fields are preserved. */
export interface PickOption {
  text: string
  /** A second line under the text, such as an address. */
  caption?: string | undefined
  value?: string | number | boolean | null | undefined
}

/**
 * Matches the keyword literally, treating half- and full-width brackets alike, and also as a
 * pattern.
 */
export function matchesKeyword(given: string | number | undefined, keyword: string): boolean {
  // Servers send some codes as numbers.
  const text = String(given ?? '')
  if (text.normalize('NFKC').includes(keyword.normalize('NFKC'))) return true
  try {
    return new RegExp(keyword).test(text)
  } catch {
    return false
  }
}

/** The texts that occur more than once, so that a list can tell their rows apart. */
export const repeatedTexts = (texts: readonly unknown[]): Set<unknown> =>
  new Set(texts.filter((text, at) => texts.indexOf(text) !== at))

export const searchOptions = <T extends PickOption>(options: readonly T[], keyword: string): T[] =>
  options.filter((option) => matchesKeyword(option.text, keyword))

export const optionOf = <T extends PickOption>(
  options: readonly T[],
  value: unknown,
): T | undefined =>
  isMissing(value) ? undefined : options.find((option) => looselyEqual(option.value, value))

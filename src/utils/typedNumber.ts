export interface NumberFormat {
  /** Whole numbers only. */
  whole?: boolean | undefined
  /** Allows a leading minus. */
  signed?: boolean | undefined
  /** Most decimals allowed. */
  decimals?: number | undefined
}

export const malformed = '请输入正确的数字！'

const grouped = /^-?[1-9]\d*(,\d{3})+(\.\d*)?$/

/**
 * Returns an input filter that converts full-width digits and Chinese points, and drops thousands
 * separators once their three digits are there. Any other character stays and makes the number
 * invalid, since dropping it would turn "1e3" into 13 and "0,5" into 5.
 */
export function numberFilter(): (input: string) => string {
  let previous = ''
  return (input) => {
    let typed = input.normalize('NFKC').trim().replaceAll('。', '.')
    // A fourth digit shows that the comma just dropped was no separator: "1,2345" is not 12345.
    const followsGroup =
      grouped.test(previous) && typed.slice(0, -1) === previous.replaceAll(',', '')
    if (followsGroup && /\d$/.test(typed)) typed = previous + typed.slice(-1)
    previous = typed
    return grouped.test(typed) ? typed.replaceAll(',', '') : typed
  }
}

/** Drops the trailing zeros of a fraction: "8.6000" is "8.6" and "2.0" is "2". */
export const unpadded = (text: string): string =>
  /^-?\d+\.\d+$/.test(text) ? text.replace(/\.?0+$/, '') : text

/** Returns true for an unsigned number with at most `decimals` decimals, not counting padding. */
export const fitsDecimals = (text: string, decimals: number): boolean =>
  new RegExp(`^\\d+(\\.\\d{1,${decimals}})?$`).test(unpadded(text))

/** Returns why the text cannot be a number of this format, or "". An unfinished "5." passes. */
export function validateNumber(
  text: string,
  { whole, signed, decimals }: NumberFormat = {},
): string {
  const [, sign, fraction = ''] = /^(-?)\d*(?:\.(\d*?)0*)?$/.exec(text) ?? []
  if (sign === undefined) return malformed
  if (sign && !signed) return '不能输入负数！'
  if (whole && fraction) return '请输入整数！'
  return fraction.length > (decimals ?? Infinity) ? `最多保留${decimals}位小数！` : ''
}

/** Completes an unfinished number: "5." is "5", ".5" is "0.5", and "." or "-" is empty. */
export const completeNumber = (text: string): string =>
  /\d/.test(text) ? text.replace(/\.$/, '').replace(/^(-?)\./, '$10.') : ''

export interface NumberFormat {
  /** Whole numbers only. */
  whole?: boolean | undefined
  /** Allows a leading minus. */
  signed?: boolean | undefined
  /** Most decimals allowed. */
  decimals?: number | undefined
}

/**
 * Converts full-width digits, Chinese points and thousands separators. No other character is
 * dropped, since that would turn "1e3" into 13.
 */
export const normalizeNumber = (typed: string): string =>
  typed
    .normalize('NFKC')
    .trim()
    .replace(/(?<=\d),(?=\d{3}(\D|$))/g, '')
    .replace(/[。,]/g, '.')

/** Returns why the text cannot be a number of this format, or "". An unfinished "5." passes. */
export function numberError(text: string, { whole, signed, decimals }: NumberFormat = {}): string {
  const [, sign, fraction = ''] = /^(-?)\d*(?:\.(\d*))?$/.exec(text) ?? []
  if (sign === undefined) return '请输入正确的数字！'
  if (sign && !signed) return '不能输入负数！'
  if (whole && fraction) return '请输入整数！'
  return fraction.length > (decimals ?? Infinity) ? `最多保留${decimals}位小数！` : ''
}

/** Completes an unfinished number: "5." is "5", ".5" is "0.5", and "." or "-" is empty. */
export const completeNumber = (text: string): string =>
  /\d/.test(text) ? text.replace(/\.$/, '').replace(/^(-?)\./, '$10.') : ''

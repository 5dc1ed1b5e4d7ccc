/**
 * What of a typing belongs to a number: digits, one point, and a minus in front where it may be
 * below zero. Chinese keyboards write the point and the digits in their own forms.
 *
 * A whole number keeps its point and takes no digit after it: dropping the point would turn a typed
 * 1.5 into 15.
 */
export function numberTyped(
  typed: string,
  { whole = false, signed = false }: { whole?: boolean; signed?: boolean } = {},
): string {
  const plain = typed.normalize('NFKC').replace(/(?<=\d),(?=\d{3}(\D|$))/g, '')
  const sign = signed && plain.trimStart().startsWith('-') ? '-' : ''
  const [first = '', ...rest] = plain
    .replace(/[。,]/g, '.')
    .replace(/[^\d.]/g, '')
    .split('.')
  if (!rest.length) return sign + first
  return `${sign}${first}.${whole ? '' : rest.join('')}`
}

import { exact } from '@/utils/decimal'

/** What is wrong with a typed number of containers, or nothing. */
export function packQuantityFault(typed: string): string {
  if (exact(typed).lte(0)) return '包装数量必须大于零！'
  return /^[1-9]\d*$/.test(typed) ? '' : '包装数量为整数！'
}

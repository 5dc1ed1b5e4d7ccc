import { exact } from '@/utils/decimal'

/** Returns the error message for a typed number of containers, or "". */
export function packQuantityFault(typed: string): string {
  if (exact(typed).lte(0)) return '包装数量必须大于零！'
  return /^[1-9]\d*$/.test(typed) ? '' : '包装数量为整数！'
}

export const stamps = {
  pending: { text: '待处理', file: 'daichuli@2x.png' },
  review: { text: '审核中', file: 'shenhezhong@2x.png' },
  passed: { text: '已通过', file: 'yitongguo@2x.png' },
  completed: { text: '已完成', file: 'yiwancheng@2x.png' },
  rejected: { text: '已驳回', file: 'yibohui@2x.png' },
  withdrawn: { text: '已撤回', file: 'yichehui@2x.png' },
  voided: { text: '已作废', file: 'yizuofei.png' },
}

export type Stamp = keyof typeof stamps

/**
 * Returns the stamp for approvals with one passed code, "YBH" for rejected, and one fallback stamp.
 */
export function stampByCode(status: unknown, passed: string, other: Stamp = 'pending'): Stamp {
  if (status === passed) return 'passed'
  return status === 'YBH' ? 'rejected' : other
}

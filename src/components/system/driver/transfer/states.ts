/*
 * Pairs status codes with the text and tone to display, in one table for pickups and one for
 * hauls.
 */
import type { StatusStates } from '@/components/common/display/status'

export const pickupStates: StatusStates = {
  YDJ: { text: '预登记', tone: 'plain' },
  YL: { text: '待拉运', tone: 'warn' },
  YS: { text: '运输中', tone: 'warn' },
  DRK: { text: '待入库', tone: 'info' },
  YQR: { text: '已入库', tone: 'theme' },
}

export const haulStates: StatusStates = {
  YS: { text: '进行中', tone: 'warn' },
  '*': { text: '已完成', tone: 'theme' },
}

export interface AlarmKind {
  text: string
  /** The code used to request the alarm's count and messages. */
  type: string
}

const kinds = (list: Record<string, string>): AlarmKind[] =>
  Object.entries(list).map(([text, type]) => ({ text, type }))

const producer = kinds({
  超量贮存告警: 'CLZC',
  超期贮存告警: 'CQZC',
  质量偏移异常告警: 'ZLPY',
  付款超期告警: 'HKYQ',
  流程异常告警: 'LCYC',
  其他告警: 'QTYC',
})

// These have no code; their counts come by label.
const warehouse = kinds({
  未完成签收告警: ' ',
  超期贮存告警: ' ',
  预设贮存量告警: ' ',
  出入库操作进度超期告警: ' ',
  联单状态异常告警: ' ',
  物联网设备连接异常告警: ' ',
  端口对接国家系统异常告警: ' ',
})

const leader = kinds({
  油桶满量告警: 'YTMY',
  证件到期告警: 'ZJGJ',
  合同到期告警: 'HTDQ',
  个税累计预警: 'personalTax',
})

const specialLeader = kinds({
  合同到期告警: 'HTDQ',
  回款逾期告警: 'HKYQ',
  客户流失预警: 'KHLS',
  业务员跑单预警: 'DDCS',
})

/** Returns the alarm kinds shown on a home page. */
export function alarmKinds(type: string, isLeader: boolean, isSpecial: boolean): AlarmKind[] {
  if (type === 'CKGLY') return warehouse
  if (!isLeader) return producer
  return isSpecial ? specialLeader : leader
}

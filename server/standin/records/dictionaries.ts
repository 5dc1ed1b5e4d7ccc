/*
 * Answers a dictionary request with a list of code and text entries, taken from compact strings or
 * from ready-made objects. `dictionary` looks in `special` first and parses the string in `lists`
 * only when nothing is found there. Spaces separate the pairs and a colon separates code from
 * text, so neither may occur inside a text.
 */
import type { DictEntry } from '../../../src/api/dictApi'

/** "CODE:text" pairs; a text alone is its own code. */
const lists: Record<string, string> = {
  account_type: 'DC:废铅蓄电池 FY:废矿物油 ZHWF:综合危废',
  apply_item: '1:撤回转运 2:延期转运',
  battery_type: '1:动力电池 2:启动电池 3:储能电池',
  car_type: 'PHC:普货车 WHC:危货车',
  container_name: '1:吨袋 2:铁桶 3:塑料桶 4:托盘',
  crm_client_level: 'A:A级 B:B级 C:C级',
  crm_client_sales_method: '1:直销 2:渠道',
  crm_client_source_type: '1:自主开发 2:客户介绍 3:平台分配',
  crm_client_status: '0:尚未合作 1:已合作 2:长期合作',
  crm_contract_objiec_type:
    '11:工业企业 12:汽修单位 13:医疗机构 14:实验室 15:科研院校 16:其他产废单位 1:处置单位 2:运输单位 3:供应商',
  crm_contract_type_list: '1:处置合同 2:运输合同 3:增值服务合同',
  crm_visit_form: '1:上门拜访 2:电话拜访 3:微信沟通',
  crm_visit_purpose: '0:客情维系 1:合同签订 2:业务服务 3:培训',
  customer_star_rating: '1:一星 2:二星 3:三星 4:四星 5:五星',
  cz_waste_the: 'WFRC:危废入仓 ZXLYCZ:自行利用处置 WWLYCZ:委外利用处置',
  hs_waste_the: 'WFRC:危废入仓 ZXLYCZ:自行利用处置 WWLYCZ:委外利用处置',
  emergency_measure: '泄漏时用沙土吸附并收集 着火时用干粉灭火器扑救 接触皮肤后用清水冲洗15分钟',
  feedback_center_order: '1:一般 2:紧急 3:非常紧急',
  feedback_center_type: '1:系统问题 2:数据问题 3:建议',
  inspect_report_type: '1:入厂检测 2:出厂检测',
  invoice_type: '1:增值税专用发票 2:增值税普通发票',
  my_message_type:
    'all:全部 RKGBD:磅单 JSD:结算单 CKSQ:出库申请 RYZJLQ:人员证件 CLZJLQ:车辆证件 CLWH:车辆维护',
  oil_capacity: '180:180升 200:200升 1000:1000升',
  oil_drum_log_type: '1:安装 2:巡检 3:维修 4:更换电池',
  out_initiate_state: '',
  packag_material: '1:塑料 2:金属 3:编织袋',
  personnel_type: '1:押运员 2:随车人员 3:危货驾驶员兼押运员 4:危货车驾驶员 5:普货车驾驶员',
  rk_js_status: 'WTS:待推送 SPZ:审批中 DQR:待确认 YQR:已确认 YBH:已驳回 YCH:已撤回 YWC:已完成',
  send_car_status: 'DPC:待派车 YPC:已派车',
  social_source_battery_type: '',
  social_source_oil_type: 'FJY:废机油 FYYY:废液压油 FCLY:废齿轮油',
  transport_pack_type: '1:桶装 2:袋装 3:其他 4:散装',
  types_of_waste_produced: 'HW08:废矿物油 HW31:含铅废物 HW49:其他废物',
  volume_code: '1:50升 2:200升 3:1立方米',
  warn_rule_type:
    'CQZC:超期贮存 CLZC:超量贮存 RYZJLQ:人员证件 CLZJLQ:车辆证件 CLWH:车辆维护 RKGBD:磅单 JSD:结算单 CKSQ:出库申请',
  waste_features: 'FS:腐蚀性 DX:毒性 YR:易燃 FY:反应性',
  waste_pattern: '固态 液态 半固态 气态',
  waste_the: 'WFRC:危废入仓 ZXLYCZ:自行利用处置 WWLYCZ:委外利用处置',
  zhwf_type: 'sys:实验室 gy:工业企业 yl:医疗机构 qx:汽修企业',
  hs_unit_name_dc: '中再资源再生利用有限公司 唐山环科 保定金铅再生 天津东海铅业有限公司',
  hs_unit_name_fy: '沧州绿能油品 燕山再生油品有限公司',
}

/** Entries with more fields than a code and a text. */
const special: Record<string, DictEntry[]> = {
  out_initiate_state: [
    { dictLabel: '待审批', dictValue: 'WTS', remark: 'SPZ' },
    { dictLabel: '已发起', dictValue: 'YFQ', remark: 'SPZ' },
    { dictLabel: '审批中', dictValue: 'SPZ', remark: 'SPZ' },
    { dictLabel: '审批中', dictValue: 'SBZ', remark: 'SPZ' },
    { dictLabel: '已转签', dictValue: 'ZQ', remark: 'SPZ' },
    { dictLabel: '已同意', dictValue: 'TY', remark: 'YWC' },
    { dictLabel: '已确认', dictValue: 'YQR', remark: 'YWC' },
    { dictLabel: '已通过', dictValue: 'YTG', remark: 'YWC' },
    { dictLabel: '已完成', dictValue: 'YWC', remark: 'YWC' },
    { dictLabel: '已驳回', dictValue: 'YBH', remark: 'YBH' },
    { dictLabel: '已驳回', dictValue: 'BH', remark: 'YBH' },
    { dictLabel: '已撤回', dictValue: 'YCH', remark: 'YCH' },
    { dictLabel: '已撤回', dictValue: 'CH', remark: 'YCH' },
    { dictLabel: '已作废', dictValue: 'YZF', remark: 'YZF' },
  ],
  social_source_battery_type: [
    { dictLabel: '动力电池', dictValue: 'DLDC' },
    { dictLabel: '启动电池', dictValue: 'QDDC' },
    { dictLabel: '储能电池', dictValue: 'CNDC' },
    { dictLabel: '散装极板', dictValue: 'SZJB', dictSign: 'GJ' },
    { dictLabel: '其他类型', dictValue: 'QTLX' },
  ],
}

/**
 * The second default serves a pair without a colon: "固态" becomes code and text alike, while "1:一星"
 * gives code "1" and text "一星". Only the first two parts are kept, so a further colon would cut
 * the text short.
 */
function entry(pair: string): DictEntry {
  const [dictValue = '', dictLabel = dictValue] = pair.split(':')
  // A plain entry repeats its code as `remark`. The entries of `out_initiate_state` use that field
  // to group codes under a common state instead, so that "SBZ" and "SPZ" both have "SPZ".
  return { dictLabel, dictValue, remark: dictValue }
}

export function dictionary(type: string): DictEntry[] {
  // `filter(Boolean)` drops the empty string that splitting "" yields, so a type found in neither
  // record gives an empty list and not one blank entry. Entries from `lists` are built anew on
  // each call, but a list from `special` is the shared array itself, which a caller must not
  // change.
  return special[type] ?? (lists[type] ?? '').split(' ').filter(Boolean).map(entry)
}

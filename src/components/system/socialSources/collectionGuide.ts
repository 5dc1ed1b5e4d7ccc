import { Role } from '@/utils/roles'
const stepsOf = (entry: string) => [
  '若当前门店未采集名片，请填写【门店信息登记】进行打印。若已采集，可忽略步骤1。',
  '每天发车前，请您如实填写车辆检查。否则无法登记门店收货信息。',
  `需确定“今日入库仓库”，无误后可点击【${entry}】入口或下方【扫一扫】快捷入口扫描门店名片进行收货登记。`,
  `通过【${entry}】提交订单并付款给门店。抵达仓库后，您可在【仓库入库】进行一键确认到厂。`,
  '货物到厂后，仓库将进行入库签收 ，并推送过磅单、结算单至您的账户，请通过【我的】-【过磅单列表】/【结算单列表】确认订单信息，便于后续结算。',
]

/** Returns a collector's steps from store to settlement, with the menu names of the role. */
export const guideSteps = (role: string): string[] =>
  stepsOf(role === Role.oilCollector ? '门店收油' : '门店收货').map(
    (text, at) => `步骤${at + 1}：${text}`,
  )

export interface GuidePart {
  text: string
  kind: 'step' | 'menu' | 'plain'
}

/** Splits a step into its number, menu names and plain text. */
export const highlightText = (step: string): GuidePart[] =>
  step
    .split(/(^步骤\d+：|【[^】]*】)/)
    .filter(Boolean)
    .map((text) => ({
      text,
      kind: text.startsWith('【') ? 'menu' : /^步骤\d+：$/.test(text) ? 'step' : 'plain',
    }))

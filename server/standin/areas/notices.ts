import type { NoticeDetails } from '../../../src/api/home/noticeApi'
import type { Api } from '../core/api'
import { page, refuse, table, when } from '../core/engine'

type Seed = [title: string, text: string, more?: string]

const seeds: Seed[] = [
  [
    '关于冬季危险废物运输安全的通知',
    '近期气温下降，部分路段出现结冰。请各收集司机出车前检查灭火器、防滑链与轮胎气压，并确保证件随车。',
    '<h3>出车前</h3><ul><li>灭火器在有效期内，压力表指针位于绿区</li><li>防滑链随车，轮胎花纹深度不小于 3 毫米</li><li>驾驶证、从业资格证、道路运输证随车</li></ul><h3>行驶中</h3><p>结冰路段时速不超过 <strong>30 公里</strong>，与前车保持 100 米以上距离。遇大雾或暴雪请就近停靠，并告知调度。</p><table><tbody><tr><th>情形</th><th>联系人</th></tr><tr><td>车辆故障</td><td>调度室 张帆</td></tr><tr><td>泄漏、事故</td><td>安全部 秦峰</td></tr></tbody></table>',
  ],
  ['废铅蓄电池入库价格调整说明', '自下周一起执行新的入库价格，具体以“今日价格”为准。'],
  ['城北中转仓盘点期间暂停入库', '盘点当日 8:00 至 14:00 暂停入库，请提前安排车辆至城南中转仓。'],
  [
    '电子联单填写常见错误汇总',
    '重量单位、废物代码与包装方式是退单的三个主要原因，请在提交前核对。',
  ],
  ['危险废物标签更换为新版二维码标签', '旧版标签可使用至本月底，之后入库须粘贴新版标签。'],
  ['APP 1.2.9 版本更新说明', '优化了弱网环境下的提交与图片上传，请及时更新。'],
  ['关于开展应急演练的通知', '本次演练内容为废矿物油泄漏处置，请全体收集司机与仓库人员参加。'],
  ['节假日值班安排', '节假日期间各中转仓正常收货，业务咨询请联系值班经理。'],
]

const pictures = [2, 1, 3].map(
  (picture) => `/static/images/system/socialSources/common/benner${picture}.png`,
)

/** Enough for a third page; the announcements among the messages name the first. */
const notices = table(() =>
  Array.from({ length: 23 }, (_, at) => {
    const [title, text, more = ''] = seeds[at % seeds.length]!
    const round = Math.floor(at / seeds.length)
    return {
      id: String(1001 + at),
      noticeTitle: round ? `${title}（第${round + 1}期）` : title,
      createTime: when(-at * 3),
      fileUrl: at % 3 ? '' : pictures[(at / 3) % pictures.length]!,
      noticeContent: `<p>${text}</p>${more}<p style="text-align: right">绿源环保科技有限公司</p>`,
    }
  }),
)

const userAgreement = `
<h2>用户协议</h2>
<p>欢迎使用 Tolmara。请您在使用前仔细阅读并理解本协议的全部内容。</p>
<h3>一、服务内容</h3>
<p>本平台为产废单位、收集司机、中转仓库、运输单位和处置单位提供危险废物登记、收集、转运与台账服务。</p>
<h3>二、账号使用</h3>
<ol><li>账号仅限本人使用，不得转借。</li><li>请妥善保管密码，定期更换。</li><li>提交的重量、数量与照片应当真实、完整。</li></ol>
<h3>三、数据与责任</h3>
<p>因填写错误造成的联单、台账问题，由提交人负责更正。平台按法律规定保存转移记录。</p>
<h3>四、协议变更</h3>
<p>协议更新后，继续使用即表示您同意更新后的内容。</p>`

const privacyPolicy = `
<h2>隐私协议</h2>
<p>我们重视您的个人信息。本协议说明我们收集哪些信息，以及如何使用和保护。</p>
<h3>一、我们收集的信息</h3>
<ul><li><strong>账号信息</strong>：姓名、手机号、所属单位。</li><li><strong>位置信息</strong>：收货、签到和运输轨迹。</li><li><strong>照片</strong>：门店、废物与证件照片。</li><li><strong>银行卡信息</strong>：仅用于向收集司机付款。</li></ul>
<h3>二、信息的使用</h3>
<p>信息仅用于危险废物转移的登记、结算与监管报送，不会用于其他用途。</p>
<h3>三、您的权利</h3>
<p>您可以在“我的”中查看和修改个人信息，或联系管理员注销账号。</p>`

const policies: Record<string, string> = {
  '1820719176700411905': userAgreement,
  '1820719404849577985': privacyPolicy,
}

export default function noticeArea(api: Api): void {
  // The system chooser shows notices before a log-in.
  const open = { isOpen: true }

  api.get(
    '/biz/noticeOperate/list',
    ({ query }) =>
      page(
        notices.rows.map(({ id, noticeTitle, createTime, fileUrl }) => ({
          noticeId: id,
          noticeTitle,
          createTime,
          fileUrl,
        })),
        query,
      ),
    open,
  )

  api.get(
    '/system/notice/:id',
    ({ params }) => {
      const { id, ...notice } = notices.get(params['id'])
      return { noticeId: id, ...notice } satisfies NoticeDetails
    },
    open,
  )

  api.get(
    '/biz/policyRegulation/:id',
    ({ params }) => ({ details: policies[params['id'] ?? ''] ?? refuse('数据不存在') }),
    open,
  )
}

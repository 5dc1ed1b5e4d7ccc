/*
 * Builds the recovery contracts for two kinds of waste as plain data in titled sections. One
 * function holds the shared wording and fills in the waste, its scope, quantity and price, while
 * the operator's details come from the app configuration. Both contracts are built once, when the
 * module loads, and then looked up by type, so callers share the same objects.
 */
import { appConfig } from '@/appConfig'

interface ContractSection {
  title: string
  /**
   * The cells of `rowData` follow the order of `header`.
   */
  table?: { header: string[]; rowData: string[] }
  remark?: { text: string; value: string }
  list: string[]
}

export interface ContractTemplate {
  type: string
  title: string
  partyA: string
  partyAAddress: string
  noteText: string
  content: ContractSection[]
}

/**
 * Numbers follow the array position, so an inserted clause shifts the later ones: 'a', 'b' become
 * '1、a', '2、b'.
 */
const numbered = (clauses: string[]) => clauses.map((clause, at) => `${at + 1}、${clause}`)

function template(
  type: string,
  waste: string,
  scope: string,
  tonnes: number,
  price: number,
): ContractTemplate {
  // `permit` has to be a string: an empty one drops the bracketed number from the first clause,
  // whereas undefined would be printed as a word.
  const { name, address, permit } = appConfig.operator
  return {
    type,
    title: `${waste}回收合同`,
    partyA: name,
    partyAAddress: address,
    noteText: `根据新修订的《中华人民共和国固体废物污染环境防治法》及有关规定，为规范社会源产废单位${waste}的转移，防止环境污染，甲乙双方经平等协商，达成如下协议：`,
    content: [
      {
        title: '一、合作内容',
        list: numbered([
          `甲方持有生态环境主管部门核发的危险废物经营许可证${permit && `（编号：${permit}）`}，可收集、贮存${waste}（${scope}），核准规模为30000吨/年。`,
          `甲方接收乙方从社会源产废单位收集的${waste}。`,
        ]),
      },
      {
        title: '二、数量、结算及期限',
        table: {
          header: ['废物类别', '年数量（吨）', '含税单价（元/吨）'],
          rowData: [waste, `${tonnes}（暂定）`, `${price}（暂定）`],
        },
        remark: {
          text: '备注',
          value: numbered([
            '数量为暂定数量，以双方签字确认的结算单为准。',
            '单价随行就市，每批次检验水分、杂质后由双方商定。',
            '以上价格均为含税价。乙方作为自然人出售者，同意甲方反向开具发票，并由甲方代为申报、缴纳税费。',
          ]).join('\n'),
        },
        list: numbered([
          '付款方式为银行转账、商业汇票、国内信用证或保理。',
          `乙方将每批${waste}送至甲方指定地点，经过磅并检验水分、杂质后由双方商定价格；甲方从货款中代扣税费，并于次月申报。`,
          '乙方收款账户如下：',
        ]),
      },
      {
        title: '三、乙方责任',
        list: numbered([
          `负责收集${waste}，做好标识并送至甲方仓库。`,
          `交付前妥善管理${waste}，防止泄漏、遗撒和流失。`,
          `每次转移时如实提供${waste}的数量，并做好记录。`,
          '指定专人核对交接清单并签字确认。',
          `不得在${waste}中混入其他废物。`,
        ]),
      },
      {
        title: '四、甲方责任',
        list: numbered([
          `依法贮存${waste}，不得造成二次污染。`,
          '按双方约定的时间安排装运。',
          '按时向乙方支付货款。',
          '保证相关许可证件合法有效，并将复印件交乙方备案。',
          '保证贮存条件和设施符合法律法规的要求。',
        ]),
      },
      {
        title: '五、其他事项',
        list: numbered([`与${waste}回收有关的未尽事宜，由双方协商解决或另行签订补充协议。`]),
      },
    ],
  }
}

const contractTemplates = [
  template('DC', '废铅蓄电池', 'HW31含铅废物', 500, 8000),
  template('FY', '废矿物油', 'HW08类中经核准的废物代码', 730, 4050),
]

/**
 * The match is strict, without conversion; an unknown type gives undefined.
 */
export const templateOf = (type: unknown) => contractTemplates.find((one) => one.type === type)

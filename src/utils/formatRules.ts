export type RuleKind =
  | 'phone'
  | 'email'
  | 'weight'
  | 'price'
  | 'quantity'
  | 'identity'
  | 'bankCard'
  | 'phoneCode'
  | 'carNum'

interface Rule {
  form: RegExp
  message: string
}

const amount = (name: string) => (decimals: number) => ({
  form: new RegExp(`^(?=.*[1-9])(0|[1-9]\\d*)(\\.\\d{1,${decimals}})?$`),
  message: `${name}必须大于0，最大保留${decimals}位小数！`,
})

const rules: Record<RuleKind, Rule | ((decimals: number) => Rule)> = {
  phone: { form: /^1[3-9]\d{9}$/, message: '手机号格式错误！' },
  email: { form: /^[\w.+-]+@[a-zA-Z\d-]+\.[a-zA-Z\d.-]+$/, message: '邮箱格式错误！' },
  weight: amount('重量'),
  price: amount('价格'),
  quantity: { form: /^[1-9]\d*$/, message: '数量必须大于0且为整数！' },
  identity: {
    form: /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/,
    message: '身份证号码格式错误！',
  },
  bankCard: { form: /^\d{15,20}$/, message: '银行卡号格式错误！' },
  phoneCode: { form: /^\d{6}$/, message: '验证码为六位数！' },
  carNum: { form: /^[\u4e00-\u9fa5][A-Z][A-Za-z\d]{5}$/, message: '车牌号格式错误！' },
}

/**
 * Returns the rule's error message, or nothing when the value is valid. An empty value is invalid.
 */
export function validateFormat(value: unknown, kind: RuleKind, decimals = 2): string {
  const known = rules[kind]
  const rule = typeof known === 'function' ? known(decimals) : known
  return rule.form.test(String(value ?? '')) ? '' : rule.message
}

export const isRuleKind = (kind: string): kind is RuleKind => kind in rules

/** Returns a label without its request and colon: "请选择品种：" gives "品种". */
export const fieldName = (label = ''): string =>
  label.replace(/^(请?选择|请填写|请输入)/, '').replace(/[:：]$/, '')

export const passwordRuleText = '密码必须大于8位数，且包含大小写字符、数字、特殊符号！'

/** Letters, digits and the seven symbols, at least eight, and one of each kind. */
export const isStrongPassword = (password: string) =>
  /^(?=.*[a-z])(?=.*[A-Z])(?=.*\d)(?=.*[@$!%*?&])[a-zA-Z\d@$!%*?&]{8,}$/.test(password)

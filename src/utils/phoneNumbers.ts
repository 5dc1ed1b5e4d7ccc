export const isMobile = (text: string): boolean => /^1[2-9]\d{9}$/.test(text)

/** Accepts a mobile number, or a landline with an optional area code and extension. */
export const isPhoneNumber = (text: string): boolean =>
  isMobile(text) || /^(\d{4}-)?\d{7,8}(-\d+)?$/.test(text)

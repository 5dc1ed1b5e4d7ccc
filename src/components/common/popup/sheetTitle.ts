/** Returns "请选择…" for a label or placeholder, which may itself begin with "选择" or "请选择". */
export const sheetTitle = (name = ''): string =>
  `请选择${name.replace(/^(请?选择|请输入)/, '').replace(/[:：]$/, '')}`

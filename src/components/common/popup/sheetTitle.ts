import { fieldName } from '@/utils/formatRules'

/** Returns "请选择…" for a label or placeholder, which may itself begin with "选择" or "请选择". */
export const sheetTitle = (name = ''): string => `请选择${fieldName(name)}`

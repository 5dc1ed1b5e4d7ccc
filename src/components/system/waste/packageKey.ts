import { type Id, textOf } from '@/utils/serverData'

export interface Package {
  id: Id
  figureCode?: string | null
}

/** Identifies a package across several lists, whose ids may coincide. */
export const packageKey = ({ id, figureCode }: Package): string => `${id} ${textOf(figureCode)}`

import type { DisplayValue } from '@/utils/format'

/** Splits a figure code into unit, waste code, date and serial. Other values give undefined. */
export const figureCodeParts = (value: DisplayValue): string[] | undefined =>
  /^(\w{18})(\w{8})(\d{8})(\w{3,4})$/.exec(String(value))?.slice(1)

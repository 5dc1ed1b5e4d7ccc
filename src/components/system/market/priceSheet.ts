import type { PriceSheet } from '@/api/jointRecycleApi'
import { sentText } from '@/utils/decimal'

/** To be edited: what has no alias yet begins with its name. */
export const namedSheets = (sheets: readonly PriceSheet[]): PriceSheet[] =>
  sheets.map((sheet) => ({
    ...sheet,
    wasteAliasName: sheet.wasteAliasName || sheet.wasteName,
    productList: (sheet.productList ?? []).map((product) => ({
      ...product,
      wasteSpecsAliasName: product.wasteSpecsAliasName || product.wasteSpecsName,
    })),
  }))

/** A price may be left open. */
export const sheetsToSend = (sheets: readonly PriceSheet[]): PriceSheet[] =>
  sheets.map((sheet) => ({
    ...sheet,
    productList: sheet.productList.map((product) => ({
      ...product,
      price: sentText(product.price),
    })),
  }))

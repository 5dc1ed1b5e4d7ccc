import type { PriceSheet } from '@/api/jointRecycleApi'
import { sentText } from '@/utils/decimal'

/** Prepares the sheets for editing: an empty alias starts as the name. */
export const namedSheets = (sheets: readonly PriceSheet[]): PriceSheet[] =>
  sheets.map((sheet) => ({
    ...sheet,
    wasteAliasName: sheet.wasteAliasName || sheet.wasteName,
    productList: (sheet.productList ?? []).map((product) => ({
      ...product,
      wasteSpecsAliasName: product.wasteSpecsAliasName || product.wasteSpecsName,
    })),
  }))

/** A price may be left empty. */
export const sheetsToSend = (sheets: readonly PriceSheet[]): PriceSheet[] =>
  sheets.map((sheet) => ({
    ...sheet,
    productList: sheet.productList?.map((product) => ({
      ...product,
      price: sentText(product.price),
    })),
  }))

import type { PriceSheet } from '@/api/market/jointRecycleApi'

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

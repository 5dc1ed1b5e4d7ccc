import type { ContractWaste } from '@/api/crm/crmContractApi'
import type { WasteCategory, WasteCodeRow } from '@/api/warehouse/figureCodeLabelApi'
import { isMissing, isOneOf, type Served } from '@/utils/serverData'

export const weightUnits = ['千克', '吨']
export const priceUnits = ['元/千克', '元/吨']

export interface Catalogue {
  categories: readonly Served<WasteCategory>[]
  codes: readonly Served<WasteCodeRow>[]
}

export interface WasteLine extends ContractWaste {
  /** Narrows the code picker to a category or to some codes. Never sent. */
  offers?: { typeName: string } | { codes: string[] }
}

export const newLine = (): WasteLine => ({
  wasteTypeId: '',
  wasteTypeName: '',
  wasteItemId: '',
  wasteItemCode: '',
  name: '',
  wasteName: '',
  isMarketNian: false,
  annualOutput: '',
  yearYieldUnit: '千克',
  isMarketPrice: false,
  recyclingPrice: '',
  recyclingPriceUnit: '元/千克',
  disposalPrice: '',
  disposalPriceUnit: '元/千克',
  process: '',
  wasteRemark: '',
})

const isOn = (flag: unknown) => isOneOf(flag, ['true', 1])

/** Keeps the server's own fields, such as the line's id. A missing unit is left blank, not guessed. */
export function loadedLine(line: Served<ContractWaste>): WasteLine {
  const given = Object.entries(line).filter(([, value]) => value !== null && value !== undefined)
  return {
    ...newLine(),
    yearYieldUnit: '',
    recyclingPriceUnit: '',
    disposalPriceUnit: '',
    ...Object.fromEntries(given),
    isMarketNian: isOn(line.isMarketNian),
    isMarketPrice: isOn(line.isMarketPrice),
  }
}

export function offeredCodes({ offers }: WasteLine, { codes }: Catalogue) {
  if (!offers) return codes
  return 'codes' in offers
    ? codes.filter(({ code }) => isOneOf(code, offers.codes))
    : codes.filter(({ typeName }) => typeName === offers.typeName)
}

const recordOf = (code: string, { codes }: Catalogue) => codes.find((one) => one.code === code)

function setCategory(line: WasteLine, typeName: string, { categories }: Catalogue): void {
  const id = categories.find((one) => one.typeName === typeName)?.itemTypeId
  line.wasteTypeId = id ?? (typeName === line.wasteTypeName ? line.wasteTypeId : '')
  line.wasteTypeName = typeName
  line.offers = { typeName }
}

/** Sets the category, and drops a code that belongs to another one. */
export function chooseCategory(line: WasteLine, typeName: string, catalogue: Catalogue): void {
  const codeCategory = recordOf(line.wasteItemCode, catalogue)?.typeName ?? line.wasteTypeName
  if (codeCategory !== typeName) line.wasteItemCode = line.wasteItemId = ''
  setCategory(line, typeName, catalogue)
}

export function chooseCode(line: WasteLine, code: string, catalogue: Catalogue): void {
  const record = recordOf(code, catalogue)
  line.wasteItemCode = code
  line.wasteItemId = record?.id ?? ''
  if (record?.typeName) setCategory(line, record.typeName, catalogue)
}

// A figure keeps its unit, or a switch turned on and off would multiply it by a thousand.

export function setFollowsOutput(line: WasteLine, isMarketNian: boolean): void {
  line.isMarketNian = isMarketNian
  if (isMissing(line.annualOutput)) line.yearYieldUnit = '千克'
}

export function setFollowsMarket(line: WasteLine, isMarketPrice: boolean): void {
  line.isMarketPrice = isMarketPrice
  if (isMissing(line.recyclingPrice)) line.recyclingPriceUnit = '元/千克'
  if (isMissing(line.disposalPrice)) line.disposalPriceUnit = '元/千克'
}

/** Finds each line's category from its code. Every picker then offers the codes of all lines. */
export function categorize(lines: readonly WasteLine[], catalogue: Catalogue): void {
  const codes = lines.map((line) => line.wasteItemCode)
  for (const line of lines) {
    line.wasteTypeName = recordOf(line.wasteItemCode, catalogue)?.typeName ?? line.wasteTypeName
    line.offers = { codes }
  }
}

/**
 * The line as the server expects it, with the state of its pickers. The offered codes may be the
 * whole catalogue, so they go without its texts: a weak line could not carry these in time.
 */
export function lineBody(line: WasteLine, catalogue: Catalogue) {
  const fields = { ...line }
  delete fields.offers
  return {
    ...fields,
    wasteCodeList: offeredCodes(line, catalogue).map(({ id, code, typeName }) => ({
      id,
      code,
      typeName,
    })),
    weightArray: weightUnits,
    rePriceArray: priceUnits,
    uzPriceArray: priceUnits,
    weightIndex: weightUnits.indexOf(line.yearYieldUnit),
    rePriceIndex: priceUnits.indexOf(line.recyclingPriceUnit),
    uzPriceIndex: priceUnits.indexOf(line.disposalPriceUnit),
    ...(line.isMarketNian && { annualOutput: '', yearYieldUnit: '' }),
    ...(line.isMarketPrice && {
      recyclingPrice: '',
      recyclingPriceUnit: '',
      disposalPrice: '',
      disposalPriceUnit: '',
    }),
  }
}

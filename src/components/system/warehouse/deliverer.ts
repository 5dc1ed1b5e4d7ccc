import type { Deliverer, SelfReceiptOrder } from '@/api/selfReceiptOrderApi'

/** The fields of a receipt that one list of those who delivered before fills. */
export type DelivererField = 'carNumber' | 'driver' | 'driverPhone' | 'cfCompanyName'

/** One of the list, or a text that matches none of it. */
export interface DelivererChoice extends Deliverer {
  isStore: boolean
}

/** The field of an entry that a field of the receipt is read from; a supplier is a person too. */
export const sourceOf = (field: DelivererField) => (field === 'cfCompanyName' ? 'driver' : field)

/** An empty driver or phone is looked for by the plate that is known already. */
export function delivererQuery(
  field: DelivererField,
  text: string,
  plate: string,
  isOpening: boolean,
): Partial<Deliverer> {
  const isPerson = field === 'driver' || field === 'driverPhone'
  return isOpening && isPerson && !text ? { carNumber: plate } : { [sourceOf(field)]: text }
}

/** The entries, led by the searched text itself where none of them is it. */
export function delivererChoices(
  field: DelivererField,
  text: string,
  entries: readonly Deliverer[],
): DelivererChoice[] {
  const source = sourceOf(field)
  const stored = entries.map((entry) => ({ ...entry, isStore: true }))
  if (!text || entries.some((entry) => entry[source] === text)) return stored
  const typed = { carNumber: '', driver: '', driverPhone: '', bankCard: '', cardId: '' }
  return [{ ...typed, [source]: text, isStore: false }, ...stored]
}

/**
 * What a choice writes into the receipt. The card of the supplier before is never left to another
 * one.
 */
export function chosenFields(
  field: DelivererField,
  choice: DelivererChoice,
  current: string,
): Partial<SelfReceiptOrder> {
  const { carNumber, driver, driverPhone, bankCard, cardId, isStore } = choice
  if (field !== 'cfCompanyName') {
    return isStore ? { carNumber, driver, driverPhone } : { [field]: choice[field] }
  }
  if (isStore) return { cfCompanyName: driver, bankCard, cardId }
  return driver === current ? {} : { cfCompanyName: driver, bankCard: '', cardId: '' }
}

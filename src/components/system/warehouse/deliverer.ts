import type { Deliverer, SelfReceiptOrder } from '@/api/warehouse/selfReceiptOrderApi'
import { fillForm, pickFields, type Served } from '@/utils/serverData'

/** The receipt fields that are picked from the stored deliverers. */
export type DelivererField = 'carNumber' | 'driver' | 'driverPhone' | 'cfCompanyName'

/** A stored entry, or the typed text when it matches none. */
export interface DelivererChoice extends Omit<Deliverer, 'id'> {
  isStore: boolean
  /** A stored entry with the vehicle or the driver of the receipt. */
  isRegrouped?: boolean
}

/** The entry field behind a receipt field. Suppliers are looked up by the driver's name. */
export const sourceOf = (field: DelivererField) => (field === 'cfCompanyName' ? 'driver' : field)

/** Opening the picker for an empty driver or phone lists the entries of the chosen plate. */
export function delivererQuery(
  field: DelivererField,
  text: string,
  plate: string,
  isOpening: boolean,
): Partial<Deliverer> {
  const isPerson = field === 'driver' || field === 'driverPhone'
  return isOpening && isPerson && !text ? { carNumber: plate } : { [sourceOf(field)]: text }
}

const blank = { carNumber: '', driver: '', driverPhone: '', bankCard: '', cardId: '' }

type Delivery = Pick<SelfReceiptOrder, 'carNumber' | 'driver' | 'driverPhone'>

/**
 * The stored entries, preceded by the typed text unless one of them equals it. An entry that does is
 * offered again with the vehicle, or the driver, of the receipt: drivers change vehicles.
 */
export function delivererChoices(
  field: DelivererField,
  text: string,
  entries: readonly Served<Deliverer>[],
  receipt: Delivery,
): DelivererChoice[] {
  const source = sourceOf(field)
  const stored = entries.map((entry) => ({
    ...entry,
    ...fillForm(blank, entry),
    isStore: true,
  }))
  if (!text) return stored
  const known = stored.filter((entry) => entry[source] === text)
  if (!known[0]) return [{ ...blank, [source]: text, isStore: false }, ...stored]
  const isPlate = field === 'carNumber'
  if (field === 'cfCompanyName' || !receipt[isPlate ? 'driver' : 'carNumber']) return stored
  const kept = pickFields(receipt, isPlate ? ['driver', 'driverPhone'] : ['carNumber'])
  const keyOf = (one: Delivery) => [one.carNumber, one.driver, one.driverPhone].join()
  const seen = new Set(stored.map(keyOf))
  const regrouped = known
    .map((entry) => ({ ...entry, ...kept, isRegrouped: true }))
    .filter((entry) => !seen.has(keyOf(entry)) && seen.add(keyOf(entry)))
  return [...stored, ...regrouped]
}

type Supplier = Pick<SelfReceiptOrder, 'cfCompanyName' | 'bankCard' | 'cardId'>

const paymentFields = ['bankCard', 'cardId'] as const

/**
 * Writes picked deliverers into a receipt. It remembers which supplier values it filled in itself,
 * so that it can take them back without touching what the keeper typed.
 */
export function delivererWriter(receipt: SelfReceiptOrder) {
  // The bank details of a reopened receipt belong to the supplier that was saved with them.
  let filled: Partial<Supplier> = receipt.cfCompanyName ? { ...receipt } : {}
  let suggested = ''
  /** Whose bank details the receipt holds. Empty for what was typed before there was a supplier. */
  const owners = { bankCard: receipt.cfCompanyName, cardId: receipt.cfCompanyName }
  let seen = { ...receipt }

  /** Typed bank details belong to the supplier shown then, who no longer counts as suggested. */
  function noteTyped() {
    for (const field of paymentFields) {
      if (receipt[field] === seen[field]) continue
      owners[field] = receipt.cfCompanyName
      if (receipt[field]) suggested = ''
    }
    seen = { ...receipt }
  }

  function setSupplier(name: string, entry: Partial<DelivererChoice> = {}) {
    noteTyped()
    for (const field of paymentFields) {
      const isTyped = receipt[field] !== filled[field]
      // A card that was typed for another supplier must not pay this one.
      const isKept = isTyped && !(entry.isStore && owners[field] && owners[field] !== name)
      receipt[field] = entry[field] || (isKept ? receipt[field] : '')
      owners[field] = name || owners[field]
    }
    receipt.cfCompanyName = name
    filled = entry
    seen = { ...receipt }
    suggested = ''
  }

  /** Lets the supplier follow a newly typed name, until the keeper has set one. */
  function suggestSupplier(name: string) {
    noteTyped()
    if (receipt.cfCompanyName === suggested) receipt.cfCompanyName = suggested = name
  }

  function choose(field: DelivererField, choice: DelivererChoice) {
    const { carNumber, driver, driverPhone, isStore } = choice
    if (field === 'cfCompanyName') {
      if (isStore || driver !== receipt.cfCompanyName) setSupplier(driver, choice)
      suggested = ''
    } else if (isStore) {
      // Drop the suggestion: it was only a prefix of the stored name, or the previous driver.
      if (field === 'driver' || driver !== receipt.driver) suggestSupplier('')
      Object.assign(receipt, { carNumber, driver, driverPhone })
    } else receipt[field] = choice[field]
  }

  return { choose, suggestSupplier, clearSupplier: () => setSupplier('') }
}

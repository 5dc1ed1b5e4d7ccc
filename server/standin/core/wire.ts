/** Mimics a real server's serialisation of responses and requests. */
import { isNumericId, unsetFields, type Values } from './engine'

const isRecord = (value: unknown): value is Values =>
  !!value && Object.getPrototypeOf(value) === Object.prototype

const isIdField = (name: string) => /(^id|Id)$/.test(name)

/** Fields of the server's base entity, which the app does not know. */
const baseEntity = { createBy: 'admin', updateBy: null, remark: null, params: {} }

const nulls = (fields: Iterable<string>): Values =>
  Object.fromEntries([...fields].map((field) => [field, null]))

function serialize(value: unknown, name: string): unknown {
  if (value === undefined) return null
  if (isIdField(name) && isNumericId(value)) return Number(value)
  if (Array.isArray(value)) {
    // A field that any row of the list has is null in the others.
    const unset = nulls(new Set(value.filter(isRecord).flatMap(Object.keys)))
    return value.map((row: unknown) => serialize(isRecord(row) ? { ...unset, ...row } : row, ''))
  }
  if (!isRecord(value)) return value
  const fields = Object.keys(value).some(isIdField) ? { ...baseEntity, ...value } : value
  return Object.fromEntries(
    Object.entries(fields).map(([field, inner]) => [field, serialize(inner, field)]),
  )
}

/** Returns a reply with null for unset fields, the base entity's fields and numeric ids. */
export function toWire(reply: unknown): unknown {
  if (!isRecord(reply)) return reply
  const { data } = reply
  const whole = isRecord(data) ? { ...nulls(unsetFields(data)), ...data } : data
  return serialize('rows' in reply ? reply : { ...reply, data: whole }, '')
}

/** Turns the numeric ids in a request body back into the text that the tables hold. */
export function fromWire(value: unknown, name = ''): unknown {
  if (Array.isArray(value)) return value.map((inner) => fromWire(inner, name.replace(/s$/, '')))
  if (!isRecord(value)) return isIdField(name) && isNumericId(value) ? String(value) : value
  return Object.fromEntries(
    Object.entries(value).map(([field, inner]) => [field, fromWire(inner, field)]),
  )
}

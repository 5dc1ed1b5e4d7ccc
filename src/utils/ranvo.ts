/*
 * Gathers the helpers that pages share: dictionary lookups, checks of typed values, date texts,
 * contact actions and small form tools. The lookups go through `find`, except `selectDictLabel`,
 * and the approval colour and stamp come from one table by way of `approvalState`. The date
 * functions form a chain in which `formatDate` rewrites its pattern for `parseTime`, which takes
 * its numbers from `partsOf`. Bad input mostly ends in an empty string, a false result or a
 * notice.
 */
import { getPhoneCode } from '@/api/authApi'
import type { DictEntry } from '@/api/dictApi'
import { isOk } from '@/api/request'
import { dial, writeClipboard } from '@/runtime/device'
import { modal } from '@/runtime/modal'
import { showDialog, showPictures, showToast } from '@/runtime/notices'
import { looselyEqual } from './common'
import { exact, minus, type Numeric } from './decimal'
import { withoutZone } from './format'
import { isRuleKind, type RuleKind, validateFormat } from './formatRules'

type Entry = object
type Field = string | undefined

/**
 * Entries are typed as plain objects so that interfaces without an index signature fit; the cast
 * for reading by key is kept here.
 */
const read = (entry: Entry, key: string) => (entry as Record<string, unknown>)[key]

// Dictionaries.

export type Option<T extends Entry = DictEntry> = T & { text: string; value: string }

/** Copies of the entries as picker options. */
export const dealDict = <T extends Entry = DictEntry>(
  entries: readonly T[] | undefined,
  labelKey: Field = 'dictLabel',
  valueKey: Field = 'dictValue',
): Option<T>[] =>
  (entries ?? []).map((entry) => ({
    ...entry,
    text: read(entry, labelKey) as string,
    value: read(entry, valueKey) as string,
  }))

/**
 * Tips belong to entries by position, so both lists must be in the same order. An entry beyond the
 * last tip gets undefined.
 */
export const dealFilter = <T extends Entry>(
  entries: readonly T[],
  labelKey: Field,
  valueKey: Field,
  tips: readonly unknown[],
) => dealDict(entries, labelKey, valueKey).map((option, at) => ({ ...option, tips: tips[at] }))

/** Builds a lookup from value to label, or to the whole entry; the last duplicate wins. */
export const dealKeyDict = <T extends Entry>(
  entries: readonly T[],
  labelKey: Field = 'dictLabel',
  valueKey: Field = 'dictValue',
  whole = false,
): Record<string, unknown> =>
  Object.fromEntries(
    entries.map((entry) => [read(entry, valueKey), whole ? entry : read(entry, labelKey)]),
  )

/**
 * The first match wins. A list that has not arrived yet counts as one without a match.
 */
function find<T extends Entry>(options: readonly T[] | undefined, value: unknown, key: string) {
  return Array.isArray(options)
    ? (options as T[]).find((option) => looselyEqual(read(option, key), value))
    : undefined
}

export const filderVal = (
  options: readonly Entry[] | undefined,
  value: unknown,
  textKey = 'text',
  valueKey = 'value',
): string => {
  const found = find(options, value, valueKey)
  // A found entry whose text is null or absent gives an empty string, not "null".
  return found ? String(read(found, textKey) ?? '') : ''
}

/**
 * The value becomes text before a strict comparison, so 1 finds the option "1".
 */
export const selectDictLabel = (
  options: readonly { label: string; value: string }[],
  value: unknown,
): string => options.find((option) => option.value === String(value))?.label ?? ''

const stamps = 'static/images/system/socialSources/'
/**
 * Also the fallback of `approvalState`, which is why it stands outside the table.
 */
const inReview = { colour: 'text-gray', stamp: `${stamps}shenhezhong@2x.png` }

/**
 * The keys are matched against an entry's `remark`, not its value.
 */
const approvalStates: Record<string, { colour: string; stamp: string }> = {
  YWC: { colour: 'text-green', stamp: `${stamps}yitongguo@2x.png` },
  SPZ: { colour: 'text-orage', stamp: inReview.stamp },
  YBH: { colour: 'text-red', stamp: `${stamps}yibohui@2x.png` },
  YCH: { colour: 'text-gray', stamp: `${stamps}yichehui@2x.png` },
  YZF: { colour: 'text-gray', stamp: `${stamps}yizuofei.png` },
}

/**
 * Goes from the value to the entry and from its remark to the state: with `{ value: '2', remark:
 * 'YWC' }`, 2 gives green. Without options, without a match or with a remark not in the table, the
 * result is `inReview`, so callers need no check.
 */
function approvalState(value: unknown, options: readonly Entry[] | undefined, key: string) {
  const found = find(options, value, key)
  return (found && approvalStates[String(read(found, 'remark'))]) ?? inReview
}

export const findApprovalClass = (value: unknown, options?: readonly Entry[], key = 'value') =>
  approvalState(value, options, key).colour

export const findApprovalImg = (value: unknown, options?: readonly Entry[], key = 'value') =>
  approvalState(value, options, key).stamp

// Rules for typed values.

/** Returns true when the value is valid; otherwise shows the rule's message. */
export function formatCheck(value: unknown, kind: RuleKind, decimals = 2): boolean {
  // Kinds can come from untyped data. An unknown one is refused without a message, as there is no
  // rule to quote.
  if (!isRuleKind(kind)) return false
  const error = validateFormat(value, kind, decimals)
  if (error) modal.msg(error)
  return !error
}

/**
 * Resolves to true only when the server accepted the request, so a caller can start its countdown
 * on that. A request that rejects passes its error on, and neither of the last two notices
 * appears.
 */
export async function sendPhoneCode(phone: string): Promise<boolean> {
  // Uses `validateFormat` instead of `formatCheck`, which would show a second message beside this
  // one.
  if (validateFormat(phone, 'phone')) {
    showToast('手机号不存在或格式错误！')
    return false
  }
  const isSent = isOk(await getPhoneCode(phone))
  showToast(isSent ? '验证码发送成功！' : '验证码发送失败，请稍后重试。')
  return isSent
}

// Sums and dates.

export const addition = (a: Numeric, b: Numeric): number => exact(a).plus(exact(b)).toNumber()
export const subtract = minus

export type DateInput = Date | string | number | null | undefined

/** Splits a date into string parts; returns undefined for an invalid date. */
function partsOf(given: DateInput): Record<string, string> | undefined {
  // Only text is passed through `withoutZone`; dates and timestamps already name an exact moment.
  const date = typeof given === 'string' ? withoutZone(given) : given
  // Browsers parse "2026-12-26 08:00:00" differently, but agree on slashes.
  const isPlain = typeof date === 'string' && !date.includes('T')
  // Null and undefined become NaN, since `new Date(null)` would be the start of 1970. Text with a
  // "T" keeps its dashes, as ISO form requires them.
  const value = new Date(isPlain ? date.replaceAll('-', '/') : (date ?? NaN))
  // A timestamp of 0 counts as no date, just like an empty string.
  if (!date || Number.isNaN(value.getTime())) return undefined
  const two = (part: number) => String(part).padStart(2, '0')
  return {
    y: String(value.getFullYear()),
    m: two(value.getMonth() + 1),
    d: two(value.getDate()),
    h: two(value.getHours()),
    i: two(value.getMinutes()),
    s: two(value.getSeconds()),
  }
}

/** "{y}-{m}-{d}" and "{h}:{i}:{s}". */
export function parseTime(date: DateInput, pattern = '{y}-{m}-{d}'): string {
  const parts = partsOf(date)
  // The expression lets through only the six letters that `partsOf` fills, so the lookup cannot
  // miss. Other text in braces stays as it is.
  return parts ? pattern.replace(/\{([ymdhis])\}/g, (_, part: string) => parts[part]!) : ''
}

/**
 * Case matters: "MM" is the month and "mm" the minutes, which `parseTime` calls "i". So "MM-dd
 * HH:mm" becomes "{m}-{d} {h}:{i}".
 */
const names: Record<string, string> = { yyyy: 'y', MM: 'm', dd: 'd', HH: 'h', mm: 'i', ss: 's' }

/** "yyyy-MM-dd", and "HH:mm:ss" where a time is wanted. */
export const formatDate = (date: DateInput, pattern = 'yyyy-MM-dd'): string =>
  parseTime(
    date,
    pattern.replace(/yyyy|MM|dd|HH|mm|ss/g, (name) => `{${names[name]}}`),
  )

export const timeToString = (date: DateInput): string => formatDate(date)

// Contact and pictures.

/** The weigh ticket list's wording of `copyText`, which is the one to use elsewhere. */
export async function copyToClipboard(text: string): Promise<void> {
  if (await writeClipboard(text)) showToast('内容已复制至剪贴板', { icon: 'success' })
  else showToast('复制失败')
}

export async function phoneCall(number: string): Promise<void> {
  const { confirm } = await showDialog({ text: `是否拨打手机号为：${number}的电话？` })
  if (confirm) await dial(number)
}

export function PicturePreview(urls: readonly string[], first: number | string = 0): void {
  // A picture given by its address is shown from the first place where that address occurs.
  showPictures([...urls], typeof first === 'number' ? first : urls.indexOf(first))
}

// Small helpers for queries and forms.

export function addDateRange<T extends { params?: unknown }>(
  query: T,
  range: unknown,
  name?: string,
): T {
  // Changes the given query and returns the same object. A `params` record is kept and extended,
  // while an array or any other value is replaced by a new one.
  const { params } = query
  const isRecord = typeof params === 'object' && params !== null && !Array.isArray(params)
  const record = (isRecord ? params : {}) as Record<string, unknown>
  // A range that is no array sets both ends to undefined, which clears the dates of an earlier
  // search.
  const [begin, end] = (Array.isArray(range) ? range : []) as unknown[]
  // The name becomes part of the key: "Time2" gives "beginTime2" and "endTime2".
  record[name ? `begin${name}` : 'beginTime'] = begin
  record[name ? `end${name}` : 'endTime'] = end
  query.params = record
  return query
}

/**
 * Texts "undefined" and "null" count as empty too. So does every falsy value, including 0 and
 * false.
 */
export const praseStrEmpty = (text: unknown): string =>
  !text || text === 'undefined' || text === 'null' ? '' : String(text as string)

export const resetForm = (form: { reset?: () => void } | null | undefined): void => form?.reset?.()

/** Returns true when a response body is a file rather than a JSON error. */
export async function blobValidate(body: Blob): Promise<boolean> {
  // Parsing serves only as a probe: the result is dropped, and the error thrown for content that
  // is not JSON is the sign of a file.
  try {
    JSON.parse(await body.text())
    return false
  } catch {
    return true
  }
}

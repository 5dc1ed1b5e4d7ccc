import {
  computed,
  inject,
  type InjectionKey,
  onScopeDispose,
  provide,
  type Ref,
  ref,
  shallowReactive,
  shallowRef,
  watch,
} from 'vue'
import { showToast, type ToastOptions } from '@/runtime/notices'
import { controlNamed, showField } from '@/runtime/scroll'
import { useTimers } from '@/runtime/timers'
import { fieldName, type RuleKind, validateFormat } from '@/utils/formatRules'

interface ValidateOptions {
  /** Leaves empty required fields to the page, which checks them in an order of its own. */
  skipRequired?: boolean
}

interface Field {
  element: Readonly<Ref<HTMLElement | null>>
  text: () => string
  validate: (options: ValidateOptions) => string
  refuse: (message: string) => void
  isInvalid: Readonly<Ref<boolean>>
}

interface FormOptions {
  /**
   * The record being edited, with its values as the fields show them. A field that holds its stored
   * value is accepted whatever its format, so the form itself must check those that it computes with.
   */
  stored?: () => unknown
  /** Limits which fields are checked, such as to the selected cards of a list. */
  needs?: (field: HTMLElement) => boolean
}

interface Form {
  fields: Set<Field>
  /** Every text in the stored record. */
  stored: Readonly<Ref<ReadonlySet<string>>>
  ifValid: IfValid
}

/**
 * Returns a computed result for display, or "--" while one of the values that it is computed from is
 * invalid. `used` holds these values at any depth, such as rows of a form.
 */
type IfValid = <T>(result: T, used: unknown) => T | string

const formKey: InjectionKey<Form> = Symbol('form')

/** For `needs`: leaves out the fields of cards that are not selected. */
export const isOnSelectedCard = (field: HTMLElement): boolean =>
  field.closest('article')?.querySelector('[role=checkbox]')?.getAttribute('aria-checked') !==
  'false'

/** Returns every text and number in a record, as the fields show them. */
function textsOf(value: unknown): string[] {
  if (typeof value === 'string' || typeof value === 'number') return [String(value)]
  return value && typeof value === 'object' ? Object.values(value).flatMap(textsOf) : []
}

/** Collects the fields below the calling component, so that a submit can run their rules again. */
export function useFields({ stored, needs = () => true }: FormOptions = {}) {
  const fields = shallowReactive(new Set<Field>())
  const invalid = computed(() => [...fields].filter((field) => field.isInvalid.value))
  const ifValid: IfValid = (result, used) => {
    if (!invalid.value.length) return result
    const values = textsOf(used).filter(Boolean)
    // A field shows "0." while the form holds "0".
    const isUsed = (text: string) => values.some((one) => one === text || +one === +text)
    return invalid.value.some((field) => isUsed(field.text())) ? '--' : result
  }
  // Copied at once, because some forms edit the record in place.
  const texts = shallowRef(new Set<string>())
  watch(
    () => stored?.(),
    (record) => (texts.value = new Set(textsOf(record))),
    { immediate: true, flush: 'sync' },
  )
  provide(formKey, { fields, stored: texts, ifValid })

  /** Marks every missing or invalid field, and returns them in their order on screen. */
  function mark(options: ValidateOptions) {
    const refused = [...fields].flatMap((field) => {
      const element = field.element.value
      if (element && !needs(element)) return []
      const text = field.validate(options)
      return text ? { text, element } : []
    })
    return refused.sort((a, b) => {
      const isAfter = a.element && b.element && a.element.compareDocumentPosition(b.element) & 2
      return isAfter ? 1 : -1
    })
  }

  /** Marks every invalid field, focuses the first on screen and returns its message, or "". */
  function validate(options: ValidateOptions = {}): string {
    const [first] = mark(options)
    if (first?.element) void showField(first.element)
    return first?.text ?? ''
  }

  /** Marks and focuses the field that the message names, or else the first of `missing`. */
  function pointTo(message: string, missing: readonly HTMLElement[] = []) {
    const [any] = [...fields].flatMap((field) => field.element.value ?? [])
    const page = any?.closest('[role=dialog], .page-shell')
    const target = (page && controlNamed(message, page, { missing, needs })) ?? missing[0]
    if (!target) return
    if (!missing.some((field) => field.contains(target))) {
      const named = [...fields].find((field) => field.element.value?.contains(target))
      named?.refuse(message)
    }
    void showField(target)
  }

  /**
   * Returns true when the form can be sent. Otherwise shows why as a toast, marks the fields and
   * focuses the one to mend. `validateForm` is the page's own check for missing values, with texts
   * and an order of its own; it runs once no field holds an invalid value.
   */
  function check(validateForm?: () => string | undefined, notice?: ToastOptions): boolean {
    const invalid = validate({ skipRequired: !!validateForm })
    const message = invalid || validateForm?.()
    if (!message) return true
    showToast(message, notice)
    if (!invalid) {
      const missing = mark({})
      const own = missing.find(({ text }) => text === message)?.element
      if (own) void showField(own)
      else
        pointTo(
          message,
          missing.flatMap(({ element }) => element ?? []),
        )
    }
    return false
  }

  /** Shows why a step must wait, and marks and focuses only the field that the message names. */
  function refuse(message: string, notice?: ToastOptions) {
    showToast(message, notice)
    pointTo(message)
  }

  /** Like `check`, but accepts missing values. */
  const isWellFormed = () => check(() => '')

  return { validate, check, refuse, isWellFormed, ifValid }
}

/** The `ifValid` of the form around the calling component. */
export const useIfValid = (): IfValid => inject(formKey, undefined)?.ifValid ?? ((result) => result)

export interface FieldRules {
  label?: string | undefined
  required?: boolean | undefined
  /** Message for an empty required field; defaults to "请先填写" and the label. */
  missing?: string | undefined
  /** Toast when the field is left empty. */
  emptyMessage?: string | undefined
  rule?: RuleKind | undefined
  /** Most decimals allowed. */
  decimals?: number | undefined
  /** Custom rule for a non-empty value: returns the error message, or "". */
  validator?: ((text: string) => string) | undefined
  /** The part of the rules that applies from the first keystroke, when a number is unfinished. */
  validateTyping?: ((text: string) => string) | undefined
  disabled?: boolean | undefined
}

/**
 * Validates one field. An invalid value stays in the field and blocks the submit until the user
 * corrects or empties it.
 */
export function useFieldRules(
  rules: Readonly<FieldRules>,
  value: () => string | null | undefined,
  element: Readonly<Ref<HTMLElement | null>>,
) {
  const refusal = ref('')
  const text = computed(() => value() ?? '')
  const isEmpty = () => !text.value.trim()
  const form = inject(formKey, undefined)
  const typed = ref<string>()
  const { after } = useTimers()

  /**
   * What the record holds for this field: what it shows when the record loads, or when it appears
   * later. Any other text is checked, even one that the record holds for another field.
   */
  const stored = ref<string>()
  watch(
    () => form?.stored.value,
    (texts) => {
      if (text.value !== typed.value && texts?.has(text.value)) stored.value = text.value
    },
    { immediate: true },
  )

  /** Returns what is wrong with the value, or "". An empty one passes, and so does the stored one. */
  function validateValue(): string {
    if (rules.disabled || isEmpty() || text.value === stored.value) return ''
    const ruleError = rules.rule ? validateFormat(text.value, rules.rule, rules.decimals) : ''
    return ruleError || (rules.validator?.(text.value) ?? '')
  }

  function validate({ skipRequired }: ValidateOptions = {}): string {
    const isMissing = isEmpty() && rules.required && !rules.disabled && !skipRequired
    refusal.value = isMissing
      ? rules.missing || `请先填写${fieldName(rules.label)}!`
      : validateValue()
    return refusal.value
  }

  const emptyError = () =>
    rules.emptyMessage ||
    (rules.required && rules.rule ? validateFormat('', rules.rule, rules.decimals) : '')

  /** Runs the rules when the field is left, and shows a toast for an invalid value. */
  function check() {
    // A value that was only looked at is left to the submit.
    const valueError = typed.value === undefined ? '' : validateValue()
    const message = isEmpty() ? emptyError() : valueError
    if (!message) return
    showToast(message)
    // Marked once the tap that left the field has arrived, because the message moves what is below.
    const left = text.value
    after(0, () => {
      if (text.value !== left) return
      if (isEmpty()) validate()
      else refusal.value = message
    })
  }

  watch(text, () => (refusal.value = ''))
  const isInvalid = computed(() => !!validateValue())
  /** What is already wrong while the user types. */
  const typingError = computed(() =>
    isInvalid.value && text.value === typed.value ? rules.validateTyping?.(text.value) : '',
  )

  const own: Field = {
    element,
    text: () => text.value,
    validate,
    refuse: (message) => (refusal.value = message),
    isInvalid,
  }
  form?.fields.add(own)
  onScopeDispose(() => form?.fields.delete(own))

  return {
    error: computed(() => refusal.value || typingError.value),
    isInvalid,
    stored,
    check,
    markTyped: (text: string) => (typed.value = text),
  }
}

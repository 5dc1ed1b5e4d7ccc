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
import { fieldName } from '@/utils/format'
import { type RuleKind, validateFormat } from '@/utils/formatRules'

interface ValidateOptions {
  /** Leaves empty required fields to the page, which checks them in an order of its own. */
  skipRequired?: boolean
}

interface Field {
  element: Readonly<Ref<HTMLElement | null>>
  validate: (options: ValidateOptions) => string
  refuse: (message: string) => void
  isInvalid: Readonly<Ref<boolean>>
}

interface FormOptions {
  /**
   * The record being edited. Its values are accepted whatever their format until the user types, so
   * the form itself must check those that it computes with.
   */
  stored?: () => unknown
  /** Limits which fields can be missing, such as to the selected cards of a list. */
  needs?: (field: HTMLElement) => boolean
}

interface Form {
  fields: Set<Field>
  isStored: (text: string) => boolean
  ifValid: IfValid
}

/** Returns a computed result for display, or "--" while any field of the form is invalid. */
type IfValid = <T>(result: T) => T | string

const formKey: InjectionKey<Form> = Symbol('form')

/** For `needs`: accepts the fields of selected cards only. */
export const isOnSelectedCard = (field: HTMLElement): boolean =>
  !!field.closest('article')?.querySelector('[aria-checked=true]')

/** Returns every text and number in a record, as the fields show them. */
function textsOf(value: unknown): string[] {
  if (typeof value === 'string' || typeof value === 'number') return [String(value)]
  return value && typeof value === 'object' ? Object.values(value).flatMap(textsOf) : []
}

/** Collects the fields below the calling component, so that a submit can run their rules again. */
export function useFields({ stored, needs = () => true }: FormOptions = {}) {
  const fields = shallowReactive(new Set<Field>())
  const hasInvalid = computed(() => [...fields].some((field) => field.isInvalid.value))
  const ifValid: IfValid = (result) => (hasInvalid.value ? '--' : result)
  // Copied at once, because some forms edit the record in place.
  const loaded = shallowRef(new Set<string>())
  watch(
    () => stored?.(),
    (record) => (loaded.value = new Set(textsOf(record))),
    { immediate: true, flush: 'sync' },
  )
  provide(formKey, { fields, isStored: (text) => loaded.value.has(text), ifValid })

  /** Marks every missing or invalid field, and returns them in their order on screen. */
  function mark({ skipRequired }: ValidateOptions) {
    const refused = [...fields].flatMap((field) => {
      const element = field.element.value
      const isNeeded = !skipRequired && (!element || needs(element))
      const text = field.validate({ skipRequired: !isNeeded })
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
    const target = (page && controlNamed(message, page, missing)) ?? missing[0]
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
      const missing = mark({}).flatMap(({ element }) => element ?? [])
      pointTo(message, missing)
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
  const error = ref('')
  const isEmpty = () => !value()?.trim()
  const form = inject(formKey, undefined)
  const typed = ref<string>()
  const { after } = useTimers()

  function validateText(): string {
    if (rules.disabled) return ''
    const text = value() ?? ''
    const ruleError = rules.rule ? validateFormat(text, rules.rule, rules.decimals) : ''
    return ruleError || (isEmpty() ? '' : (rules.validator?.(text) ?? ''))
  }

  /** Returns what is wrong with the value, or "". An empty one passes, and so does a stored one. */
  function validateValue(): string {
    const text = value() ?? ''
    const isStored = text !== typed.value && form?.isStored(text)
    return isEmpty() || isStored ? '' : validateText()
  }

  function validate({ skipRequired }: ValidateOptions = {}): string {
    const isMissing = isEmpty() && rules.required && !rules.disabled && !skipRequired
    error.value = isMissing
      ? rules.missing || `请先填写${fieldName(rules.label)}!`
      : validateValue()
    return error.value
  }

  /** Runs the rules when the field is left, and shows a toast for an invalid value. */
  function check() {
    // A value that was only looked at is left to the submit.
    if (!isEmpty() && typed.value === undefined) return
    const ruleError = isEmpty() && !rules.required ? '' : validateText()
    const message = (isEmpty() && rules.emptyMessage) || ruleError
    if (!message) return
    showToast(message)
    // Marked once the tap that left the field has arrived, because the message moves what is below.
    const left = value()
    after(0, () => {
      if (value() !== left) return
      if (isEmpty()) validate()
      else error.value = message
    })
  }

  watch(value, () => (error.value = ''))

  const own: Field = {
    element,
    validate,
    refuse: (message) => (error.value = message),
    isInvalid: computed(() => !!validateValue()),
  }
  form?.fields.add(own)
  onScopeDispose(() => form?.fields.delete(own))

  return { error, check, markTyped: (text: string) => (typed.value = text) }
}

import {
  inject,
  nextTick,
  onScopeDispose,
  provide,
  ref,
  watch,
  type InjectionKey,
  type Ref,
} from 'vue'
import { showToast } from '@/runtime/notices'
import { validateFormat, type RuleKind } from '@/utils/ranvo'

interface ValidateOptions {
  /** Leaves empty required fields to the page, which checks them in an order of its own. */
  skipRequired?: boolean
}

interface Field {
  element: Readonly<Ref<HTMLElement | null>>
  validate: (options: ValidateOptions) => string
}

interface FormOptions {
  /**
   * Accepts a value that the user has left as it was loaded, whatever its format. The form
   * itself must check the values that it computes with, or that a scale or a calculation fills in.
   */
  keepsStored?: boolean
  /** Brings an invalid field on screen before it is focused, such as by opening its tab. */
  reveal?: (field: HTMLElement) => void
}

const formKey: InjectionKey<FormOptions & { fields: Set<Field> }> = Symbol('form')

/** Collects the fields below the calling component, so that a submit can run their rules again. */
export function useFields({ reveal, ...form }: FormOptions = {}) {
  const fields = new Set<Field>()
  provide(formKey, { ...form, fields })

  async function focus(element: HTMLElement) {
    if (reveal) {
      reveal(element)
      await nextTick()
    }
    element.focus()
  }

  /** Marks every invalid field, focuses the first on screen and returns its message, or "". */
  function validate(options: ValidateOptions = {}): string {
    const invalid = [...fields].flatMap((field) => {
      const text = field.validate(options)
      return text ? { text, element: field.element.value } : []
    })
    invalid.sort((a, b) => {
      const isAfter = a.element && b.element && a.element.compareDocumentPosition(b.element) & 2
      return isAfter ? 1 : -1
    })
    if (invalid[0]?.element) void focus(invalid[0].element)
    return invalid[0]?.text ?? ''
  }

  /** Returns true when all fields are valid; otherwise shows the first message as a toast. */
  function check(options?: ValidateOptions): boolean {
    const message = validate(options)
    if (message) showToast(message)
    return !message
  }

  return { validate, check }
}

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

/** The tap on a submit button first blurs the field; both events fall within this time. */
const sameTapMs = 500

/** Validates one field. Its error stays until the field has a new value. */
export function useFieldRules(
  rules: Readonly<FieldRules>,
  value: () => string | null | undefined,
  element: Readonly<Ref<HTMLElement | null>>,
) {
  const error = ref('')
  const isEmpty = () => !value()?.trim()
  const form = inject(formKey, undefined)
  let rejectedAt = -Infinity
  let wasTyped = false

  function validateText(): string {
    if (rules.disabled) return ''
    const text = value() ?? ''
    const ruleError = rules.rule ? validateFormat(text, rules.rule, rules.decimals) : ''
    return ruleError || (isEmpty() ? '' : (rules.validator?.(text) ?? ''))
  }

  function validate({ skipRequired }: ValidateOptions = {}): string {
    if (!isEmpty()) return (error.value = form?.keepsStored && !wasTyped ? '' : validateText())
    // Block the submit when the blur from the same tap has just rejected and cleared the value.
    if (error.value && Date.now() - rejectedAt < sameTapMs) return error.value
    const isMissing = rules.required && !skipRequired
    return (error.value = isMissing ? rules.missing || `请先填写${rules.label ?? ''}!` : '')
  }

  /** Runs the rules when the field is left. Returns false and shows a toast for an invalid value. */
  function check(): boolean {
    // Passing through a field must not erase what it holds.
    if (!isEmpty() && !wasTyped) return true
    const ruleError = isEmpty() && !rules.required ? '' : validateText()
    const message = (isEmpty() && rules.emptyMessage) || ruleError
    if (!message) return true
    showToast(message)
    if (isEmpty()) validate()
    else {
      error.value = message
      rejectedAt = Date.now()
    }
    return false
  }

  watch(value, () => {
    if (!isEmpty()) error.value = ''
  })

  const own: Field = { element, validate }
  form?.fields.add(own)
  onScopeDispose(() => form?.fields.delete(own))

  return { error, check, markTyped: () => (wasTyped = true) }
}

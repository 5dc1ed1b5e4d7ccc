import { inject, onScopeDispose, provide, ref, watch, type InjectionKey, type Ref } from 'vue'
import { formatCheck, formatFault, type RuleKind } from '@/utils/ranvo'

interface Field {
  element: Readonly<Ref<HTMLElement | null>>
  validate: () => string
}

const fieldsKey: InjectionKey<Set<Field>> = Symbol('fields')

/**
 * The fields of a form, for its submit: `validate()` runs the rules of all again, marks what is wrong
 * and gives the first fault in the order on screen, or an empty text.
 */
export function useFields() {
  const fields = new Set<Field>()
  provide(fieldsKey, fields)

  function validate(): string {
    const wrong = [...fields].flatMap((field) => {
      const text = field.validate()
      return text ? { text, element: field.element.value } : []
    })
    wrong.sort((a, b) => {
      const isAfter = a.element && b.element && a.element.compareDocumentPosition(b.element) & 2
      return isAfter ? 1 : -1
    })
    wrong[0]?.element?.focus()
    return wrong[0]?.text ?? ''
  }

  return { validate }
}

export interface FieldRules {
  label?: string | undefined
  required?: boolean | undefined
  /** What a submit says while it is empty; "请先填写" and the label when nothing else is said. */
  missing?: string | undefined
  rule?: RuleKind | undefined
  /** Decimals that the rule allows. */
  decimals?: number | undefined
}

/** The rules of one field. What was wrong stays beside it until it has a new value. */
export function useFieldRules(
  rules: Readonly<FieldRules>,
  value: () => unknown,
  element: Readonly<Ref<HTMLElement | null>>,
) {
  const error = ref('')
  const isEmpty = () => {
    const now = value()
    return Array.isArray(now) ? !now.length : String(now ?? '').trim() === ''
  }

  function validate(): string {
    if (isEmpty()) {
      error.value = rules.required ? rules.missing || `请先填写${rules.label ?? ''}!` : ''
    } else {
      error.value = rules.rule ? formatFault(value(), rules.rule, rules.decimals) : ''
    }
    return error.value
  }

  /** Runs the rule, with its notice; false when the value must go. */
  function check(): boolean {
    if (!rules.rule || (isEmpty() && !rules.required)) return true
    const isGood = formatCheck(value(), rules.rule, rules.decimals)
    if (!isGood) validate()
    return isGood
  }

  watch(value, () => {
    if (!isEmpty()) error.value = ''
  })

  const fields = inject(fieldsKey, undefined)
  const own: Field = { element, validate }
  fields?.add(own)
  onScopeDispose(() => fields?.delete(own))

  return { error, check }
}

import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { type Component, defineComponent, h, nextTick, ref, shallowRef } from 'vue'
import { useFields } from '@/composables/useFields'
import NumberField from './NumberField.vue'
import TextField from './TextField.vue'

/** A form with one field, which can be taken off the screen. */
function formWith(field: Component, props: object) {
  const model = ref('')
  const isShown = ref(true)
  const record = shallowRef<object>()
  let fields!: ReturnType<typeof useFields>
  const form = defineComponent(() => {
    fields = useFields({ stored: () => record.value })
    const bound = { 'onUpdate:modelValue': (value: string) => (model.value = value) }
    return () =>
      isShown.value && h(field, { label: '值', modelValue: model.value, ...bound, ...props })
  })
  const wrapper = mount(form)
  async function type(keys: string) {
    const input = wrapper.get('input')
    await input.setValue('')
    for (const key of keys) await input.setValue(input.element.value + key)
    await input.trigger('blur')
  }
  return { model, isShown, record, fields, type, input: () => wrapper.get('input') }
}

const overHundred = (text: string) => (Number(text) > 100 ? '太大' : '')

test.each<[name: string, field: Component, props: object, invalid: string, valid: string]>([
  ['number', NumberField, {}, '92..50', '92.50'],
  ['whole number', NumberField, { whole: true }, '2.5', '2'],
  ['signed number', NumberField, { signed: true }, '-', '-5'],
  ['number with few decimals', NumberField, { decimals: 2 }, '9.505', '9.50'],
  ['number in a table', NumberField, { bare: true }, '9..5', '9.5'],
  ['number with a limit', NumberField, { validator: overHundred }, '101', '100'],
  ['weight', NumberField, { rule: 'weight' }, '0', '0.5'],
  ['price', NumberField, { rule: 'price' }, '10,30', '10.30'],
  ['quantity', NumberField, { rule: 'quantity', whole: true }, '1o', '10'],
  ['phone', TextField, { rule: 'phone' }, '1380000000', '13800000001'],
  ['email', TextField, { rule: 'email' }, 'a@b', 'a@b.cn'],
  ['identity', TextField, { rule: 'identity' }, '11010119900307123', '110101199003071234'],
  ['bank card', TextField, { rule: 'bankCard' }, '62220212345678', '622202 1234 56789'],
  ['code', TextField, { rule: 'phoneCode' }, '12345', '123456'],
  ['plate', TextField, { rule: 'carNum' }, '京A1234', '京A12345'],
  ['text with a rule of its own', TextField, { validator: overHundred }, '101', '5'],
])(
  'an invalid %s stays and blocks until it is corrected or emptied',
  async (...[, field, props, invalid, valid]) => {
    const form = formWith(field, { ...props, required: false })
    const { fields, model, isShown, type, input } = form
    await type(invalid)
    expect(input().element.value).toBe(invalid)
    await expect.poll(() => input().attributes('aria-invalid')).toBe('true')
    expect([!!fields.validate(), fields.ifValid(7, model.value)]).toEqual([true, '--'])

    isShown.value = false
    await expect.poll(() => fields.validate()).toBe('')
    isShown.value = true
    await expect.poll(() => !!fields.validate()).toBe(true)
    expect(input().element.value).toBe(invalid)

    await type(valid)
    expect([fields.validate(), fields.ifValid(7, model.value)]).toEqual(['', 7])
    await type(invalid)
    await type('')
    expect([model.value, fields.validate()]).toEqual(['', ''])
  },
)

test("only the field's own stored value is accepted without a check", async () => {
  const { model, record, fields, type, input } = formWith(NumberField, {
    decimals: 2,
    maxlength: 4,
  })
  model.value = '8.605'
  record.value = { price: 8.605, status: '9..5' }
  await nextTick()
  const isAccepted = () => [!fields.validate(), fields.ifValid(true, [model.value])]
  expect(isAccepted()).toEqual([true, true])
  expect(input().attributes('maxlength')).toBe('5')

  await type('9..5')
  expect(isAccepted()).toEqual([false, '--'])
  await type('8.605')
  expect(isAccepted()).toEqual([true, true])
  expect(input().attributes('aria-invalid')).toBe('false')
  model.value = '9..5'
  await nextTick()
  expect(isAccepted()).toEqual([false, '--'])
})

test('a result counts only the values that it is computed from', async () => {
  const { fields, type } = formWith(NumberField, {})
  await type('9..5')
  expect([fields.ifValid(7, ['2', { price: 3 }]), fields.ifValid(7, [{ price: '9..5' }])]).toEqual([
    7,
    '--',
  ])
})

import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { useFields } from '@/composables/useFields'
import { exact } from '@/utils/decimal'
import NumberField from './NumberField.vue'

async function typeInto(keys: string, props: object, value = '', stored?: string) {
  const model = ref(value)
  let fields!: ReturnType<typeof useFields>
  const form = defineComponent(() => {
    fields = useFields({ stored: () => ({ weight: stored }) })
    const bound = { 'onUpdate:modelValue': (value: string) => (model.value = value) }
    return () => h(NumberField, { label: '重量', modelValue: model.value, ...bound, ...props })
  })
  const input = mount(form).get('input')
  for (const key of keys) {
    const { value } = input.element
    await input.setValue(key === '⌫' ? value.slice(0, -1) : value + key)
  }
  await input.trigger('blur')
  return { model, input, validate: fields.validate }
}

const round = (typed: string) => (/\.\d{3}/.test(typed) ? exact(typed).round(2).toFixed() : typed)

test.each([
  ['12.50', {}, '12.50', ''],
  ['１２。５', {}, '12.5', ''],
  ['4030.', { rule: 'weight' }, '4030', ''],
  ['.5', {}, '0.5', ''],
  ['.', { required: true }, '.', '请输入正确的数字！'],
  ['-', { signed: true }, '-', '请输入正确的数字！'],
  ['92..50', {}, '92..50', '请输入正确的数字！'],
  ['五', {}, '五', '请输入正确的数字！'],
  ['-50', { signed: true }, '-50', ''],
  ['-50', {}, '-50', '不能输入负数！'],
  ['1e3', {}, '1e3', '请输入正确的数字！'],
  ['1.2.3', { message: '重量有误' }, '1.2.3', '重量有误'],
  ['2.5', { whole: true, rule: 'quantity' }, '2.5', '数量必须大于0且为整数！'],
  ['0', { whole: true, rule: 'quantity' }, '0', '数量必须大于0且为整数！'],
  ['50.123', { decimals: 2 }, '50.123', '最多保留2位小数！'],
  ['8.6000', { rule: 'price' }, '8.6', ''],
  ['20.0', { whole: true, rule: 'quantity' }, '20', ''],
  ['10,300', {}, '10300', ''],
  ['１，２００', { rule: 'weight' }, '1200', ''],
  ['1,234,567.5', {}, '1234567.5', ''],
  ['-1,200', { signed: true }, '-1200', ''],
  ['10,3000⌫', {}, '10300', ''],
  ['10,3⌫⌫.5', {}, '10.5', ''],
  ['1,2', { rule: 'weight' }, '1,2', '重量必须大于0，最大保留2位小数！'],
  ['2000.0015', { adjust: round }, '2000', ''],
  ['101', { validator: (text: string) => (+text > 100 ? '太大' : '') }, '101', '太大'],
])('typing %s with %o holds "%s" and submits with "%s"', async (keys, props, value, message) => {
  const { model, validate } = await typeInto(keys, props)
  expect([model.value, validate()]).toEqual([value, message])
})

test.each(['10,', '10,3', '10,30', '10,3000', '0,500', '1.2,345', '1,23,456', ',5'])(
  '%s is no number',
  async (keys) => {
    const { model, validate } = await typeInto(keys, {})
    expect([model.value, validate()]).toEqual([keys, '请输入正确的数字！'])
  },
)

test.each([
  ['8.6000', { rule: 'weight' }, ''],
  ['2.0', { whole: true, rule: 'quantity' }, ''],
  ['0.000', { rule: 'weight' }, '重量必须大于0，最大保留2位小数！'],
  ['8.605', { decimals: 2 }, '最多保留2位小数！'],
  ['面议', {}, '请输入正确的数字！'],
])('an untouched %s with %o survives a blur', async (stored, props, message) => {
  const fresh = await typeInto('', props, stored)
  expect([fresh.model.value, fresh.validate()]).toEqual([stored, message])
  const edited = await typeInto('', props, stored, stored)
  expect([edited.model.value, edited.validate()]).toEqual([stored, ''])
})

test.each([
  ['5', '8.60', '最多保留2位小数！'],
  ['1', '8.605', '最多保留2位小数！'],
  ['', '', '请先填写重量!'],
])('an edit form refuses "%s" typed after "%s"', async (keys, stored, text) => {
  const { validate } = await typeInto(keys, { decimals: 2, required: true }, stored, stored)
  expect(validate()).toBe(text)
})

test.each(['8.605', '8.6000', '0.000', '面议'])(
  'a stored %s that is typed again is as it was',
  async (stored) => {
    const { model, input, validate } = await typeInto('1⌫', { rule: 'weight' }, stored, stored)
    expect([model.value, validate(), input.attributes('aria-invalid')]).toEqual([
      stored,
      '',
      'false',
    ])
  },
)

test('a value set by the page replaces what is being typed', async () => {
  const { model, input } = await typeInto('5.', {})
  model.value = '1840'
  await expect.poll(() => input.element.value).toBe('1840')
})

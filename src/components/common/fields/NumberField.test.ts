import { mount } from '@vue/test-utils'
import { defineComponent, h, ref } from 'vue'
import { expect, test } from 'vitest'
import { useFields } from '@/composables/useFields'
import { exact } from '@/utils/decimal'
import NumberField from './NumberField.vue'

async function typeInto(keys: string, props: object) {
  const model = ref('')
  let fields!: ReturnType<typeof useFields>
  const form = defineComponent(() => {
    fields = useFields()
    const bound = { 'onUpdate:modelValue': (value: string) => (model.value = value) }
    return () => h(NumberField, { label: '重量', modelValue: model.value, ...bound, ...props })
  })
  const input = mount(form).get('input')
  for (const key of keys) await input.setValue(input.element.value + key)
  return { model, input, validate: fields.validate }
}

const round = (typed: string) => (/\.\d{3}/.test(typed) ? exact(typed).round(2).toFixed() : typed)

test.each([
  ['12.50', {}, '12.50', ''],
  ['１２。５', {}, '12.5', ''],
  ['4030.', { rule: 'weight' }, '4030', ''],
  ['.5', {}, '0.5', ''],
  ['.', { required: true }, '', '请先填写重量!'],
  ['-50', { signed: true }, '-50', ''],
  ['-50', {}, '', '不能输入负数！'],
  ['1e3', {}, '', '请输入正确的数字！'],
  ['1.2.3', { message: '重量有误' }, '', '重量有误'],
  ['2.5', { whole: true, rule: 'quantity' }, '', '数量必须大于0且为整数！'],
  ['0', { whole: true, rule: 'quantity' }, '0', '数量必须大于0且为整数！'],
  ['50.123', { decimals: 2 }, '', '最多保留2位小数！'],
  ['2000.0015', { adjust: round }, '2000', ''],
  ['101', { validator: (text: string) => (+text > 100 ? '太大' : '') }, '101', '太大'],
])('typing %s with %o holds "%s" and submits with "%s"', async (keys, props, value, message) => {
  const { model, validate } = await typeInto(keys, props)
  expect([model.value, validate()]).toEqual([value, message])
})

test('the tap that empties an invalid optional field does not also submit the form', async () => {
  const { input, validate } = await typeInto('2.5', { whole: true })
  await input.trigger('blur')
  expect([input.element.value, validate()]).toEqual(['', '请输入整数！'])
})

test('a value set by the page replaces what is being typed', async () => {
  const { model, input } = await typeInto('5.', {})
  model.value = '1840'
  await expect.poll(() => input.element.value).toBe('1840')
})

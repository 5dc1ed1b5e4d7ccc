import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { defineComponent, h, nextTick } from 'vue'
import { toast } from '@/runtime/notices'
import { isOnSelectedCard, useFieldRules, useFields } from './useFields'

const placeholders: Record<string, string> = { 联系方式: '请填写车主手机号码' }

const field = defineComponent({
  props: {
    label: { type: String, required: true },
    value: { type: String, required: true },
  },
  setup(props) {
    const element = { value: null as HTMLElement | null }
    const rules = { label: props.label, required: true }
    const { error } = useFieldRules(rules, () => props.value, element as never)
    const ref = (input: unknown) => void (element.value = input as HTMLElement)
    return () =>
      h('div', { class: 'form-row' }, [
        h('span', { class: 'form-label' }, props.label),
        h('input', { ref, placeholder: placeholders[props.label], 'aria-invalid': !!error.value }),
      ])
  },
})

const card = (isSelected: boolean, fields: Record<string, string>) =>
  h('article', [
    h('button', { role: 'checkbox', 'aria-checked': isSelected }),
    Object.entries(fields).map(([label, value]) => h(field, { label, value })),
  ])

test.each<[message: string, fields: Record<string, string>, target: string]>([
  ['请先填写联系人电话!', { 联系人: '', 联系人电话: '' }, '联系人电话'],
  ['联系人电话有误！', { 联系人: '', 联系人电话: '1' }, '联系人电话'],
  ['【危废名称】和【终端处置去向】不能为空', { 终端处置去向: '5', 危废名称: '' }, '危废名称'],
  ['请先填写车主手机号码!', { 车主: '', 联系方式: '' }, '联系方式'],
])('"%s" leads from %o to %s on the selected card', async (message, values, target) => {
  let fields!: ReturnType<typeof useFields>
  const form = defineComponent(() => {
    fields = useFields({ needs: isOnSelectedCard })
    return () =>
      h('div', { class: 'page-shell' }, [
        card(false, { ...values, [target]: '' }),
        card(true, values),
      ])
  })
  const wrapper = mount(form, { attachTo: document.body })
  expect(fields.check(() => message)).toBe(false)
  await nextTick()
  await nextTick()
  const [ignored, selected] = wrapper.findAll('article')
  expect(selected!.element.contains(document.activeElement)).toBe(true)
  expect(document.activeElement?.closest('.form-row')?.textContent).toBe(target)
  expect(ignored!.findAll('[aria-invalid=true]')).toHaveLength(0)
  wrapper.unmount()
})

test.each([
  ['请先填写【车牌号】！', '车牌号：', 2],
  ['请先上传行驶证!', '行驶证', 2],
  ['毛重必须大于皮重！', '毛重(KG)', 3],
  ['必填项不能为空！', '姓名', 2],
])('"%s" is shown, leads to %s and marks %i fields', async (message, label, marked) => {
  let fields!: ReturnType<typeof useFields>
  const form = defineComponent(() => {
    fields = useFields()
    return () =>
      h('div', { class: 'page-shell' }, [
        h(field, { label: '毛重(KG)', value: '5' }),
        h(field, { label: '姓名', value: '' }),
        h(field, { label: '车牌号：', value: '' }),
        h('button', { class: 'photo-add' }, '行驶证'),
      ])
  })
  const wrapper = mount(form, { attachTo: document.body })
  expect(fields.check(() => '')).toBe(true)
  expect(fields.check(() => message)).toBe(false)
  await nextTick()
  await nextTick()
  expect(toast.value?.text).toBe(message)
  expect(wrapper.findAll('[aria-invalid=true]')).toHaveLength(marked)
  expect(
    (document.activeElement?.closest('.form-row') ?? document.activeElement)?.textContent,
  ).toBe(label)
  wrapper.unmount()
})

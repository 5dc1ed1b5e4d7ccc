import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { defineComponent, h, nextTick } from 'vue'
import { toast } from '@/runtime/notices'
import { useFieldRules, useFields } from './useFields'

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
        h('input', { ref, 'aria-invalid': !!error.value }),
      ])
  },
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

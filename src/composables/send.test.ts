import { expect, test, vi } from 'vitest'
import { mask, toast } from '@/runtime/notices'
import { send } from './send'

const bug = () => {
  throw new TypeError('while building the body')
}

test.each([
  ['success', async () => ({ code: 200 }), true, '成功', 0],
  ['a reply without data', async () => ({ code: 200 }), true, '成功', 0],
  ['an expired log-in', async () => ({ code: 401 }), false, '失败', 0],
  ['a reported refusal', () => Promise.reject('500'), false, undefined, 0],
  ['our own bug', bug, false, '失败', 1],
])('send after %s', async (_, request, isSent, text, logs) => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  toast.value = undefined as typeof toast.value
  const reply = await send<{ code: number }>(
    () => {
      expect(mask.value?.text).toBe('提交中')
      return request()
    },
    { loading: '提交中', done: '成功', failed: '失败' },
  )
  expect([!!reply, toast.value?.text, mask.value]).toEqual([isSent, text, undefined])
  expect(logged).toHaveBeenCalledTimes(logs)
  logged.mockRestore()
})

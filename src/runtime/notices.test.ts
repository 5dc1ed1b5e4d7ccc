import { beforeEach, expect, test, vi } from 'vitest'
import {
  hideLoading,
  mask,
  openDialogs,
  showDialog,
  showLoading,
  showToast,
  toast,
} from './notices'

beforeEach(() => {
  vi.useFakeTimers()
  hideLoading()
})

test('a toast closes the mask and outlives later masks', () => {
  showLoading()
  showToast('已保存')
  expect(mask.value).toBeUndefined()
  showLoading()()
  vi.advanceTimersByTime(1400)
  expect(toast.value?.text).toBe('已保存')
  vi.advanceTimersByTime(200)
  expect(toast.value).toBeUndefined()
})

test('closing a mask closes only that one', () => {
  const closeFirst = showLoading('一')
  const closeSecond = showLoading('二')
  closeFirst()
  expect(mask.value?.text).toBe('二')
  closeSecond()
  expect(mask.value).toBeUndefined()
})

test('dialogs queue, and a double tap confirms once', async () => {
  const first = showDialog({ text: '一' })
  const second = showDialog({ text: '二' })
  const { answer } = openDialogs[0]!
  answer({ confirm: true, cancel: false })
  answer({ confirm: false, cancel: true })
  await expect(first).resolves.toMatchObject({ confirm: true })
  expect(openDialogs).toHaveLength(1)
  openDialogs[0]!.answer({ confirm: false, cancel: true })
  await expect(second).resolves.toMatchObject({ confirm: false })
})

import { expect, test, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { uploadFile } from '@/api/upload'
import { mask, showToast, toast } from '@/runtime/notices'
import { useFormUploads } from './useUploads'

vi.mock('@/api/upload', () => ({ uploadFile: vi.fn() }))

const createUploads = () => createApp({}).runWithContext(() => effectScope().run(useFormUploads)!)

test('a form waits for its uploads and is held back while one has failed', async () => {
  const uploads = createUploads()
  const keep = vi.fn()
  vi.mocked(uploadFile).mockRejectedValueOnce(new Error('500'))
  const failed = uploads.begin(new File(['a'], 'a.pdf'), keep)
  expect(await uploads.settled()).toBe(false)
  expect([keep.mock.calls.length, toast.value?.text]).toEqual([0, '有文件未上传成功，请重试或删除'])

  vi.mocked(uploadFile).mockResolvedValue({ url: '/a' })
  void failed.retry()
  expect(await uploads.settled()).toBe(true)
  expect(keep).toHaveBeenCalledExactlyOnceWith({ url: '/a' })

  // A file without a tile is dropped when it fails, and still holds the form back.
  vi.mocked(uploadFile).mockRejectedValueOnce(new Error('500'))
  void uploads.upload(new File(['b'], 'b.pdf'), keep)
  expect(await uploads.settled()).toBe(false)
})

test('no toast unlocks the form while it waits for its uploads', async () => {
  const uploads = createUploads()
  vi.mocked(uploadFile).mockResolvedValue({ url: '/a' })
  uploads.begin(new File(['a'], 'a.pdf'), () => showToast('上传成功'))
  const settled = uploads.settled()
  showToast('上传成功')
  expect([mask.value?.text, toast.value?.text]).toEqual(['正在上传', '上传成功'])
  expect([await settled, mask.value]).toEqual([true, undefined])
})

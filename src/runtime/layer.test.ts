import { expect, it } from 'vitest'
import { showLayer } from './layer'
import { mask, toast } from './notices'

it('reports a map or scanner that fails to load, without blocking the screen', async () => {
  const opening = showLayer(() => Promise.reject(new Error('lost on the way')))
  expect(mask.value).toBeDefined()
  expect(await opening).toBeUndefined()
  expect(toast.value?.text).toBe('加载失败，请检查网络后重试')
  expect(mask.value).toBeUndefined()
})

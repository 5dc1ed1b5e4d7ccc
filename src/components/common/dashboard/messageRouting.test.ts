import { beforeEach, expect, test, vi } from 'vitest'
import { toast } from '@/runtime/notices'
import { openPage } from '@/runtime/pages'
import { parseAddress, type QueryInput } from '@/runtime/query'
import { onGoToPageClick, type RoutedMessage } from './messageRouting'

vi.mock('@/runtime/pages', () => ({ openPage: vi.fn() }))
beforeEach(() => vi.clearAllMocks())

const common = '/pages/system/socialSources/common'
const office = '/pages/system/socialSources/adminRole'

test.each<[message: RoutedMessage, role: string | undefined, path: string, query: QueryInput]>([
  [{ type: 'RYZJLQ', dealStatus: 0 }, 'ywjl', `${office}/driverManageAdd`, { viewType: 'edit' }],
  [{ type: 'RYZJLQ', dealStatus: '1' }, 'ywjl', `${office}/driverManageAdd`, { viewType: 'view' }],
  [{ type: 'RYZJCQ', dealStatus: 0 }, undefined, `${office}/driverManageAdd`, { viewType: 'view' }],
  [{ type: 'CLWH', dealStatus: 0 }, 'ywjl', `${office}/carManageAdd`, { viewType: 'edit' }],
  [{ type: 'CLWH', dealStatus: 1 }, 'ywjl', `${office}/carManageInfo`, {}],
  [{ type: 'KPSQ' }, 'dc', `${common}/invoiceApplicationDetails`, {}],
])('%o for %s', (message, role, path, query) => {
  onGoToPageClick({ businessId: 'A&1', ...message }, role)
  expect(openPage).toHaveBeenCalledExactlyOnceWith(path, { id: 'A&1', ...query })
})

test('weigh tickets and receipts open by their ticket, in the right direction', () => {
  onGoToPageClick({ type: 'RKD', businessId: '7' })
  onGoToPageClick({ type: 'CKD', businessId: '7' })
  const page = `${common}/reviewProcess/stockIncomeConfirmInfo`
  expect(vi.mocked(openPage).mock.calls).toEqual([
    [page, { type: 'in', poundId: '7' }],
    [page, { type: 'out', poundId: '7' }],
  ])
})

test('a notice is passed as a record in the query', () => {
  onGoToPageClick({ type: 'TZGG', businessId: '9' })
  const [path, query] = vi.mocked(openPage).mock.calls[0]!
  expect(parseAddress(path, query)).toEqual({
    path: '/pages/index/moreNotice/details',
    query: { params: '{"id":"9"}' },
  })
})

test('a desktop-only message shows a hint, and an unknown type is ignored', () => {
  toast.value = undefined
  onGoToPageClick({ type: 'fxkp' })
  expect(toast.value).toBeUndefined()
  onGoToPageClick({ type: 'FXKP' })
  expect(toast.value).toMatchObject({ text: '请到Tolmara电脑端【我的待办】处理。' })
  expect(openPage).not.toHaveBeenCalled()
})

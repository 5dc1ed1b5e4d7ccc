import { type ListReply, serverRequest } from '@/api/request'
import type { Served } from '@/utils/serverData'

/** A bank card whose payments exceed the personal tax threshold. */
export interface StatisticsRole {
  bankCard: string
  driver: string
  /** Yuan. */
  total: number | string
}

interface Search {
  bankCard: string
  isOnlyShowOver: true
  pageNum: number
  pageSize: number
}

export const getStatistics = (search: Search) =>
  serverRequest<ListReply<Served<StatisticsRole>>>({
    url: '/bizpc/statisticsRole/statistics/page',
    method: 'post',
    kind: 'read',
    params: { pageNum: search.pageNum, pageSize: search.pageSize },
    data: search,
  })

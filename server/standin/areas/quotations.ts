import type { Api } from '../core/api'
import { filter } from '../core/engine'
import { quotations } from '../records/quotations'

const homeCity = '110000'

export default function quotationArea(api: Api): void {
  api.get('/biz/todayQuotation/getNewTodayQuotation', ({ query }) =>
    filter(
      quotations.rows,
      { ...query, areaCode: query['areaCode'] || homeCity },
      { areaCode: 'is', type: 'is', quotationTimeStr: ['createTime', 'has'] },
    ),
  )
}

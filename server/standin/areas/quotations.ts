import type { Api } from '../api'
import { filter } from '../engine'
import { quotations } from '../quotations'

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

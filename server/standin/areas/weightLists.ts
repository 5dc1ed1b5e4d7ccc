import type { Api, Call } from '../core/api'
import { filter, page, type Values } from '../core/engine'
import { agreeTickets, type Receipt, receipts, sendTickets, ticketRow } from '../records/receipts'

/** Weighbridge tickets: the receiving plant ("hs") sends them, the sender ("cf") agrees. */
export default function weightListArea(api: Api): void {
  const root = '/biz/waste/weightList'
  const list = (partyOf: (row: Receipt) => string | undefined) => (call: Call) => {
    const own = receipts.rows.filter(
      (row) => row.ticket && partyOf(row) === call.user.company.companyId,
    )
    const matches = { cfFigureCode: 'is', wasteId: 'is', status: 'in' } as const
    return page(filter(own.map(ticketRow), call.query, matches), call.query)
  }
  const posted = ({ body }: Call) =>
    (body as unknown as Values[]).map(({ id, remark }) => ({ row: receipts.get(id), remark }))

  api.get(
    `${root}/hsGetList`,
    list((row) => row.companyId),
  )
  api.get(
    `${root}/cfGetList`,
    list((row) => row.source?.companyId),
  )
  api.put(`${root}/hsEdit`, (call) => sendTickets(call.user, posted(call)))
  api.put(`${root}/cfEdit`, (call) =>
    agreeTickets(
      call.user,
      posted(call).map(({ row }) => row),
    ),
  )
}

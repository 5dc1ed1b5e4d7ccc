import type { DataReply, ListReply, Params } from '@/api/request'
import * as producer from '@/api/waste/producerWeightListApi'
import * as plant from '@/api/waste/weightListApi'
import type { SendOptions } from '@/composables/send'
import { exact } from '@/utils/decimal'

type Ticket = plant.WeightList
type Picked = Ticket & { remark: string }

interface TicketTab {
  text: string
  status: string
  load: (query: Params) => Promise<ListReply<Ticket>>
  /** Moves the picked tickets on. A tab without it has no ticks. */
  post?: (tickets: Picked[]) => Promise<DataReply>
  texts?: SendOptions
  takesRemark?: boolean
}

export interface TicketSettings {
  tabs: readonly TicketTab[]
  isPlant: boolean
}

/** Returns true when the two weights differ and nothing explains it. Blanks count as a remark. */
export const isUnexplained = (ticket: Omit<Ticket, 'id'>): boolean =>
  !exact(ticket.cfDeliveryWeight).eq(exact(ticket.hsReceiptWeight)) && !ticket.remark

const confirming = (
  api: typeof producer,
  more: Pick<TicketTab, 'post' | 'texts'> = {},
): TicketTab[] => [
  {
    text: '待确认',
    status: 'YFQ',
    load: api.getWeightListCfGetList,
    post: (tickets) => api.putWeightListCfEdit(tickets.map(({ id }) => ({ id }))),
    ...more,
  },
  { text: '确认记录', status: 'YTY', load: api.getWeightListCfGetList },
]

export const producerTickets: TicketSettings = { tabs: confirming(producer), isPlant: false }

export const ownWasteTickets: TicketSettings = { tabs: confirming(plant), isPlant: true }

const withRemarks = (tickets: Picked[]) => tickets.map(({ id, remark }) => ({ id, remark }))
const texts = { loading: '提交中...', done: '提交成功！' }

/** Both sides: the tickets of waste received, then those of waste that the plant has sent away. */
export const plantTickets: TicketSettings = {
  tabs: [
    {
      text: '待发起',
      status: 'DFQ',
      load: plant.getWeightListHsGetList,
      post: (tickets) => plant.putWeightListHsEdit(withRemarks(tickets)),
      texts,
      takesRemark: true,
    },
    { text: '发起记录', status: 'YFQ,YTY', load: plant.getWeightListHsGetList },
    ...confirming(plant, {
      post: (tickets) => plant.putWeightListCfEdit(withRemarks(tickets)),
      texts,
    }),
  ],
  isPlant: true,
}

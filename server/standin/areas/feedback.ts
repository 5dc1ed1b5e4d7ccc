/*
 * Lets users send feedback, correct it while it is unanswered, and read the answer, while managers
 * and admins handle what their own company sent in. Access is built up in steps: `visible` admits
 * the author and those who may handle the entry, and `open` further requires that it is
 * unanswered. Editing and handling both start from `open` and then narrow it to their own side.
 */
import type { FeedbackCenter, FeedbackForm } from '../../../src/api/feedback/feedbackCenterApi'
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import type { Api } from '../core/api'
import {
  filter,
  numericId,
  page,
  pick,
  refuse,
  type Row,
  table,
  type Values,
  when,
} from '../core/engine'
import { type Account, accountOf } from '../records/accounts'

interface Feedback extends FeedbackCenter, Row {
  userId: string
  companyId: string
}

const authorOf = (user: Account) => ({
  userId: user.id,
  companyId: user.company.companyId,
  userName: user.nickName,
  contact: user.nickName,
  contactPhone: user.phonenumber,
})

type Seed = [phone: string, type: number, speed: number, message: string, answer?: string]

const seeds: Seed[] = [
  ['13800000001', 1, 2, '扫描门店卡后页面一直转圈，重新打开才恢复。'],
  ['13800000001', 2, 1, '昨天城北中转仓的过磅单重量与现场不一致。', '已核对磅房数据并更正。'],
  ['13800000002', 3, 1, '希望油桶列表能按距离排序。'],
  ['13800000004', 1, 3, '打印机连接成功后没有出标签。', '已更换打印机固件。'],
  ['13800000003', 2, 2, '门店地址显示在隔壁区，无法导航。'],
]

/**
 * Repeats the five seeds three times, each row dated further back than the one before. Seeds with
 * an answer start as handled. Every seed phone must belong to an account, since the lookup is
 * asserted.
 */
export const feedbacks = table<Feedback>(
  () =>
    Array.from({ length: 15 }, (_, at) => {
      const [phone, type, speed, message, handlerMessage] = seeds[at % seeds.length]!
      return {
        ...authorOf(accountOf(phone)!),
        id: numericId(),
        type,
        speed,
        message,
        image: at % 5 === 0 ? '/static/images/demo/gate.svg' : '',
        remark: '',
        status: handlerMessage ? (1 as const) : (0 as const),
        ...(handlerMessage && { handlerUserName: '吴国栋', handlerMessage }),
        createTime: when(-at, -2),
      }
    }),
  numericId,
)

/**
 * Only the first role counts, so a manager role in second place gives no right to handle.
 */
const mayHandle = (user: Account, one: Feedback) =>
  one.companyId === user.company.companyId &&
  isOneOf(user.roles[0], [Role.businessManager, Role.admin])

export default function feedbackArea(api: Api): void {
  const given = (body: Values) => {
    const form = pick<FeedbackForm, keyof FeedbackForm>(body, [
      'type',
      'message',
      'speed',
      'image',
      'remark',
    ])
    if (!form.type || !form.message || !form.speed) refuse('请完善反馈信息')
    return form as FeedbackForm
  }
  const visible = (id: unknown, user: Account) => {
    const one = feedbacks.get(id)
    return one.userId === user.id || mayHandle(user, one) ? one : refuse('数据不存在')
  }
  const open = (id: unknown, user: Account) => {
    const one = visible(id, user)
    return one.status === 0 ? one : refuse('该反馈已处理')
  }

  // List type '1' shows what the caller may handle; any other value shows the caller's own
  // entries.
  api.post('/system/app/feedbackCenter/page', ({ body, user }) => {
    const rows = feedbacks.rows.filter((one) =>
      body['listType'] === '1' ? mayHandle(user, one) : one.userId === user.id,
    )
    return page(
      filter(rows, body, { status: 'is', type: 'is', speed: 'is', userName: 'has' }),
      body,
    )
  })
  api.get('/system/app/feedbackCenter/:id', ({ params, user }) => visible(params['id'], user))

  api.post(
    '/system/app/feedbackCenter',
    ({ body, user }) =>
      feedbacks.add({ ...given(body), ...authorOf(user), status: 0, createTime: when() }).id,
  )
  api.put('/system/app/feedbackCenter', ({ body, user }) => {
    const one = open(body['id'], user)
    // `open` also lets handlers through, so authorship needs its own check here.
    if (one.userId !== user.id) refuse('只能修改自己的反馈')
    return Object.assign(one, given(body)).id
  })
  api.post('/system/app/feedbackCenter/handle', ({ body, user }) => {
    const one = open(body['id'], user)
    // The reverse case: `open` admits the author, who may not answer unless also entitled to
    // handle.
    if (!mayHandle(user, one)) refuse('当前操作没有权限', 403)
    if (!body['handlerMessage']) refuse('请填写处理结果！')
    // The answer is cut to 80 characters, and status 1 closes the entry to further edits and
    // answers through `open`.
    Object.assign(one, {
      status: 1,
      handlerMessage: String(body['handlerMessage']).slice(0, 80),
      handlerUserName: user.nickName,
    })
  })
}

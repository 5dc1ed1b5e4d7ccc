import { type Account, accounts, roleNames } from '../records/accounts'
import { messages, notify } from '../records/messages'
import { Refusal, refuse, type Row, type Values, when } from './engine'

export type Outcome = 'open' | 'passed' | 'rejected' | 'withdrawn'

/** A request's progress, which each kind maps to its own status fields. */
export interface Position {
  outcome: Outcome
  /** Index of the due step in the chain; the chain's length once the request is closed. */
  step: number
  /** `step` counted as the pages do: node 1 is the applicant, node 2 the first approver. */
  node: number
}

/** A role key, or several of which any one may decide. */
type Step = string | readonly string[]

export interface ApprovalKind<T> {
  chain: readonly Step[] | ((row: T) => readonly Step[])
  /** Decision codes of requests and history rows. Defaults to `flowCodes`. */
  codes?: typeof flowCodes
  historyKey: keyof T & string
  /** The history row's field that holds the code. Defaults to `childStatus`. */
  historyCodeKey?: string
  /** Returns the record's status fields. Written onto the record after every move. */
  fields: (position: Position, row: T) => Partial<T>
  /** A later role of the chain may decide early; the request then moves past that role. */
  allowsEarly?: boolean
  /** Adds a history row for each step that an early approval skips. */
  recordsSkipped?: boolean
  /** The applicant may decide their own request. */
  allowsOwn?: boolean
  /** Only a rejection needs an opinion. */
  passNeedsNoOpinion?: boolean
  /** Defaults to the applicant, while the request is open. */
  mayWithdraw?: (row: T, actor: Actor, position: Position) => boolean
  /** Lists a request under "DCL" for someone who does not decide it, such as its applicant. */
  alsoPending?: (row: T, actor: Actor, position: Position) => boolean
  /** The to-do for the next approver: its `warnInfo` type and a name such as "出库申请". */
  message?: (row: T) => { type: string; name: string } | undefined
  onClose?: (row: T, outcome: Outcome) => void
}

/** The signed-in user and the role that the request names (`role` or `staff`). */
export interface Actor {
  user: Account
  role: string
}

export const flowCodes = { submit: 'YFQ', pass: 'TY', reject: 'BH', withdraw: 'CH' }
export const confirmCodes = { submit: 'WTS', pass: 'YQR', reject: 'YBH', withdraw: 'YCH' }
const reassignCode = 'ZQ'

interface Progress {
  applicantId: string
  companyId: string
  outcome: Outcome
  step: number
  /** The user who was handed the due step. */
  assigneeId?: string | undefined
  /** Roles that have passed, rejected or reassigned the request. */
  handledBy: string[]
}

// A symbol survives `{ ...row }` and never reaches a reply.
const progressKey = Symbol('approval')
const progressOf = (row: object) => (row as { [progressKey]?: Progress })[progressKey]

/** Refuses a role that the token's user does not hold. Without a role, the first one acts. */
export function actorOf(user: Account, role?: unknown): Actor {
  const key = String(role || user.roles[0])
  if (!user.roles.includes(key)) refuse('当前用户没有该角色！')
  return { user, role: key }
}

export interface SeedOptions {
  /** Steps that have been passed; `Infinity` completes the request. */
  passes?: number
  end?: 'rejected' | 'withdrawn'
  daysAgo?: number
  /** Leaves a to-do for the due approver. */
  notifies?: boolean
}

/** Runs one kind of request along its chain of roles. */
export class ApprovalChain<T extends Row> {
  private readonly codes: typeof flowCodes

  constructor(private readonly kind: ApprovalKind<T>) {
    this.codes = kind.codes ?? flowCodes
  }

  position(row: T): Position {
    const { outcome, step } = this.progress(row)
    return { outcome, step, node: step + 2 }
  }

  isApplicant = (row: T, user: Account) => progressOf(row)?.applicantId === user.id

  /** Returns the record, or refuses a user of another company. */
  read(row: T, user: Account): T {
    return progressOf(row)?.companyId === user.company.companyId ? row : refuse('无权查看该数据！')
  }

  /** Whether it is this actor's turn. */
  isDue(row: T, actor: Actor): boolean {
    const { step } = this.progress(row)
    return this.stepOf(row, actor) === step
  }

  /** The rows of a list tab: "DCL" to handle, "YCL" handled, "YFQ" raised by the user. */
  tab(rows: readonly T[], tab: unknown, actor: Actor): T[] {
    const isPending = (row: T) =>
      this.isDue(row, actor) || !!this.kind.alsoPending?.(row, actor, this.position(row))
    return rows.filter((row) => {
      const progress = progressOf(row)
      if (progress?.companyId !== actor.user.company.companyId) return false
      if (tab === 'DCL') return isPending(row)
      if (tab === 'YCL') return progress.handledBy.includes(actor.role) && !isPending(row)
      return tab === 'YFQ' ? this.isApplicant(row, actor.user) : !tab
    })
  }

  /** Starts the chain for a new record, or again after a rejection or withdrawal. */
  submit(row: T, user: Account): T {
    const outcome = progressOf(row)?.outcome
    if (outcome === 'open' || outcome === 'passed') refuse('当前状态不允许该操作！')
    this.start(row, user, when())
    this.notifyNext(row)
    return row
  }

  /** Passes or rejects; `code` is the decision code of the request. */
  decide(row: T, actor: Actor, code: unknown, remark: unknown): void {
    const isPass = code === this.codes.pass
    if (!isPass && code !== this.codes.reject) refuse('审批状态错误！')
    const opinion = String(remark ?? '')
    if (!opinion && !(isPass && this.kind.passNeedsNoOpinion)) refuse('请填写审批意见！')
    this.advance(row, actor, this.allowedStep(row, actor), isPass, opinion, when())
    this.notifyNext(row)
  }

  /** Decides each listed `id` once. Rows that are refused are reported after the rest is decided. */
  decideAll(rows: readonly T[], list: unknown, actor: Actor, code: unknown, remark: unknown): void {
    const entries = Array.isArray(list) ? (list as (Values | null)[]) : []
    const ids = new Set(entries.map((entry) => String(entry?.['id'])))
    if (!ids.size) refuse('请选择数据！')
    const refusals: string[] = []
    for (const id of ids) {
      try {
        this.decide(rows.find((row) => row.id === id) ?? refuse('数据不存在'), actor, code, remark)
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        refusals.push(error.message)
      }
    }
    const decided = ids.size - refusals.length
    if (refusals[0] && !decided) refuse(refusals[0])
    if (refusals[0]) refuse(`已处理${decided}条，${refusals.length}条未处理：${refusals[0]}`)
  }

  withdraw(row: T, actor: Actor): void {
    this.checkOpen(row, actor)
    const { mayWithdraw } = this.kind
    const isAllowed = mayWithdraw
      ? mayWithdraw(row, actor, this.position(row))
      : this.isApplicant(row, actor.user)
    if (!isAllowed) refuse('当前角色不能撤回该申请！')
    this.cancel(row, actor, when())
    this.notifyNext(row)
  }

  /** Hands the due step of all the rows to one user, or of none if one is refused. */
  reassign(rows: readonly T[], actor: Actor, to: Account): void {
    if (to.id === actor.user.id) refuse('不能转签给自己！')
    if (to.company.companyId !== actor.user.company.companyId) refuse('不能转签给其他单位的人员！')
    for (const row of rows) {
      this.allowedStep(row, actor)
      if (this.isApplicant(row, to) && !this.kind.allowsOwn) refuse('不能转签给申请人！')
    }
    for (const row of new Set(rows)) {
      const progress = this.progress(row)
      progress.assigneeId = to.id
      progress.handledBy.push(actor.role)
      this.log(row, actor, reassignCode, `转签给${to.nickName}`, when())
      this.notifyNext(row)
    }
  }

  /** Gives a seeded record its history and state. Returns the record. */
  seed(row: T, applicant: Account, options: SeedOptions = {}): T {
    const { passes = 0, end, daysAgo = 1, notifies } = options
    // A quarter of an hour per step, but never later than now.
    const time = (step: number) => [when(-daysAgo, (step + 1) / 4), when()].sort()[0]!
    const approver = (step: number): Actor => {
      const role = this.steps(row)[step]![0]!
      return { role, user: accounts.rows.find((user) => user.roles[0] === role)! }
    }
    this.start(row, applicant, time(-1))
    const count = Math.min(passes, this.steps(row).length)
    for (let step = 0; step < count; step++) {
      this.advance(row, approver(step), step, true, '同意', time(step))
    }
    if (end === 'withdrawn') this.cancel(row, actorOf(applicant), time(count))
    if (end === 'rejected') {
      this.advance(row, approver(count), count, false, '数据有误，请核对后重新提交', time(count))
    }
    if (notifies) this.notifyNext(row)
    return row
  }

  private progress = (row: T) => progressOf(row) ?? refuse('该记录未发起审批！')

  private steps(row: T): string[][] {
    const { chain } = this.kind
    return (typeof chain === 'function' ? chain(row) : chain).map((step) => [step].flat())
  }

  /** The first step from the due one on that the actor holds, or -1. */
  private stepOf(row: T, { user, role }: Actor): number {
    const { step, assigneeId, companyId } = this.progress(row)
    if (user.company.companyId !== companyId) return -1
    if (this.isApplicant(row, user) && !this.kind.allowsOwn) return -1
    if (assigneeId) return assigneeId === user.id ? step : -1
    return this.steps(row).findIndex((roles, at) => at >= step && roles.includes(role))
  }

  private checkOpen(row: T, { user }: Actor): void {
    this.read(row, user)
    if (this.progress(row).outcome !== 'open') refuse('该申请已结束，不能再处理！')
  }

  private allowedStep(row: T, actor: Actor): number {
    this.checkOpen(row, actor)
    if (this.isApplicant(row, actor.user) && !this.kind.allowsOwn) refuse('不能审批自己的申请！')
    const step = this.stepOf(row, actor)
    const isAllowed = this.kind.allowsEarly ? step >= 0 : step === this.progress(row).step
    return isAllowed ? step : refuse('当前角色不能审批该申请！')
  }

  private start(row: T, user: Account, time: string): void {
    const progress: Progress = {
      applicantId: user.id,
      companyId: user.company.companyId,
      outcome: 'open',
      step: 0,
      handledBy: progressOf(row)?.handledBy ?? [],
    }
    Object.assign(row, { [progressKey]: progress })
    this.log(row, actorOf(user), this.codes.submit, '', time)
    this.moveTo(row, 'open', 0)
  }

  private advance(
    row: T,
    actor: Actor,
    step: number,
    isPass: boolean,
    opinion: string,
    time: string,
  ): void {
    const progress = this.progress(row)
    const skipped = isPass && this.kind.recordsSkipped ? step - progress.step : 0
    for (const roles of this.steps(row).slice(step - skipped, step)) {
      this.log(row, actor, this.codes.pass, `代${roleNames[roles[0]!]}审批`, time)
    }
    progress.handledBy.push(actor.role)
    this.log(row, actor, isPass ? this.codes.pass : this.codes.reject, opinion, time)
    const isLast = step + 1 === this.steps(row).length
    this.moveTo(row, !isPass ? 'rejected' : isLast ? 'passed' : 'open', step + 1)
  }

  private cancel(row: T, actor: Actor, time: string): void {
    this.log(row, actor, this.codes.withdraw, '', time)
    this.moveTo(row, 'withdrawn', 0)
  }

  private moveTo(row: T, outcome: Outcome, next: number): void {
    const step = outcome === 'open' ? next : this.steps(row).length
    Object.assign(this.progress(row), { outcome, step, assigneeId: undefined })
    Object.assign(row, this.kind.fields(this.position(row), row))
    if (outcome !== 'open') this.kind.onClose?.(row, outcome)
  }

  private log(row: T, { user, role }: Actor, code: string, remark: string, time: string): void {
    const { historyKey, historyCodeKey = 'childStatus' } = this.kind
    const entry = {
      createName: user.nickName,
      roleName: roleNames[role],
      [historyCodeKey]: code,
      remark: remark || null,
      createTime: time,
    }
    Object.assign(row, { [historyKey]: [...((row[historyKey] ?? []) as object[]), entry] })
  }

  private notifyNext(row: T): void {
    const { type, name } = this.kind.message?.(row) ?? {}
    if (!type) return
    for (const message of messages.rows) {
      if (message.type === type && String(message.businessId) === row.id) message.dealStatus = 1
    }
    const applicant = accounts.find(this.progress(row).applicantId)?.nickName ?? ''
    for (const user of accounts.rows) {
      if (!this.isDue(row, actorOf(user))) continue
      notify(user, 'DB', type, `${name}待审批`, `${applicant}提交的${name}等待您审批。`, row.id)
    }
  }
}

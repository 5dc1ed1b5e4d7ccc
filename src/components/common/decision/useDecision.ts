import { computed, reactive } from 'vue'
import type { DataReply } from '@/api/request'
import { send } from '@/composables/send'
import { useLeaveLater, useSubmit } from '@/composables/useSubmit'

export interface DecisionSettings<S> {
  /** `subject` is what was given to `pass` or `reject`, such as a row. */
  post: (decision: { isPass: boolean; opinion: string; subject: S }) => Promise<DataReply>
  /** Pre-fills the opinion of a pass. */
  passOpinion?: string
  /** Requires an opinion only for a rejection, with this message. */
  rejectionMissing?: string
  /** Keeps the dialog open until the decision has succeeded. */
  staysOpen?: boolean
  /** Runs under the lock, so that a retry waits for it. */
  onFailure?: () => void | Promise<void>
  /** Milliseconds until the page goes back after a success, or what a page that stays does. */
  after: number | (() => unknown)
}

export type Decision = Pick<
  ReturnType<typeof useDecision>,
  'dialog' | 'isLocked' | 'missing' | 'confirm' | 'cancel'
>

/** A reload brings the same record as another object. */
function idOf(subject: unknown) {
  const { id, contractId } = (subject ?? {}) as { id?: unknown; contractId?: unknown }
  return id ?? contractId ?? subject
}

/**
 * Passing and rejecting with an opinion; `DecisionDialog` draws the dialog. One decision runs at a
 * time: locked from the tap until a failure, or until the page has left or `after` has ended.
 */
export function useDecision<S = void>(settings: DecisionSettings<S>) {
  const { post, passOpinion = '', rejectionMissing, staysOpen, after } = settings
  const dialog = reactive({ isOpen: false, isPass: true, opinion: '' })
  let subject: S
  /** The subject's opinions, by `isPass`: one for a pass is never sent with a rejection. */
  const typed = new Map<boolean, string>()

  const leaveLater = useLeaveLater()

  const { submit, isBusy: isLocked } = useSubmit(
    async (request: () => Promise<DataReply>, done: string, then: typeof after) => {
      const reply = await send(request, { loading: '提交中', done })
      if (!reply) return settings.onFailure?.()
      typed.clear()
      dialog.isOpen = false
      if (typeof then !== 'number') return void (await then())
      return leaveLater(then)
    },
  )

  function open(isPass: boolean, next: S) {
    if (isLocked.value) return
    if (idOf(next) !== idOf(subject)) typed.clear()
    subject = next
    const opinion = typed.get(isPass) || (isPass ? passOpinion : '')
    Object.assign(dialog, { isPass, opinion, isOpen: true })
  }

  function close() {
    typed.set(dialog.isPass, dialog.opinion)
    dialog.isOpen = false
  }

  /** The message for an empty opinion, or "" when it is accepted. */
  const missing = computed(() =>
    dialog.isPass && rejectionMissing ? '' : (rejectionMissing ?? '请填写审批意见！'),
  )

  function confirm() {
    const { isOpen, isPass, opinion } = dialog
    if (isLocked.value || !isOpen || (!opinion && missing.value)) return
    if (!staysOpen) close()
    void submit(() => post({ isPass, opinion, subject }), '提交成功', after)
  }

  return {
    dialog,
    isLocked,
    missing,
    pass: (next: S) => open(true, next),
    reject: (next: S) => open(false, next),
    confirm,
    cancel: close,
    /** Sends a request without a dialog, such as a withdrawal, under the same lock. */
    run: (
      request: () => Promise<DataReply>,
      options: { done?: string; after?: typeof after } = {},
    ) => submit(request, options.done ?? '提交成功', options.after ?? after),
  }
}

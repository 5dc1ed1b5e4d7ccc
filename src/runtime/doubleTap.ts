/**
 * Gloved hands often tap twice, and by the second tap something else may be under the finger: a
 * new page, the next row's "delete", another button. So a tap never acts on what came under the
 * finger after it began. For a moment after each tap that clicked, another one at its place acts
 * only on a neighbour that was there all along, or on a control that is made for fast taps.
 */

/** Ticks, folds, text boxes and whatever is marked, such as "add a line" or a map. */
const repeatable = [
  '[data-repeat-tap], [data-repeat-tap] a, [role=checkbox], [role=switch], [aria-expanded]',
  '[aria-multiselectable=true] [role=option], summary, input, textarea',
].join()
const controls = `${repeatable}, button, a, label`

/**
 * Pairs of a control and what may follow it at its place: the next page's "back", unless something
 * was entered there, and the next level's options.
 */
const series = [
  ['[aria-label="返回"]', '.page-shell:not(.is-edited) [aria-label="返回"]'],
  ['[role=option]', '[role=option]'],
] as const

/** Counted from the end of the first tap. Ignored taps do not extend it. */
const lockMs = 450
/** Where the first tap has changed the page, faster ones are a double tap in any case. */
const bounceMs = 200
const reachPx = 30

interface Tap {
  at: PointerEvent
  endedAt: number
  hasMoved: boolean
  control: Element | null
  /** The other controls within reach, with their places. */
  neighbours: Map<Element, string>
  hasClicked: boolean
  /** When the screen first showed what the tap did. */
  shownAt: number
}

/** The latest taps, newest first. A busy page receives several before the first one clicks. */
let taps: Tap[] = []
/** The last tap that clicked. */
let first: Tap | undefined

const controlOf = (target: EventTarget | null) =>
  target instanceof Element ? target.closest(controls) : null

function placeOf(control: Element): string {
  const { x, y } = control.getBoundingClientRect()
  return `${Math.round(x)},${Math.round(y)}`
}

const isNear = (one: MouseEvent, other: MouseEvent) =>
  Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) <= reachPx

function tapAt(at: PointerEvent): Tap {
  const control = controlOf(at.target)
  const neighbours = new Map<Element, string>()
  // Half steps also find buttons that are less high than the reach.
  const offsets = [-1, -0.5, 0, 0.5, 1].map((part) => part * reachPx)
  for (const dx of offsets) {
    for (const dy of offsets) {
      const near = controlOf(document.elementFromPoint(at.clientX + dx, at.clientY + dy))
      if (near && near !== control && !near.contains(control)) neighbours.set(near, placeOf(near))
    }
  }
  const endedAt = at.timeStamp
  return { at, endedAt, hasMoved: false, hasClicked: false, control, neighbours, shownAt: Infinity }
}

/**
 * Returns true for the control under the finger, and for one beside it that was there when the
 * touch began: iPhones give it the click, but report where the finger was.
 */
function isMeant({ at, control: touched, neighbours }: Tap, control: Element | null): boolean {
  if (control === touched) return true
  if (!control || (touched && !touched.contains(control))) return false
  if (neighbours.get(control) !== placeOf(control)) return false
  return !control.contains(document.elementFromPoint(at.clientX, at.clientY))
}

/**
 * Returns the tap that an event belongs to. A click has the time of its tap, however late it comes,
 * but on iPhones the time at which it comes. By then the next touch may have begun.
 */
function tapOf(event: UIEvent): Tap | undefined {
  const begun = taps.filter(({ at }) => at.timeStamp <= event.timeStamp)
  if (!begun[0] || event.timeStamp <= begun[0].endedAt) return begun[0]
  const control = controlOf(event.target)
  // A touch that moved clicks only if it was a tap that slipped, so not once another has begun.
  const open = begun.filter((tap) => !tap.hasClicked && (!tap.hasMoved || tap === begun[0]))
  const isOwn = (tap: Tap) => isNear(event as MouseEvent, tap.at) && isMeant(tap, control)
  return open.find(isOwn) ?? open[0] ?? begun[0]
}

/** Returns true when the tap began too soon to be a reaction to what the first one changed. */
const isBounce = ({ at }: Tap) =>
  !!first && at.timeStamp < Math.max(first.endedAt + bounceMs, first.shownAt)

function isSecond(tap: Tap, { detail }: UIEvent): boolean {
  if (!first || tap.hasMoved) return false
  // `detail` counts only a mouse's clicks reliably.
  if (tap.at.pointerType === 'mouse') return detail > 1
  const isSoon = tap.at.timeStamp <= Math.max(first.endedAt + lockMs, first.shownAt)
  return isSoon && isNear(tap.at, first.at)
}

function mayFollow(control: Element | null, tap: Tap, { control: before, neighbours }: Tap) {
  if (!control) return false
  if (control === before) return control.matches(repeatable)
  if (neighbours.get(control) === placeOf(control)) return true
  if (isBounce(tap)) return false
  return series.some(([kind, next]) => before?.matches(kind) && control.matches(next))
}

/** Stops the event if it belongs to an ignored tap. For widgets that act on touches, not clicks. */
export function stopSecondTap(event: UIEvent): void {
  const tap = tapOf(event)
  if (!tap) return
  const control = controlOf(event.target)
  if (isMeant(tap, control)) {
    tap.control = control
    if (!first || !isSecond(tap, event) || mayFollow(control, tap, first)) return
  }
  event.preventDefault()
  event.stopPropagation()
}

/** Guards every click of the app. */
export function ignoreSecondTaps(): void {
  const listen = <K extends keyof DocumentEventMap>(
    type: K,
    listener: (event: DocumentEventMap[K]) => void,
  ) => document.addEventListener(type, listener, true)

  listen('pointerdown', (event) => {
    taps = [tapAt(event), ...taps.slice(0, 5)]
  })
  listen('pointerup', (event) => {
    const [tap] = taps
    if (!tap) return
    tap.endedAt = event.timeStamp
    tap.hasMoved = !isNear(event, tap.at)
  })
  listen('pointercancel', () => {
    if (taps[0]) taps[0].hasMoved = true
  })
  listen('mousedown', (event) => {
    // Keeps the keyboard closed when a text box has come under the finger.
    if (controlOf(event.target)) stopSecondTap(event)
  })
  listen('click', (event) => {
    const tap = tapOf(event)
    // Keys and scripts click with a `detail` of 0. A label passes its click on to its field.
    if (!event.detail || !tap || tap.hasClicked) return
    stopSecondTap(event)
    tap.hasClicked = true
    if (event.defaultPrevented) {
      const pushed = first?.control
      // "Add a line" has pushed itself away from the finger.
      if (!pushed?.matches('button[data-repeat-tap]') || isBounce(tap)) return
      tap.control = pushed
      ;(pushed as HTMLElement).click()
    }
    first = tap
    requestAnimationFrame(() => setTimeout(() => (tap.shownAt = performance.now())))
  })
}

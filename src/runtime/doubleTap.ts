/**
 * Gloved hands often tap twice, and by the second tap something else may be under the finger: a
 * new page, the next row's "delete", another button. So for a moment after each tap that clicked,
 * another one at its place acts only on a neighbour that was there all along, or on a control that
 * is made for fast taps.
 */

/** Ticks, folds, text boxes and whatever is marked, such as "add a line" or a map. */
const repeatable = [
  '[data-repeat-tap], [data-repeat-tap] a, [role=checkbox], [role=switch], [aria-expanded]',
  '[aria-multiselectable=true] [role=option], summary, input, textarea',
].join()
const controls = `${repeatable}, button, a, label`

/** Controls whose like may take their place: the next page's "back", the next level's options. */
const series = ['[aria-label="返回"]', '[role=option]']

/** Counted from the end of the first tap. Ignored taps do not extend it. */
const lockMs = 450
/** Where the first tap has changed the page, faster ones are a double tap in any case. */
const bounceMs = 200
const reachPx = 30

interface Tap {
  at: MouseEvent
  endedAt: number
  control: Element | null
  /** The other controls within reach, with their places. */
  neighbours: Map<Element, string>
}

/** The last tap that clicked, and the current one. */
let first: Tap | undefined
let current: Tap | undefined
let isSecond = false

const controlOf = (target: EventTarget | null) =>
  target instanceof Element ? target.closest(controls) : null

function placeOf(control: Element): string {
  const { x, y } = control.getBoundingClientRect()
  return `${Math.round(x)},${Math.round(y)}`
}

const isNear = (one: MouseEvent, other: MouseEvent) =>
  Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) <= reachPx

function tapAt(at: MouseEvent): Tap {
  const control = controlOf(at.target)
  const neighbours = new Map<Element, string>()
  const offsets = [-reachPx, 0, reachPx]
  for (const dx of offsets) {
    for (const dy of offsets) {
      const near = controlOf(document.elementFromPoint(at.clientX + dx, at.clientY + dy))
      if (near && near !== control && !near.contains(control)) neighbours.set(near, placeOf(near))
    }
  }
  return { at, endedAt: at.timeStamp, control, neighbours }
}

const isBounce = () => !!first && !!current && current.at.timeStamp - first.endedAt < bounceMs

function mayFollow(control: Element | null, { control: before, neighbours }: Tap): boolean {
  if (!control) return false
  if (control === before) return control.matches(repeatable)
  if (neighbours.get(control) === placeOf(control)) return true
  return !isBounce() && series.some((kind) => control.matches(kind) && before?.matches(kind))
}

/** Stops the event if it belongs to an ignored tap. For widgets that act on touches, not clicks. */
export function stopSecondTap(event: Event): void {
  if (!isSecond || !first || mayFollow(controlOf(event.target), first)) return
  event.preventDefault()
  event.stopPropagation()
}

/** Guards every click of the app. */
export function ignoreSecondTaps(): void {
  let isMouse = false

  const listen = <K extends keyof DocumentEventMap>(
    type: K,
    listener: (event: DocumentEventMap[K]) => void,
  ) => document.addEventListener(type, listener, true)

  listen('pointerdown', (event) => {
    isMouse = event.pointerType === 'mouse'
    current = tapAt(event)
    isSecond = !!first && event.timeStamp - first.endedAt <= lockMs && isNear(event, first.at)
  })
  listen('mousedown', (event) => {
    // `detail` counts only a mouse's clicks reliably.
    if (isMouse) isSecond = event.detail > 1
    // Keeps the keyboard closed when a text box has come under the finger.
    if (controlOf(event.target)) stopSecondTap(event)
  })
  listen('pointerup', (event) => {
    if (!current) return
    current.endedAt = event.timeStamp
    if (!isNear(event, current.at)) isSecond = false
  })
  listen('click', (event) => {
    // Keys and scripts click with a `detail` of 0.
    if (!event.detail) return
    stopSecondTap(event)
    if (!event.defaultPrevented) {
      // A label passes its click on to its field.
      isSecond = false
      first = current
    } else if (first?.control?.matches('button[data-repeat-tap]') && !isBounce()) {
      // "Add a line" has pushed itself away from the finger.
      const { control } = first
      first = current && { ...current, control }
      ;(control as HTMLElement).click()
    }
  })
}

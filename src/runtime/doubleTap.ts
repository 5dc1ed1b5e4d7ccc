/**
 * Gloved hands often tap twice, and by the second tap something else may be under the finger: a
 * new page, the next row's "delete", another button. So a second tap is ignored, unless it is on
 * the same repeatable control or on a neighbour that was there all along.
 */

/** Ticks, folds, text boxes and whatever is marked, such as "add a line" or a map. */
const repeatable = '[data-repeat-tap], [role=checkbox], [aria-expanded], summary, input, textarea'
const controls = `${repeatable}, button, a, label`

/** A touch is a second tap when it starts this soon after the last one ended, and this close. */
const pauseMs = 450
const reachPx = 30

interface FirstTap {
  control: Element | null
  /** The other controls within reach, with their places. */
  neighbours: Map<Element, string>
}

let first: FirstTap | undefined
let isSecond = false

const controlOf = (target: EventTarget | null) =>
  target instanceof Element ? target.closest(controls) : null

function placeOf(control: Element): string {
  const { x, y } = control.getBoundingClientRect()
  return `${Math.round(x)},${Math.round(y)}`
}

function firstTap({ target, clientX, clientY }: MouseEvent): FirstTap {
  const control = controlOf(target)
  const neighbours = new Map<Element, string>()
  const offsets = [-reachPx, 0, reachPx]
  for (const dx of offsets) {
    for (const dy of offsets) {
      const near = controlOf(document.elementFromPoint(clientX + dx, clientY + dy))
      if (near && near !== control && !near.contains(control)) neighbours.set(near, placeOf(near))
    }
  }
  return { control, neighbours }
}

/** Stops the event if it belongs to an ignored tap. For widgets that act on touches, not clicks. */
export function stopSecondTap(event: Event): void {
  const control = controlOf(event.target)
  if (!isSecond || !first) return
  if (control === first.control && control?.matches(repeatable)) return
  if (control && first.neighbours.get(control) === placeOf(control)) return
  event.preventDefault()
  event.stopPropagation()
}

/** Guards every click of the app. */
export function ignoreSecondTaps(): void {
  let down: PointerEvent | undefined
  let up: PointerEvent | undefined

  const isNear = (one: MouseEvent, other: MouseEvent) =>
    Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) <= reachPx

  function begin(event: MouseEvent, isRepeat: boolean) {
    isSecond = isRepeat
    if (!isRepeat) first = firstTap(event)
  }

  const listen = <K extends keyof DocumentEventMap>(
    type: K,
    listener: (event: DocumentEventMap[K]) => void,
  ) => document.addEventListener(type, listener, true)

  // `detail` counts only a mouse's clicks reliably: for touch it starts again at the fourth tap,
  // and after a drift that differs between phones.
  listen('pointerdown', (event) => {
    down = event
    if (event.pointerType !== 'mouse')
      begin(event, !!up && event.timeStamp - up.timeStamp <= pauseMs && isNear(event, up))
    up = undefined
  })
  listen('mousedown', (event) => down?.pointerType === 'mouse' && begin(event, event.detail > 1))
  listen('pointerup', (event) => {
    if (down && isNear(event, down)) up = event
    else isSecond = false
  })
  listen('click', (event) => {
    // Keys and scripts click with a `detail` of 0.
    if (!event.detail) return
    stopSecondTap(event)
    if (event.defaultPrevented) return
    // A label passes its click on to its field.
    isSecond = false
    const control = controlOf(event.target)
    if (!first || !control || !first.neighbours.delete(control)) return
    first.control = control
  })
}

import { onMounted, onScopeDispose, type Ref, watch } from 'vue'

type Point = readonly [x: number, y: number]
type Line = readonly Point[]

/** Hand-drawn strokes, in the coordinates of their pad. */
export interface Drawing {
  width: number
  height: number
  lines: readonly Line[]
}

const penWidth = 3

/** Scales and centres the strokes to fit another pad. */
function fitLines(drawing: Drawing, width: number, height: number): Line[] {
  const scale = Math.min(width / drawing.width, height / drawing.height)
  const left = (width - drawing.width * scale) / 2
  const top = (height - drawing.height * scale) / 2
  return drawing.lines.map((line) => line.map(([x, y]) => [left + x * scale, top + y * scale]))
}

function draw(context: CanvasRenderingContext2D, lines: readonly Line[]): void {
  context.strokeStyle = '#1d2129'
  context.lineWidth = penWidth
  context.lineCap = context.lineJoin = 'round'
  for (const line of lines) {
    const [x, y] = line[0]!
    context.beginPath()
    context.moveTo(x, y)
    // Curve through the midpoints: fast strokes have few points and would look angular.
    for (let at = 1; at < line.length - 1; at++) {
      const [nearX, nearY] = line[at]!
      const [nextX, nextY] = line[at + 1]!
      context.quadraticCurveTo(nearX, nearY, (nearX + nextX) / 2, (nearY + nextY) / 2)
    }
    const [endX, endY] = line[line.length - 1]!
    // A dot needs a non-zero length to be drawn.
    context.lineTo(endX + 0.01, endY)
    context.stroke()
  }
}

/** Renders the strokes for upload: cropped, on white, at print resolution. */
export async function pictureOf({ lines }: Drawing, name = 'signature.png'): Promise<File> {
  const margin = 8
  const scale = 3
  const xs = lines.flatMap((line) => line.map(([x]) => x))
  const ys = lines.flatMap((line) => line.map(([, y]) => y))
  const [left, top] = [Math.min(...xs) - margin, Math.min(...ys) - margin]
  const canvas = document.createElement('canvas')
  canvas.width = (Math.max(...xs) + margin - left) * scale
  canvas.height = (Math.max(...ys) + margin - top) * scale
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.scale(scale, scale)
  context.translate(-left, -top)
  draw(context, lines)
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
  return new File(blob ? [blob] : [], name, { type: 'image/png' })
}

export interface Handwriting {
  canvas: Readonly<Ref<HTMLCanvasElement | null>>
  drawing: Ref<Drawing | undefined>
  isLocked: () => boolean
  /** True when the pad is rotated by 90 degrees for signing in landscape. */
  isTurned: () => boolean
}

/** Lets a finger, pen or mouse draw on a canvas. The drawing updates at the end of each stroke. */
export function useHandwriting({ canvas, drawing, isLocked, isTurned }: Handwriting): void {
  let lines: Line[] = []
  let current: Point[] | undefined
  let observer: ResizeObserver | undefined

  function paint() {
    const element = canvas.value
    const context = element?.getContext('2d')
    if (!element || !context) return
    const sharpness = window.devicePixelRatio || 1
    element.width = element.clientWidth * sharpness
    element.height = element.clientHeight * sharpness
    context.scale(sharpness, sharpness)
    draw(context, current ? [...lines, current] : lines)
  }

  function show() {
    const element = canvas.value
    if (!element) return
    const { clientWidth, clientHeight } = element
    lines = drawing.value ? fitLines(drawing.value, clientWidth, clientHeight) : []
    paint()
  }

  function pointOf({ clientX, clientY }: PointerEvent): Point {
    const box = canvas.value!.getBoundingClientRect()
    const [x, y] = isTurned()
      ? [clientY - box.top, box.right - clientX]
      : [clientX - box.left, clientY - box.top]
    return [Math.round(x * 10) / 10, Math.round(y * 10) / 10]
  }

  function onDown(event: PointerEvent) {
    if (isLocked() || !event.isPrimary || event.button) return
    event.preventDefault()
    canvas.value?.setPointerCapture(event.pointerId)
    current = [pointOf(event)]
    paint()
  }

  function onMove(event: PointerEvent) {
    if (!current || !event.isPrimary) return
    const moves = event.getCoalescedEvents?.() ?? []
    current.push(...(moves.length ? moves : [event]).map(pointOf))
    paint()
  }

  function onEnd(event: PointerEvent) {
    const element = canvas.value
    if (!current || !event.isPrimary || !element) return
    lines = [...lines, current]
    current = undefined
    drawing.value = { width: element.clientWidth, height: element.clientHeight, lines }
  }

  onMounted(() => {
    const element = canvas.value
    if (!element) return
    element.addEventListener('pointerdown', onDown)
    element.addEventListener('pointermove', onMove)
    element.addEventListener('pointerup', onEnd)
    element.addEventListener('pointercancel', onEnd)
    // Prevent scrolling and pull-to-refresh while drawing.
    element.addEventListener('touchstart', (event) => event.stopPropagation(), { passive: true })
    observer = new ResizeObserver(show)
    observer.observe(element)
  })
  watch(drawing, show)
  onScopeDispose(() => observer?.disconnect())
}

/** A box inside a square picture, as its distances from the picture's four sides. */
export interface CropBox {
  left: number
  top: number
  right: number
  bottom: number
}

export type CropHandle = 'top' | 'right' | 'bottom' | 'left' | 'rightBottom'

const within = (value: number, least: number, most: number) =>
  Math.min(Math.max(value, least), most)

export function startBox(size: number): CropBox {
  const inset = Math.ceil(Math.min(size, 100) / 2)
  return { left: inset, top: inset, right: inset, bottom: inset }
}

/** The box keeps its size and stays on the picture. */
export function moveBox(start: CropBox, dx: number, dy: number): CropBox {
  const x = within(dx, -start.left, start.right)
  const y = within(dy, -start.top, start.bottom)
  return {
    left: start.left + x,
    right: start.right - x,
    top: start.top + y,
    bottom: start.bottom - y,
  }
}

/** A dragged side stops at the picture's border and at the opposite side. */
export function dragHandle(
  start: CropBox,
  handle: CropHandle,
  dx: number,
  dy: number,
  size: number,
): CropBox {
  const box = { ...start }
  if (handle === 'top') box.top = within(start.top + dy, 0, size - start.bottom)
  if (handle === 'left') box.left = within(start.left + dx, 0, size - start.right)
  if (handle === 'right' || handle === 'rightBottom') {
    box.right = within(start.right - dx, 0, size - start.left)
  }
  if (handle === 'bottom' || handle === 'rightBottom') {
    box.bottom = within(start.bottom - dy, 0, size - start.top)
  }
  return box
}

export const cropSize = (box: CropBox, size: number) => ({
  width: size - box.left - box.right,
  height: size - box.top - box.bottom,
})

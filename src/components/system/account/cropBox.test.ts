import { describe, expect, it } from 'vitest'
import { cropSize, dragHandle, moveBox, startBox } from './cropBox'

describe('crop box', () => {
  const start = startBox(390)

  it('begins 50 px from every side', () => {
    expect(cropSize(start, 390)).toEqual({ width: 290, height: 290 })
  })

  it('moves as far as the border and keeps its size', () => {
    const moved = moveBox(start, 500, -20)
    expect(moved).toEqual({ left: 100, right: 0, top: 30, bottom: 70 })
    expect(cropSize(moved, 390)).toEqual({ width: 290, height: 290 })
  })

  it.each([
    ['right', -500, 0, { width: 0, height: 290 }],
    ['right', 500, 0, { width: 340, height: 290 }],
    ['left', -500, 0, { width: 340, height: 290 }],
    ['top', 0, 500, { width: 290, height: 0 }],
    ['bottom', 0, 10, { width: 290, height: 300 }],
    ['rightBottom', -40, -500, { width: 250, height: 0 }],
  ] as const)('%s dragged by %i, %i', (handle, dx, dy, size) => {
    expect(cropSize(dragHandle(start, handle, dx, dy, 390), 390)).toEqual(size)
  })
})

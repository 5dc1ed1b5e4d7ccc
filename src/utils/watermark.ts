/*
 * Draws a text as a repeating background, through a directive or through `$watermark`. Both end in
 * the same two functions.
 */
import type { App, Directive } from 'vue'
import { drawTile, isPageElement, type TileOptions } from '@/runtime/canvas'

export type WatermarkOptions = Partial<TileOptions>

const defaults: TileOptions = {
  fontSize: 11,
  color: 'rgba(0, 0, 0, 0.1)',
  rotate: 45,
  density: 120,
  text: '',
}

/** Returns one watermark tile as a PNG data URL. */
export function createWatermark(options: WatermarkOptions): string {
  // Options win over the defaults, even where one is explicitly undefined.
  const tile = { ...defaults, ...options }
  if (tile.text) return drawTile(tile)
  console.error('水印文字内容不能为空')
  return ''
}

export function addWatermark(element: unknown, options: WatermarkOptions): void {
  if (!isPageElement(element)) return console.error('请传入有效的DOM元素')
  const tile = createWatermark(options)
  // Without a text the tile is empty, and the empty value removes an earlier background.
  element.style.backgroundImage = tile && `url(${tile})`
  element.style.backgroundRepeat = 'repeat'
}

const watermark: Directive<HTMLElement, WatermarkOptions> = {
  mounted: (element, { value }) => addWatermark(element, value),
  updated: (element, { value, oldValue }) => {
    // Compares references: a new options object draws again, but a change inside the same object
    // does not.
    if (value !== oldValue) addWatermark(element, value)
  },
}

export function registerWatermark(app: App): void {
  app.config.globalProperties.$watermark = { create: createWatermark, add: addWatermark }
  app.directive('watermark', watermark)
}

/*
 * Turns a waste record into texts cut to the lines of a pre-printed form, then gives each text its
 * coordinates. `labelTexts` comes first and yields strings, arrays of lines and hazard keys;
 * `labelDrawing` takes the table of the chosen size and pairs each line with its point. The two
 * depend on one rule: a field may not yield more lines than it has points. The QR picture comes in
 * as loaded bytes, and without it the drawing has no picture.
 */
import type { Drawing } from '@/runtime/printPicture'
import { displayText } from '@/utils/format'
import type { TagFrom } from './wasteLabel'

/** A label record as pages pass it; any field may be missing. */
export type LabelRecord = { [K in keyof TagFrom]?: TagFrom[K] | null }

/** The hazards that a label marks, by the names that records use. */
export const hazardNames = { FSX: '腐蚀性', YRX: '易燃', DX: '毒性', FYX: '反应性' } as const
type Hazard = keyof typeof hazardNames

/** The texts of a label, cut to the lines of its form. */
export interface LabelTexts {
  wasteName: string
  typeName: string
  code: string
  pattern: string
  /**
   * At most two lines of 15 characters; an empty value gives no line at all.
   */
  mainComponents: string[]
  harmfulComponents: string[]
  emergencyMeasure: string[]
  figureCode: string
  unit: string
  /**
   * User and phone around a slash, which stays even when both are missing.
   */
  contact: string
  generateTime: string
  weight: string
  remark: string
  /**
   * Address of the picture, not printed as text; `makePrintJob` loads it, or leaves the picture
   * out when this is empty.
   */
  qrCode: string
  hazards: Hazard[]
}

/**
 * A new text in `LabelTexts` joins this type, so it does not compile until each entry of
 * `labelSizes` places it.
 */
type Field = Exclude<keyof LabelTexts, 'qrCode' | 'hazards'>

/**
 * Null and undefined become empty text, while 0 stays "0".
 */
const plain = (value: unknown) => String(value ?? '')

/** Splits a value into lines of the given lengths and drops the overflow. */
function lines(value: unknown, ...lengths: number[]): string[] {
  const text = plain(value)
  let at = 0
  // The start is read before `at` moves on: 100 characters with lengths 26 and 56 give 0 to 26 and
  // 26 to 82, and the last 18 are dropped. Only trailing lines can be empty, so the filter never
  // shifts a line to another's point.
  return lengths.map((length) => text.slice(at, (at += length))).filter(Boolean)
}

export function labelTexts(tag: LabelRecord, weightUnit: string): LabelTexts {
  // This key order, not the record's, decides the order of the hazards.
  const hazards = Object.keys(hazardNames) as Hazard[]
  return {
    wasteName: plain(tag.wasteName).slice(0, 15),
    typeName: plain(tag.typeName).slice(0, 15),
    code: plain(tag.code),
    pattern: plain(tag.pattern),
    mainComponents: lines(tag.mainComponents, 15, 15),
    harmfulComponents: lines(tag.harmfulComponents, 15, 15),
    emergencyMeasure: lines(tag.emergencyMeasure, 26, 56),
    figureCode: plain(tag.figureCode),
    unit: plain(tag.unit).slice(0, 16),
    contact: `${plain(tag.user)}/${plain(tag.phone)}`,
    generateTime: displayText(tag.generateTime),
    weight: plain(tag.weight) + weightUnit,
    remark: plain(tag.remark).slice(0, 18),
    qrCode: plain(tag.qrCode),
    hazards: hazards.filter((hazard) => tag.features?.includes(hazardNames[hazard])),
  }
}

type Point = readonly [x: number, y: number]

interface LabelSize {
  /** Side length of the square label, in dots. */
  dots: number
  fontSize: number
  /** Where the picture begins in the print job. */
  imageX: number
  /**
   * One point for each line that `labelTexts` can produce; without it, `at` would throw on
   * destructuring undefined.
   */
  fields: Record<Field, readonly Point[]>
  ticks: Record<Hazard, Point>
  qrCode: { x: number; y: number; size: number }
}

/** Where each value belongs on the pre-printed form, by the label's size in millimetres. */
export const labelSizes = {
  200: {
    dots: 1680,
    fontSize: 44,
    imageX: 50,
    fields: {
      wasteName: [[298.8, 282]],
      typeName: [[298.8, 382.8]],
      code: [[298.8, 478.6]],
      pattern: [[886.8, 478.6]],
      mainComponents: [
        [298.8, 574.4],
        [60, 665.2],
      ],
      harmfulComponents: [
        [298.8, 776],
        [60, 866.8],
      ],
      emergencyMeasure: [
        [298.8, 972.6],
        [60, 1068.4],
      ],
      figureCode: [[336, 1169.2]],
      unit: [[420, 1250]],
      contact: [[504, 1350.8]],
      generateTime: [[298.8, 1451.6]],
      weight: [[886.8, 1451.6]],
      remark: [[210, 1552.4]],
    },
    ticks: {
      FSX: [1174.4, 584.4],
      DX: [1392.8, 584.4],
      YRX: [1174.4, 870],
      FYX: [1392.8, 870],
    },
    qrCode: { x: 1184.4, y: 1240, size: 300 },
  },
  150: {
    dots: 1200,
    fontSize: 36,
    imageX: 40,
    fields: {
      wasteName: [[208, 205]],
      typeName: [[208, 277]],
      code: [[208, 349]],
      pattern: [[632, 349]],
      mainComponents: [
        [208, 421],
        [40, 493],
      ],
      harmfulComponents: [
        [208, 565],
        [40, 637],
      ],
      emergencyMeasure: [
        [208, 709],
        [40, 781],
      ],
      figureCode: [[256, 853]],
      unit: [[320, 925]],
      contact: [[376, 997]],
      generateTime: [[208, 1069]],
      weight: [[632, 1069]],
      remark: [[136, 1141]],
    },
    ticks: {
      FSX: [861, 421],
      DX: [1029, 421],
      YRX: [861, 630],
      FYX: [1029, 630],
    },
    qrCode: { x: 856, y: 885, size: 250 },
  },
} as const satisfies Record<number, LabelSize>

export type TagSize = keyof typeof labelSizes

/** Lays out the values to print; the form itself is pre-printed. */
export function labelDrawing(
  label: LabelTexts,
  tagSize: TagSize,
  qrPicture?: ArrayBuffer,
): Drawing {
  // The wider type lets the same code index either size by field and hazard.
  const size: LabelSize = labelSizes[tagSize]
  const fields = Object.entries(size.fields) as [Field, readonly Point[]][]
  return {
    width: size.dots,
    height: size.dots,
    fontSize: size.fontSize,
    texts: [
      ...fields.flatMap(([field, points]) =>
        [label[field]].flat().map((text, line) => at(text, points[line]!)),
      ),
      ...label.hazards.map((hazard) => at('✔', size.ticks[hazard])),
    ],
    picture: qrPicture && { data: qrPicture, ...size.qrCode },
  }
}

const at = (text: string, [x, y]: Point) => ({ text, x, y })

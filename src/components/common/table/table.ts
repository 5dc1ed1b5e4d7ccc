import { sumText, type Numeric } from '@/utils/decimal'

export interface TableColumn {
  title: string
  key: string
  /** Stays at the left while the table scrolls sideways. */
  fixed?: boolean
  /** Pages name the place of a fixed column; the table finds it by itself. */
  left?: number
  width?: number
  /** Stays blank in the sum row. */
  isNoSum?: boolean
  /** Field that holds the value before a change. */
  oldKey?: string
}

export interface PlacedColumn extends TableColumn {
  width: number
  /** For every cell of the column: where it stops when the table scrolls sideways. */
  stick: { class?: string; style?: { left: string } }
}

/** Cells of a column that stand over several rows: `row.merging`. */
interface Merging {
  colKey: string
  rowSpan: number
}

export const fieldOf = (row: object, key: string | undefined): unknown =>
  key === undefined ? undefined : (row as Record<string, unknown>)[key]

const mergingOf = (row: object) => (fieldOf(row, 'merging') as Merging[] | undefined) ?? []

const special = ['index', 'check', 'merging']
export const isDataColumn = ({ key }: TableColumn) => !special.includes(key)

export function placeColumns(columns: readonly TableColumn[]): PlacedColumn[] {
  let taken = 0
  return columns.map((column) => {
    const width = Math.max(column.width ?? 100, isDataColumn(column) ? 80 : 44)
    const stick = column.fixed ? { class: 'is-fixed', style: { left: `${taken}px` } } : {}
    if (column.fixed) taken += width
    return { ...column, width, stick }
  })
}

export interface TableCell<C> {
  column: C
  value: unknown
  rowSpan: number
}

/**
 * The cells of each row. One is left out only where a merged cell above stands in its place, so a
 * field that the server leaves out never moves the later ones under the wrong headers.
 */
export function cellsOf<C extends TableColumn>(
  columns: readonly C[],
  rows: readonly object[],
): TableCell<C>[][] {
  const covered = columns.map(() => 0)
  return rows.map((row, at) =>
    columns.flatMap((column, place) => {
      if (covered[place]) {
        covered[place]!--
        return []
      }
      const merged = mergingOf(row).find(({ colKey }) => colKey === column.key)?.rowSpan ?? 1
      const rowSpan = Math.max(1, Math.min(merged, rows.length - at))
      covered[place] = rowSpan - 1
      return { column, value: fieldOf(row, column.key), rowSpan }
    }),
  )
}

export interface RowBlock<R> {
  start: number
  rows: R[]
}

/** Cuts a long table into blocks, and never through a merged cell. */
export function blocksOf<R extends object>(rows: readonly R[], size = 25): RowBlock<R>[] {
  const blocks: RowBlock<R>[] = []
  let reach = 0
  rows.forEach((row, at) => {
    const last = blocks[blocks.length - 1]
    if (last && (last.rows.length < size || at < reach)) last.rows.push(row)
    else blocks.push({ start: at, rows: [row] })
    for (const { rowSpan } of mergingOf(row)) reach = Math.max(reach, at + rowSpan)
  })
  return blocks
}

/** The exact sum of a column; blank when a row holds anything but a number written plainly. */
export function columnSum(rows: readonly object[], key: string): string {
  const values = rows.map((row) => fieldOf(row, key) as Numeric)
  return values.every((value) => /^\d+(\.\d+)?$/.test(String(value))) ? sumText(values) : ''
}

export interface FootRow {
  label: string
  /** The other cells, by the key of their column. */
  values: Record<string, string>
}

/** Sums under every column but the first, in whose place the label stands. */
export function footRow(
  label: string,
  columns: readonly TableColumn[],
  valueOf: (column: TableColumn) => string,
): FootRow {
  const summed = columns.filter((column, at) => at > 0 && isDataColumn(column))
  return { label, values: Object.fromEntries(summed.map((one) => [one.key, valueOf(one)])) }
}

import { type Numeric, sumText } from '@/utils/decimal'

export interface TableColumn {
  title: string
  key: string
  /** Stays at the left while the table scrolls sideways. */
  fixed?: boolean
  /** Accepted but unused: the table computes the offset of a fixed column. */
  left?: number
  width?: number
  /** Stays blank in the sum row. */
  isNoSum?: boolean
  /** Field that holds the value before a change. */
  oldKey?: string
}

export interface PlacedColumn extends TableColumn {
  width: number
  /** Sticky positioning, applied to every cell of the column. */
  stick: { class?: string; style?: { left: string } }
}

/** Cells that span several rows: `row.merging`. */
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
 * Returns the cells of each row. A cell is omitted only when a merged cell above covers it, so a
 * missing field never shifts later cells under the wrong headers.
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

/** Splits a long table into blocks without cutting through a merged cell. */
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

/** Returns the exact sum of a column; blank when any value is not a plain number. */
export function columnSum(rows: readonly object[], key: string): string {
  const values = rows.map((row) => fieldOf(row, key) as Numeric)
  return values.every((value) => /^\d+(\.\d+)?$/.test(String(value))) ? sumText(values) : ''
}

export interface FootRow {
  label: string
  /** The other cells, by the key of their column. */
  values: Record<string, string>
  /** The column of a row's only figure, which stays in view so that the row never looks empty. */
  pinnedKey?: string
}

/** Builds the sum row; the first column holds the label. */
export function footRow(
  label: string,
  columns: readonly TableColumn[],
  valueOf: (column: TableColumn) => string,
): FootRow {
  const summed = columns.filter((column, at) => at > 0 && isDataColumn(column))
  return { label, values: Object.fromEntries(summed.map((one) => [one.key, valueOf(one)])) }
}

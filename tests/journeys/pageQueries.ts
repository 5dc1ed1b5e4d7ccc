import type { RoutePath } from '../../src/routes'

type Row = Record<string, string>

/**
 * Pages that show one record: a list of the main server in which their holder finds one, and what
 * the page must be told of it.
 */
export const pageQueries: { [P in RoutePath]?: [list: string, query: (row: Row) => object] } = {
  '/pages/system/socialSources/driver/orderDetails': [
    '/biz/socialSource/list',
    (row) => ({ orderId: row['id'] }),
  ],
}

import type { Api, Call } from './api'
import { refuse } from './engine'

export const forbid = (): never => refuse('当前操作没有权限', 403)

/** Returns an `Api` whose endpoints refuse every caller that `isAllowed` rejects. */
export function restricted(api: Api, isAllowed: (call: Call) => boolean): Api {
  const guard =
    (define: Api['get']): Api['get'] =>
    (path, handler) =>
      define(path, (call) => (isAllowed(call) ? handler(call) : forbid()))
  return {
    get: guard(api.get),
    post: guard(api.post),
    put: guard(api.put),
    delete: guard(api.delete),
  }
}

/**
 * Wraps a request so that only the newest call counts: an older one resolves with undefined, even
 * if it failed.
 */
export function useLatest<A extends unknown[], R>(request: (...args: A) => Promise<R>) {
  let newest = 0

  return async (...args: A): Promise<R | undefined> => {
    const own = ++newest
    try {
      const reply = await request(...args)
      return own === newest ? reply : undefined
    } catch (error) {
      if (own === newest) throw error
      return undefined
    }
  }
}

/**
 * Lets only the answer to the newest question through: `ask` resolves with nothing when another was
 * asked meanwhile.
 */
export function useLatest<A extends unknown[], R>(question: (...args: A) => Promise<R>) {
  let newest = 0

  return async (...args: A): Promise<R | undefined> => {
    const own = ++newest
    try {
      const answer = await question(...args)
      return own === newest ? answer : undefined
    } catch (error) {
      if (own === newest) throw error
      return undefined
    }
  }
}

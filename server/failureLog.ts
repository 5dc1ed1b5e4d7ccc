const intervalSeconds = 10

/** How often each recent failure has recurred since its last line. */
const repeats = new Map<string, number>()

function write(failure: string, line: string): void {
  console.warn(`${new Date().toISOString()} ${line}`)
  repeats.set(failure, 0)
  setTimeout(() => {
    const count = repeats.get(failure)
    repeats.delete(failure)
    if (count) write(failure, `${failure}（${intervalSeconds} 秒内又发生 ${count} 次）`)
  }, intervalSeconds * 1000).unref()
}

/**
 * Logs a failure with its time, and sums up its repeats in one line per interval. The text must not
 * hold a request's path or query, which may carry a key.
 */
export function logFailure(failure: string): void {
  const count = repeats.get(failure)
  if (count === undefined) write(failure, failure)
  else repeats.set(failure, count + 1)
}

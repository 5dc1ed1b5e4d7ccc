const reported = new WeakSet<object>()

/** Marks an error that needs no further handling: the user has been told, or the page shows it. */
export function markReported<E extends object>(error: E): E {
  reported.add(error)
  return error
}

/** The request layer rejects with a bare code or text, or with a marked error. */
export function isReported(error: unknown): boolean {
  return typeof error === 'string' || typeof error === 'number' || reported.has(error as object)
}

/** Logs a caught error unless it is a failed request, so that our own bugs are never swallowed. */
export function logUnexpected(error: unknown): void {
  if (!isReported(error)) console.error(error)
}

/** Returns true for the codes with which a gateway reports that it got no reply from the server. */
export const isGatewayCode = (code: number): boolean => code === 408 || (code > 501 && code < 600)

/** Returns true when the server responded with an error code, as opposed to a lost reply. */
export const isRefusal = (error: unknown): boolean =>
  error === '500' || (typeof error === 'number' && !isGatewayCode(error))

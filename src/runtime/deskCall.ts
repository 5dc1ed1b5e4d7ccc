/** Calls the desk's simulated phone, which the host serves under `/desk/phone`. */
export async function deskCall<T>(path: string, body?: unknown): Promise<T> {
  const reply = await fetch(`/desk/phone/${path}`, {
    method: body === undefined ? 'GET' : 'POST',
    headers: body === undefined ? {} : { 'Content-Type': 'application/json' },
    body: body === undefined ? null : JSON.stringify(body),
  })
  if (!reply.ok) throw new Error(`desk: ${path} ${reply.status}`)
  return (await reply.json()) as T
}

/**
 * Puts together what the printer says: JSON objects that come in pieces or several at once. Answers
 * with the function that takes the bytes; `onReply` gets the `printMsg` of each whole reply.
 */
export function printerReplies(onReply: (printMsg: string) => void): (bytes: Uint8Array) => void {
  let open: string | undefined
  return (bytes) => {
    for (const sign of String.fromCharCode(...bytes)) {
      if (sign === '{') open = ''
      if (open === undefined) continue
      open += sign
      if (sign !== '}') continue
      const reply = readReply(open)
      open = undefined
      if (reply !== undefined) onReply(reply)
    }
  }
}

function readReply(text: string): string | undefined {
  try {
    return String((JSON.parse(text) as { printMsg?: unknown }).printMsg)
  } catch {
    return undefined
  }
}

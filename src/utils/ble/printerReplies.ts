/**
 * Reassembles the printer's JSON replies, which may arrive split or joined. Returns a function that
 * takes bytes; `onReply` receives each reply's `printMsg`.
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

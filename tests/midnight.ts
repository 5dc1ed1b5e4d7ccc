import { setTimeout } from 'node:timers/promises'

/**
 * Waits for the next day if less than `ms` of this one is left. Samples are dated when a test
 * starts, so "today" must not change before it ends.
 */
export async function avoidMidnight(ms: number): Promise<void> {
  const midnight = new Date().setHours(24, 0, 0, 0)
  if (midnight - Date.now() > ms) return
  while (Date.now() < midnight) await setTimeout(midnight - Date.now())
}

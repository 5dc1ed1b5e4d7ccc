import { afterEach } from 'vitest'
import { avoidMidnight } from './midnight'

await avoidMidnight(30_000)

afterEach(() => {
  // Tests of the servers may run without a DOM.
  globalThis.window?.localStorage.clear()
  globalThis.window?.sessionStorage.clear()
})

import { onScopeDispose } from 'vue'

/** Runs `step` on every animation frame until stopped or unmounted. */
export function useFrames(step: (elapsedMs: number) => void) {
  let frame = 0

  function stop() {
    cancelAnimationFrame(frame)
    frame = 0
  }

  function start() {
    if (frame) return
    let before = performance.now()
    const next = (now: number) => {
      frame = requestAnimationFrame(next)
      step(now - before)
      before = now
    }
    frame = requestAnimationFrame(next)
  }

  onScopeDispose(stop)
  return { start, stop }
}

import { onErrorCaptured } from 'vue'

// Vue names the source of an error in development and gives a numbered link in production.
const renderSources = /^(setup function|render function|component update)$|#runtime-(0|1|15)$/

/** Logs an error that stops a descendant from rendering, then calls `handle`. Others pass on. */
export function onRenderError(handle: () => void): void {
  onErrorCaptured((error, _instance, source) => {
    if (!renderSources.test(source)) return
    console.error(error)
    handle()
    return false
  })
}

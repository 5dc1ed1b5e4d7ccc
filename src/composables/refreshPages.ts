import { emitEvent, onEvent } from '@/runtime/events'

/** Tells every open page that a record has changed. Paged lists reload by themselves. */
export const refreshPages = (): void => emitEvent('refreshPage')

/** Runs `reload` whenever a page calls `refreshPages`. */
export function onRefresh(reload: () => unknown): void {
  onEvent('refreshPage', () => void reload())
}

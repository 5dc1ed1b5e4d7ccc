/** Surfaces that receive taps: a page, or a popup over it. */
const surfaces = '.popup, .page-shell > *, #app > *'

/**
 * Gloved hands often tap twice. Ignores the second tap when it lands on a page or dialog that
 * appeared after the first, or on a `data-single-tap` button: one that another button replaces,
 * such as "delete" when the next row moves up.
 */
export function passSecondTaps(): void {
  let tapped: Element | null = null
  const onClick = (event: MouseEvent) => {
    const target = event.target as Element
    const surface = target.closest(surfaces)
    if (event.detail === 1) tapped = surface
    if (event.detail < 2 || (surface === tapped && !target.closest('[data-single-tap]'))) return
    event.preventDefault()
    event.stopPropagation()
  }
  document.addEventListener('click', onClick, true)
}

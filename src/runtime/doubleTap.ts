/** Surfaces that receive taps: a page, or a popup over it. */
const surfaces = '.popup, .page-shell > *, #app > *'

/**
 * Gloved hands often tap twice. Ignores the second tap when it lands on a page or dialog that
 * appeared after the first.
 */
export function passSecondTaps(): void {
  let tapped: Element | null = null
  const onClick = (event: MouseEvent) => {
    const surface = (event.target as Element).closest(surfaces)
    if (event.detail === 1) tapped = surface
    if (event.detail < 2 || surface === tapped) return
    event.preventDefault()
    event.stopPropagation()
  }
  document.addEventListener('click', onClick, true)
}

/** What a tap falls on: a page, or what stands over it. */
const surfaces = '.popup, .page-shell > *, #app > *'

/**
 * Where one tap was meant, a gloved hand taps twice. The second one belongs to what lay there at the
 * first: a page or dialog that has come into its place lets it pass.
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

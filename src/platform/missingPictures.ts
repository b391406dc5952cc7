/** Marks every picture that fails to load; `theme.css` draws a placeholder for it. */
export function markMissingPictures(): void {
  function mark({ target, type }: Event) {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-missing', type === 'error')
  }
  // Neither event bubbles.
  document.addEventListener('error', mark, true)
  document.addEventListener('load', mark, true)
}

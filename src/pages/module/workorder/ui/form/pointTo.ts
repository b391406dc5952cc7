/**
 * Brings into view where something is missing, and lets it glow: the toast that names it may cover
 * it. At once, for a smooth way would lead past fields whose height isn't known yet.
 */
export function pointTo(missing?: Element | null): void {
  missing?.scrollIntoView()
  missing?.animate([{ backgroundColor: 'var(--danger-tint)', offset: 0 }], {
    duration: 2500,
    easing: 'ease-in',
  })
}

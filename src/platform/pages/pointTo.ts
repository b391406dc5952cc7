/**
 * Scrolls to an invalid element and highlights it, since the toast may cover it. The scroll is not
 * animated, because the fields on the way have no known height yet.
 */
export function pointTo(missing?: Element | null): void {
  missing?.scrollIntoView()
  missing?.animate([{ backgroundColor: 'var(--danger-tint)', offset: 0 }], {
    duration: 2500,
    easing: 'ease-in',
  })
}

/*
 * A touch belongs to the element on which it began. When that is replaced meanwhile, as a row is by
 * a reload, nothing around it hears of the touch any more: a pulled list would stay down, and a
 * swiped page halfway. So the nearest element that is still there gets the rest of the touch.
 */

const types = ['touchmove', 'touchend', 'touchcancel']

function follow(start: TouchEvent): void {
  const [touched, ...around] = start.composedPath() as Node[]

  function pass(event: Event): void {
    if (!touched?.isConnected) {
      const { touches } = event as TouchEvent
      const rest = Object.assign(new Event(event.type, { bubbles: true }), { touches })
      around.find((node) => node.isConnected)?.dispatchEvent(rest)
    }
    if (event.type !== 'touchmove') {
      for (const type of types) touched?.removeEventListener(type, pass)
    }
  }
  for (const type of types) touched?.addEventListener(type, pass, { passive: true })
}

export function followTouches(): void {
  document.addEventListener('touchstart', follow, { passive: true, capture: true })
}

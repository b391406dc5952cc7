/*
 * Vant's picker wheels and pull-to-refresh listen only to touches. These handlers let a mouse work
 * them; nothing else on the page receives the simulated touches.
 */

/** Pixels that the mouse must travel before a press counts as a drag. */
const dragThreshold = 6

/**
 * A `pointerdown` handler: replays a vertical mouse drag as touches on the nearest element that
 * matches `selector`. Any other drag, and one that the element doesn't take, still selects text.
 */
export function dragAsTouch(down: PointerEvent, selector: string): void {
  if (down.pointerType !== 'mouse' || down.button !== 0) return
  const pressed = down.target as Element
  const target = pressed.closest(selector)
  if (!target || pressed.closest('input, textarea')) return

  let state: 'pressed' | 'dragging' | 'taken' = 'pressed'
  /** Returns whether the element has taken the touch. Desktop browsers lack `TouchEvent`. */
  const send = (type: string, { clientX, clientY }: MouseEvent) =>
    !target.dispatchEvent(
      Object.assign(new Event(type, { cancelable: true }), { touches: [{ clientX, clientY }] }),
    )

  function move(event: PointerEvent): void {
    if (state === 'pressed') {
      const across = Math.abs(event.clientX - down.clientX)
      const along = Math.abs(event.clientY - down.clientY)
      if (Math.max(across, along) < dragThreshold) return
      if (along < 2 * across) return stopListening()
      state = 'dragging'
      send('touchstart', down)
    }
    if (send('touchmove', event)) state = 'taken'
    if (state === 'taken') getSelection()?.removeAllRanges()
  }

  function end(event: PointerEvent): void {
    stopListening()
    if (state !== 'pressed') send('touchend', event)
    if (state !== 'taken') return
    getSelection()?.removeAllRanges()
    // The row under the mouse has moved with it and would be clicked.
    addEventListener('click', cancel, true)
    setTimeout(() => removeEventListener('click', cancel, true))
  }

  function listen(method: 'addEventListener' | 'removeEventListener'): void {
    window[method]('pointermove', move as EventListener)
    window[method]('pointerup', end as EventListener)
    window[method]('pointercancel', end as EventListener)
    // The browser would start to drag a picture.
    window[method]('dragstart', cancel)
  }
  const stopListening = () => listen('removeEventListener')
  listen('addEventListener')
}

function cancel(event: Event): void {
  event.preventDefault()
  event.stopPropagation()
}

/** Scrolled pixels for one step. A notch of a mouse wheel is more, and also makes one step. */
const wheelStep = 40
let scrolled = 0

/** The steps that a wheel event makes: 1 down, -1 up, or 0 while a touchpad's small moves add up. */
export function wheelSteps({ deltaY, deltaMode }: WheelEvent): number {
  if (deltaMode !== WheelEvent.DOM_DELTA_PIXEL) return Math.sign(deltaY)
  scrolled = scrolled * deltaY > 0 ? scrolled + deltaY : deltaY
  if (Math.abs(scrolled) < wheelStep) return 0
  scrolled = 0
  return Math.sign(deltaY)
}

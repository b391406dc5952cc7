import { toast } from '../overlays'
import { holdsOn, isHeld } from './holds'
import { front } from './stack'

function refuse(event: Event): void {
  const page = front.value
  if (!page || !isHeld(page, event)) return
  event.stopPropagation()
  // Touches still scroll a form that is being sent.
  if (event.cancelable && !event.type.startsWith('touch')) event.preventDefault()
  const notice = event.type === 'click' && holdsOn(page).at(-1)?.notice
  if (notice) toast(notice)
}

/** Keeps input from whatever is held in the page in front. */
export function guardHeldInput(): void {
  const types = ['touchstart', 'touchmove', 'pointerdown', 'mousedown', 'click', 'beforeinput']
  for (const type of types) {
    addEventListener(type, refuse, { capture: true, passive: type.startsWith('touch') })
  }
}

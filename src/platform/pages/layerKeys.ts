import { watch } from 'vue'
import { hasMouse } from '../system'
import { front, topLayer, type Layer, type Page } from './stack'

/*
 * Keyboard focus in overlays: the topmost one takes the focus, traps it, and restores it on
 * closing. A page that comes back to the front has the focus where it was.
 */

const topPanel = () => {
  const selector = topLayer()?.panel?.()
  return selector ? document.querySelector<HTMLElement>(selector) : null
}
const focusOwner = (): Layer | Page | undefined => (topLayer()?.panel ? topLayer() : front.value)

/** The element that last had the focus in each page and panel. */
const lastFocused = new WeakMap<Layer | Page, HTMLElement>()

function rememberFocus({ target }: FocusEvent): void {
  const owner = focusOwner()
  if (!owner || !(target instanceof HTMLElement)) return
  // The page that is being covered stays on screen for a moment, where Tab could reach it.
  if (target.closest('.page-slot[aria-hidden]')) return target.blur()
  if (topPanel()?.contains(target) ?? true) lastFocused.set(owner, target)
}

function moveFocus(closedPanel?: string): void {
  const panel = topPanel()
  const active = document.activeElement
  const isLost = active === document.body || (closedPanel && active?.closest(closedPanel))
  // A field may have taken the focus on its own.
  if (panel ? panel.contains(active) : !isLost) return

  const owner = focusOwner()
  const last = owner && lastFocused.get(owner)
  // Focusing a field would raise a phone's keyboard.
  if (last && (hasMouse() || !last.matches(':read-write'))) last.focus({ preventScroll: true })
  if (panel && !panel.contains(document.activeElement)) panel.focus({ preventScroll: true })
}

/** Makes Tab cycle within the panel. */
function wrapFocus(event: KeyboardEvent, panel: HTMLElement): void {
  const stops = [
    ...panel.querySelectorAll<HTMLElement>('a[href], button, input, textarea, [tabindex]'),
  ].filter((stop) => stop.tabIndex >= 0 && !stop.matches(':disabled') && stop.offsetParent)
  if (event.shiftKey) stops.reverse()

  const active = document.activeElement
  if (active !== panel && panel.contains(active) && active !== stops.at(-1) && stops.length) return
  event.preventDefault()
  const next = stops[0] ?? panel
  next.focus()
}

function handleKey(event: KeyboardEvent): void {
  const layer = topLayer()
  // Safari ends a composition before it reports the key, which then has the code 229.
  if (!layer || event.isComposing || event.keyCode === 229) return
  if (event.key === 'Escape' && !event.repeat) {
    event.preventDefault()
    layer.close()
  } else if (event.key === 'Tab') {
    const panel = topPanel()
    if (panel) wrapFocus(event, panel)
  }
}

export function startLayerKeys(): void {
  addEventListener('focusin', rememberFocus)
  addEventListener('keydown', handleKey)
  watch(
    [() => topLayer()?.panel?.(), front],
    // By the next task the panel is rendered, and a button that was busy is enabled again.
    (_now, [closedPanel]) => setTimeout(moveFocus, 0, closedPanel),
  )
}

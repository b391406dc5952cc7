/*
 * A tap acts only on what the user could see. One at the place of the last tap does nothing if what
 * lies there has just changed: it is the second tap of a double tap, or an impatient one that meets a
 * late answer. A place that stays as it is takes taps as fast as they come.
 */

/** Milliseconds that a person needs to see a change, and to keep the finger back. */
const readingTime = 400
/** Pixels by which a finger may miss the point that it tapped before. */
const slack = 20

/** These move under the finger, but keep their meaning. */
const movable = '.van-picker-column, .van-slider'
const controls = [
  'a, button, input, textarea, label, .pressable',
  '[role=button]:not(.van-overlay), [role=link], [role=tab], [role=menuitem], [role=option]',
  '[role=checkbox], [role=radio], [role=switch]',
].join()

interface Place {
  x: number
  y: number
  /** The area of the control that was tapped. */
  area: DOMRect
  /** What lies there now. The same element may get another meaning, and so another label. */
  control?: Element | null
  label: string | null
  changedAt: number
}

let lastTap: Place | undefined

function contentAt(x: number, y: number): Pick<Place, 'control' | 'label'> {
  const hit = document.elementFromPoint(x, y)
  const control = hit?.closest(movable) ?? hit?.closest(controls)
  if (!control || control.matches(movable)) return { control: control ?? hit, label: '' }
  return { control, label: control.getAttribute('aria-label') ?? control.textContent }
}

function look(): void {
  if (!lastTap) return
  const { control, label } = contentAt(lastTap.x, lastTap.y)
  if (control === lastTap.control && label === lastTap.label) return
  Object.assign(lastTap, { control, label, changedAt: performance.now() })
}

let isLookDue = false
/** Looks once the next frame has been drawn: the user sees it only then, and it costs no layout. */
function lookSoon(): void {
  if (isLookDue || !lastTap) return
  isLookDue = true
  requestAnimationFrame(() =>
    setTimeout(() => {
      isLookDue = false
      look()
    }),
  )
}
let changes: MutationObserver

function watch({ clientX: x, clientY: y }: MouseEvent): void {
  const content = contentAt(x, y)
  const area = content.control?.matches(controls)
    ? content.control.getBoundingClientRect()
    : new DOMRect(x, y)
  lastTap = { x, y, area, ...content, changedAt: -Infinity }
  changes.observe(document, {
    subtree: true,
    childList: true,
    characterData: true,
    attributes: true,
  })
}

function stopWatching(): void {
  lastTap = undefined
  changes.disconnect()
}

function isTooSoon({ clientX: x, clientY: y, timeStamp }: MouseEvent): boolean {
  look()
  if (!lastTap || timeStamp - lastTap.changedAt >= readingTime) return false
  const { left, right, top, bottom } = lastTap.area
  const isInside = x >= left && x <= right && y >= top && y <= bottom
  return isInside || Math.hypot(x - lastTap.x, y - lastTap.y) < slack
}

let isTouch = false
/** Set while the present touch does nothing, whichever of its events a control listens to. */
let isIgnored = false

let pressedAt = { x: 0, y: 0 }

function press(event: PointerEvent): void {
  // A second finger joins the touch of the first, or is the palm.
  if (event.isPrimary) {
    pressedAt = { x: event.clientX, y: event.clientY }
    isTouch = event.pointerType !== 'mouse'
    isIgnored = isTouch && isTooSoon(event)
  }
  follow(event)
}

function follow(event: Event): void {
  if (isIgnored) event.stopImmediatePropagation()
}

/** After a swipe, the user expects another content and may swipe on at once. */
function lift({ clientX: x, clientY: y, isPrimary }: PointerEvent): void {
  if (isPrimary && Math.hypot(x - pressedAt.x, y - pressedAt.y) >= slack) stopWatching()
}

function click(event: MouseEvent): void {
  // A keyboard or a script counts no clicks.
  if (!event.detail) return
  // Who uses a mouse clicks twice by mistake only in a real double click.
  if (isTouch || event.detail > 1) isIgnored ||= isTooSoon(event)
  if (isIgnored) {
    event.preventDefault()
    event.stopImmediatePropagation()
  } else if (event.type === 'click') watch(event)
}

/**
 * For an action that takes a while and may leave its button as it was. Call it in the handler of the
 * tap, and the returned function at the end, which then counts as a change of that place.
 */
export function beginTap(): () => void {
  const tap = lastTap
  return () => void (tap && (tap.changedAt = performance.now()))
}

export function guardTaps(): void {
  changes = new MutationObserver(lookSoon)
  const capture = { capture: true, passive: true }
  addEventListener('pointerdown', press, capture)
  addEventListener('pointerup', lift, capture)
  for (const type of ['touchstart', 'touchmove', 'touchend', 'touchcancel']) {
    addEventListener(type, follow, capture)
  }
  // Without its `mousedown` an ignored tap moves no focus, and so the keyboard stays as it is.
  addEventListener('mousedown', click, true)
  addEventListener('click', click, true)

  // These move content without changing the document. The `load` of a picture doesn't reach the window.
  for (const type of ['transitionend', 'animationend', 'scroll', 'load']) {
    document.addEventListener(type, lookSoon, capture)
  }
  addEventListener('resize', lookSoon)

  // A finger that scrolls, or a user who types, expects another content.
  addEventListener('pointercancel', stopWatching)
  addEventListener('beforeinput', stopWatching)
}

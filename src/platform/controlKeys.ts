import { nextTick } from 'vue'

/*
 * Vant draws its checkboxes, switches, rows, tabs and wheels as plain elements with a role. The
 * browser gives them the focus, but no keys.
 */
const ticks = '[role="checkbox"], [role="switch"], [role="radio"]'
const others = '[role="button"], [role="link"], [role="tab"], [role="option"], [role="menuitem"]'
const wheelItem = '.van-picker-column__item'

/** The arrow keys turn a wheel, and Tab leaves it, although each of its items is a stop. */
function turnWheel(event: KeyboardEvent, item: HTMLElement): void {
  if (event.key === 'Tab') {
    const items = [...(item.parentElement?.querySelectorAll<HTMLElement>(wheelItem) ?? [])]
    for (const one of items) one.tabIndex = -1
    setTimeout(() => items.forEach((one) => (one.tabIndex = 0)))
  }
  const next = { ArrowDown: item.nextElementSibling, ArrowUp: item.previousElementSibling }
  const neighbour = next[event.key as keyof typeof next]
  if (!(neighbour instanceof HTMLElement)) return
  event.preventDefault()
  neighbour.click()
  neighbour.focus({ preventScroll: true })
}

/** Vant makes only the chosen tab a stop; the arrow keys choose its neighbours. */
function turnTabs(event: KeyboardEvent, tab: HTMLElement): void {
  const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key]
  const row = tab.closest('[role="tablist"]')
  if (!step || !row) return
  const tabs = [
    ...row.querySelectorAll<HTMLElement>('[role="tab"]:not(:disabled, [aria-disabled="true"])'),
  ]
  const next = tabs[(tabs.indexOf(tab) + step + tabs.length) % tabs.length]
  event.preventDefault()
  next?.focus()
  next?.click()
}

/** Clicks beside the knob until it moves, since only the slider itself knows its step. */
async function moveSlider(event: KeyboardEvent, knob: HTMLElement): Promise<void> {
  const step = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 }[event.key]
  const slider = knob.closest('.van-slider')
  if (!step || !slider) return
  event.preventDefault()
  const read = (name: string) => Number(knob.getAttribute(`aria-value${name}`))
  const [min, max, start] = [read('min'), read('max'), read('now')]
  const { left, width } = slider.getBoundingClientRect()
  for (let value = start + step; value >= min && value <= max; value += step) {
    const clientX = left + ((value - min) / (max - min)) * width
    slider.dispatchEvent(new MouseEvent('click', { clientX: Math.round(clientX) }))
    await nextTick()
    if (read('now') !== start) return
  }
}

export function startControlKeys(): void {
  addEventListener('keydown', (event) => {
    const { target, key, repeat, isComposing } = event
    if (event.defaultPrevented || isComposing || !(target instanceof HTMLElement)) return
    if (target.matches(wheelItem)) return turnWheel(event, target)
    if (target.matches('[role="tab"]')) turnTabs(event, target)
    if (target.matches('[role="slider"]')) void moveSlider(event, target)
    if (repeat || target.matches('a, button, input, textarea')) return
    if (!target.matches(key === ' ' ? `${ticks}, ${others}` : key === 'Enter' ? others : 'none'))
      return
    // The space bar would scroll the page.
    event.preventDefault()
    target.click()
  })

  // Tab enters a wheel at its first item or its last, which are years away.
  addEventListener('focusin', ({ target, relatedTarget }) => {
    if (!(target instanceof HTMLElement) || !target.matches(`${wheelItem}:focus-visible`)) return
    const wheel = target.parentElement
    if (!wheel || (relatedTarget instanceof Node && wheel.contains(relatedTarget))) return
    wheel.querySelector<HTMLElement>(`${wheelItem}--selected`)?.focus({ preventScroll: true })
  })

  // Vant's read-only field gives up the focus at once, which spares old phones their keyboard, but
  // Tab would start again at the top of the page.
  let tabIsDown = false
  addEventListener('keydown', ({ key }) => (tabIsDown = key === 'Tab'), true)
  addEventListener('keyup', () => (tabIsDown = false), true)
  addEventListener(
    'focus',
    (event) => {
      const { target } = event
      if (tabIsDown && target instanceof Element && target.matches('.van-field__control[readonly]'))
        event.stopPropagation()
    },
    true,
  )
}

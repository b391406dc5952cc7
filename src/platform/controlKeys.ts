/*
 * Vant draws its checkboxes, switches, rows and tabs as plain elements with a role. The browser gives
 * them the focus, but no keys.
 */
const ticks = '[role="checkbox"], [role="switch"], [role="radio"]'
const others = '[role="button"], [role="tab"], [role="option"], [role="menuitem"]'

addEventListener('keydown', (event) => {
  const { target, key, repeat, isComposing } = event
  if (event.defaultPrevented || repeat || isComposing || !(target instanceof HTMLElement)) return
  if (target.matches('a, button, input, textarea')) return
  if (!target.matches(key === ' ' ? `${ticks}, ${others}` : key === 'Enter' ? others : 'none'))
    return
  // The space bar would scroll the page.
  event.preventDefault()
  target.click()
})

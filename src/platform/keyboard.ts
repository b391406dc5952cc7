import { ref } from 'vue'
import { typedCode, typedValue } from './typedValue'

/**
 * Height of the window area that the on-screen keyboard covers. Most browsers don't resize the
 * page, so elements at the bottom must move up themselves.
 */
export const keyboardHeight = ref(0)

const view = window.visualViewport

function measure() {
  if (view) keyboardHeight.value = Math.max(0, innerHeight - view.height - view.offsetTop)
}
view?.addEventListener('resize', measure)
view?.addEventListener('scroll', measure)

/**
 * Fields update their model only when the input method ends a composition, or on a change event. On
 * iOS a tap on a button neither ends the composition nor leaves the field, so the button would miss
 * the last word, or get a code with the blank that a keyboard adds.
 */
addEventListener(
  'click',
  ({ target }) => {
    const field: (Element & { composing?: boolean }) | null = document.activeElement
    if (field?.composing) field.dispatchEvent(new Event('change'))
    if (target !== field) trimCode(field)
  },
  { capture: true },
)

/** A code that may have letters needs the keyboard of a text, so its field is marked `data-code`. */
const takesCode = (field: EventTarget | null): field is HTMLInputElement =>
  field instanceof HTMLInputElement && !!field.closest('[data-code]')

const valueKeyboards = ['tel', 'numeric', 'decimal', 'email']
/** Whether a field holds a number, an e-mail address or a code, and not a text. */
const takesValue = (field: EventTarget | null): field is HTMLInputElement =>
  takesCode(field) ||
  (field instanceof HTMLInputElement && valueKeyboards.includes(field.inputMode || field.type))

/** Removes the blanks around a code. While it is typed, the last one may still come to lie inside. */
function trimCode(field: EventTarget | null): void {
  if (!takesCode(field) || field.readOnly || field.value === field.value.trim()) return
  field.value = field.value.trim()
  field.dispatchEvent(new Event('input', { bubbles: true }))
}
// Captured, since the field's own `blur` may already look the code up.
addEventListener('blur', ({ target }) => trimCode(target), { capture: true })

/** The field that an input method is composing in. One that is removed never reports the end. */
let composing: EventTarget | null = null
addEventListener('compositionstart', ({ target }) => (composing = target))
addEventListener('compositionend', ({ target }) => {
  composing = null
  if (takesValue(target)) target.dispatchEvent(new Event('input', { bubbles: true }))
})

/** Puts a typed or pasted value right before its field reads it, and perhaps cuts it. */
addEventListener(
  'input',
  (event) => {
    const { target } = event
    if (!takesValue(target)) return
    // The field must neither read nor change what is still being composed.
    if (composing === target && event.isTrusted) return event.stopPropagation()
    const { value, selectionEnd } = target
    const clean = takesCode(target) ? typedCode : typedValue
    const right = clean(value)
    if (right === value) return
    target.value = right
    if (selectionEnd === null || document.activeElement !== target) return
    const caret = clean(value.slice(0, selectionEnd)).length
    target.setSelectionRange(caret, caret)
  },
  { capture: true },
)

/**
 * An auto-growing field is measured again on every keystroke. That resets the scroll position of
 * its container and hides the line being typed.
 */
addEventListener('input', ({ target }) => {
  if (!(target instanceof HTMLTextAreaElement)) return
  requestAnimationFrame(() => target.scrollIntoView({ block: 'nearest' }))
})

/**
 * It is also measured when it loses focus. At the end of a page that scrolls the content away
 * under the finger, and the tap that took the focus misses its control.
 */
addEventListener(
  'blur',
  ({ target }) => {
    if (!(target instanceof HTMLTextAreaElement)) return
    let container = target.parentElement
    while (container && !container.scrollTop) container = container.parentElement
    const top = container?.scrollTop
    target.addEventListener('focusout', () => container?.scrollTo({ top }), { once: true })
  },
  { capture: true },
)

/**
 * An amount is selected when its field gets the focus, so that typing replaces it: "0" and a typed
 * 5 must not make 50. This holds for every decimal field. Whole numbers are marked `data-amount`,
 * since codes and card numbers use the same keyboard.
 */
addEventListener('focusin', ({ target }) => {
  if (!(target instanceof HTMLInputElement) || target.readOnly) return
  if (target.inputMode !== 'decimal' && !target.closest('[data-amount]')) return
  target.select()
  // Safari places the caret after this event.
  const again = setTimeout(() => document.activeElement === target && target.select())
  // What is typed by then may equal what was there, and must stay.
  target.addEventListener('input', () => clearTimeout(again), { once: true })
})

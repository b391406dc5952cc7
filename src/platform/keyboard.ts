import { ref } from 'vue'

/**
 * How many pixels of the window's lower end lie under the on-screen keyboard. Most browsers leave
 * the page as high as it was, so what stands at its bottom has to make room by itself.
 */
export const keyboardHeight = ref(0)

const view = window.visualViewport

function measure() {
  if (view) keyboardHeight.value = Math.max(0, innerHeight - view.height - view.offsetTop)
}
view?.addEventListener('resize', measure)
view?.addEventListener('scroll', measure)

/**
 * Fields tell of a word once the keyboard has composed it, or when they hear that they have
 * changed. A tap on a button of an iPhone doesn't end the word, and the button must know it too.
 */
addEventListener(
  'click',
  () => {
    const field: (Element & { composing?: boolean }) | null = document.activeElement
    if (field?.composing) field.dispatchEvent(new Event('change'))
  },
  { capture: true },
)

/**
 * A field that grows with its text is measured anew at each letter. What scrolls around it then
 * jumps back, and the line that is being written gets out of sight.
 */
addEventListener('input', ({ target }) => {
  if (!(target instanceof HTMLTextAreaElement)) return
  requestAnimationFrame(() => target.scrollIntoView({ block: 'nearest' }))
})

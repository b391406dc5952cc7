import { computed, ref } from 'vue'
import { windowHeight } from '@/platform/windowHeight'

/**
 * Lets a finger move a floating element up and down, clear of the bars:
 * `<div :style="{ top: `${top}px` }" v-on="drag">`. Its top edge stays `above` pixels from the
 * top of the window and `below` pixels from the bottom, also when the window becomes smaller.
 */
export function useDrag(start: number, { above = 72, below = 100 } = {}) {
  const wanted = ref(start)
  const top = computed({
    get: () => Math.min(Math.max(wanted.value, above), windowHeight.value - below),
    set: (value) => (wanted.value = value),
  })
  let grip = 0
  const fingerOf = ({ touches }: TouchEvent) => touches[0]?.clientY ?? top.value

  const drag = {
    touchstart: (event: TouchEvent) => void (grip = fingerOf(event) - top.value),
    touchmove: (event: TouchEvent) => {
      event.preventDefault()
      top.value = fingerOf(event) - grip
    },
  }
  return { top, drag }
}

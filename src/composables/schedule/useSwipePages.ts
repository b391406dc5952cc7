import type { Ref } from 'vue'

export type Step = -1 | 1

/** Finger travel in pixels from which a touch is a drag and no longer a tap. */
const dragStart = 8
const slideTime = 300

/**
 * Horizontal paging for a track that has its neighbouring pages at -100% and 100%. The owner swaps
 * the pages in `turn` and then calls `slideIn`. A drag moves the element directly, so nothing is
 * rendered again while the finger is down.
 */
export function useSwipePages(
  track: Readonly<Ref<HTMLElement | null>>,
  { canTurn, turn }: { canTurn: (step: Step) => boolean; turn: (step: Step) => void },
) {
  let touch: { x: number; time: number; startOffset?: number } | undefined
  let slide: Animation | undefined

  const width = () => track.value?.offsetWidth ?? 0
  const offset = () =>
    track.value ? new DOMMatrix(getComputedStyle(track.value).transform).m41 : 0

  function moveTo(x: number): void {
    slide?.cancel()
    track.value?.style.setProperty('transform', `translateX(${x}px)`)
  }

  /** Animates the track to rest, after its pages have been shifted by `step`. */
  function slideIn(step: Step | 0): void {
    const from = offset() + step * width()
    moveTo(0)
    slide = track.value?.animate(
      { transform: [`translateX(${from}px)`, 'translateX(0)'] },
      { duration: slideTime, easing: 'ease-out' },
    )
  }

  function pointerdown(event: PointerEvent): void {
    if (event.isPrimary) touch = { x: event.clientX, time: event.timeStamp }
  }

  function pointermove(event: PointerEvent): void {
    if (!touch || !event.isPrimary || !event.buttons) return
    const travel = event.clientX - touch.x
    if (touch.startOffset === undefined) {
      if (Math.abs(travel) < dragStart) return
      touch.startOffset = offset()
      // The capture also keeps the release from clicking the element under the pointer.
      track.value?.setPointerCapture(event.pointerId)
    }
    const x = touch.startOffset + travel
    moveTo(canTurn(x < 0 ? 1 : -1) ? x : x / 4)
  }

  function release(event: PointerEvent): void {
    if (!event.isPrimary) return
    const ended = touch
    touch = undefined
    if (ended?.startOffset === undefined) return
    const travel = event.clientX - ended.x
    const step = travel < 0 ? 1 : -1
    const isFlick = Math.abs(travel) / (event.timeStamp - ended.time) > 0.25
    const isSwipe = event.type === 'pointerup' && (isFlick || Math.abs(travel) > width() / 4)
    if (isSwipe && canTurn(step)) turn(step)
    else slideIn(0)
  }

  return {
    swipe: { pointerdown, pointermove, pointerup: release, pointercancel: release },
    slideIn,
  }
}

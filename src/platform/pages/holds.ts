import { nextTick, shallowReactive } from 'vue'
import { front, type Layer, type Page } from './stack'

/**
 * Work during which a page takes no input, or only the pop-up that lay on top of it. The user can
 * still leave either, and what comes to the front then is free.
 */
export interface Hold {
  layer?: Layer
  /** Shown beside a spinner. Without it, a form is being sent. */
  text?: string
  /** What a tap is told. */
  notice?: string
}

/** The work that holds what lies on top of the page. */
export const holdsOn = (page?: Page): Hold[] =>
  page?.holds.filter(({ layer }) => layer === page.layers.at(-1)) ?? []

/** Holds what lies on top of the page until `release` is called. */
export function hold(page: Page | undefined, what: Omit<Hold, 'layer'>) {
  const held: Hold = shallowReactive({ ...what, layer: page?.layers.at(-1) })
  page?.holds.push(held)
  // The tap may also have opened or closed a pop-up, which shows once it has been rendered.
  if (held.text) void nextTick(() => (held.layer = page?.layers.at(-1)))
  // The keyboard of an iPhone goes on typing into a field that has the focus.
  else if (page === front.value) blurField()
  return {
    /** Whether the user has left it. */
    isLeft: () => front.value !== page || (held.layer && !page?.layers.includes(held.layer)),
    release(): void {
      const index = page?.holds.indexOf(held) ?? -1
      if (index >= 0) page?.holds.splice(index, 1)
    },
  }
}

function blurField(): void {
  const { activeElement } = document
  if (activeElement instanceof HTMLElement && activeElement.matches(':read-write'))
    activeElement.blur()
}

/** The controls that leave a page or a pop-up. */
const wayOut = '[data-leaves], .van-overlay, .van-popup__close-icon'

/** Whether an event would change something that is held. */
export function isHeld(page: Page, { type, target }: Event): boolean {
  if (!(target instanceof Element) || !target.closest('.page')) return false
  const holds = holdsOn(page)
  // Who types while something loads in the background goes on typing.
  const counts = type === 'beforeinput' ? holds.some(({ text }) => !text) : holds.length > 0
  return counts && !target.closest(wayOut)
}

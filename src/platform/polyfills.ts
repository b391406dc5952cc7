// What the app and its dependencies use that Chromium 88 or Safari 15.4 lacks. The lint rule
// `project/old-browsers` lists the same names, and refuses every other newer API.

function provide(owner: object, name: string, value: unknown): void {
  if (name in owner) return
  Object.defineProperty(owner, name, { value, writable: true, configurable: true })
}

provide(Object, 'hasOwn', (owner: object, key: PropertyKey) =>
  Object.prototype.hasOwnProperty.call(owner, key),
)

function at(this: ArrayLike<unknown>, index = 0) {
  const whole = Math.trunc(index) || 0
  return this[whole < 0 ? this.length + whole : whole]
}
provide(Array.prototype, 'at', at)
provide(String.prototype, 'at', at)
provide(Object.getPrototypeOf(Int8Array.prototype) as object, 'at', at)

type Predicate = (item: unknown, index: number, list: unknown[]) => unknown

function findLastIndex(this: unknown[], predicate: Predicate, thisArg?: unknown): number {
  let index = this.length - 1
  while (index >= 0 && !predicate.call(thisArg, this[index], index, this)) index--
  return index
}
provide(Array.prototype, 'findLastIndex', findLastIndex)
provide(Array.prototype, 'findLast', function (this: unknown[], ...args: [Predicate, unknown?]) {
  return this[findLastIndex.apply(this, args)]
})

provide(AbortSignal, 'timeout', (ms: number) => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(), ms)
  return controller.signal
})

// Keeps the keyboard out of inert content; a rule in theme.css does the same for taps.
// A worker has no elements.
if (globalThis.HTMLElement && !('inert' in HTMLElement.prototype)) {
  const dropInertFocus = () => {
    const focused = document.activeElement
    if (focused instanceof HTMLElement && focused.closest('[inert]')) focused.blur()
  }
  addEventListener('focusin', dropInertFocus, true)
  // Without the property Vue would write the attribute `inert="false"`.
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    get(this: HTMLElement) {
      return this.hasAttribute('inert')
    },
    set(this: HTMLElement, inert: unknown) {
      this.toggleAttribute('inert', Boolean(inert))
      dropInertFocus()
    },
  })
}

import { inject, onUnmounted, provide, type InjectionKey } from 'vue'

const partsKey: InjectionKey<Map<() => boolean, string>> = Symbol('unsent parts of a task')

/** For a part of a task's form that only its own button sends. */
export function reportUnsentPart(name: string, isUnsent: () => boolean): void {
  const parts = inject(partsKey, undefined)
  parts?.set(isUnsent, name)
  onUnmounted(() => parts?.delete(isUnsent))
}

/** Returns a function that names the parts which are still unsent. */
export function useUnsentParts(): () => string {
  const parts = new Map<() => boolean, string>()
  provide(partsKey, parts)
  return () => {
    const names = [...parts].flatMap(([isUnsent, name]) => (isUnsent() ? name : []))
    return [...new Set(names)].join('、')
  }
}

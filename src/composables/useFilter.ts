import { reactive } from 'vue'

/**
 * Keeps what is being typed into a search form apart from the filter that the lists go by, until
 * the user confirms it.
 */
export function useFilter<Fields extends Record<string, string>>(empty: Fields) {
  const typed = reactive({ ...empty }) as Fields
  const applied = reactive({ ...empty }) as Fields

  return {
    typed,
    applied,
    apply: (): void => void Object.assign(applied, typed),
    clear: (): void => [typed, applied].forEach((fields) => Object.assign(fields, empty)),
  }
}

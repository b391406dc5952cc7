import { reactive } from 'vue'

export interface Filter<Fields> {
  /** What the search form holds: its `v-model`. */
  typed: Fields
  /** What the lists are filtered by. */
  applied: Fields
  /** The applied texts, joined by ","; empty without a filter. */
  readonly text: string
  apply: () => void
  clear: () => void
}

/**
 * Keeps what is typed into a search form apart from the applied filter, until the user confirms
 * it. `onApply` reloads the lists.
 */
export function useFilter<Fields extends Record<string, string>>(
  empty: Fields,
  onApply: () => unknown,
): Filter<Fields> {
  const filter = reactive({
    typed: { ...empty },
    applied: { ...empty },
    get text(): string {
      return Object.values(filter.applied).filter(Boolean).join(',')
    },
    apply() {
      filter.applied = { ...filter.typed }
      onApply()
    },
    clear() {
      filter.typed = { ...empty }
      filter.apply()
    },
  }) as Filter<Fields>
  return filter
}

import { reactive } from 'vue'

export const badges = reactive<Record<number, string>>({})

/** Puts a count on a tab; none for 0, "99+" above 99. */
export function setTabBadge(tab: number, count: number): void {
  if (count > 0) badges[tab] = count > 99 ? '99+' : String(count)
  else removeTabBadge(tab)
}

export function removeTabBadge(tab: number): void {
  delete badges[tab]
}

const checks = new Set<() => boolean>()

/**
 * Registers a source of input or files that exist only in memory. The returned function unregisters
 * it.
 */
export function reportUnsentWork(hasAny: () => boolean): () => void {
  checks.add(hasAny)
  return () => void checks.delete(hasAny)
}

/** Whether a reload would lose typed input or an upload. */
export const hasUnsentWork = (): boolean => [...checks].some((hasAny) => hasAny())

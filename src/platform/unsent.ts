const checks = new Set<() => boolean>()

/** Registers a holder of input or files that live only in memory, until the result is called. */
export function reportUnsentWork(hasAny: () => boolean): () => void {
  checks.add(hasAny)
  return () => void checks.delete(hasAny)
}

/** Whether a reload would lose typed input or an upload. */
export const hasUnsentWork = (): boolean => [...checks].some((hasAny) => hasAny())

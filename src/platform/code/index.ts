// Every `import()` of the app passes `loadCode` or `useCode`; lint enforces that.
// This file is part of the start-up code, so it stays free of Vue.

/** Lazily loaded code has not arrived. */
export class CodeError extends Error {
  /** A new version has replaced the file, or the browser won't try it again. */
  readonly needsReload: boolean

  constructor(cause: unknown, needsReload = false) {
    super(`Code failed to load: ${String(cause)}`)
    this.needsReload = needsReload
  }
}

let tell: (error: CodeError) => void = () => undefined

/** Sets how `loadCode` tells the user of a failure. */
export function onCodeFailure(handler: typeof tell): void {
  tell = handler
  // The user has already been told, so an action need not catch this error.
  addEventListener('unhandledrejection', (event) => {
    if (event.reason instanceof CodeError) event.preventDefault()
  })
}

/**
 * Loads the code for an action. On failure it tells the user, unless `quiet`, and rejects with a
 * `CodeError`; the next call tries again.
 */
export async function loadCode<Module>(
  load: () => Promise<Module>,
  { quiet = false } = {},
): Promise<Module> {
  try {
    return await load()
  } catch (cause) {
    const error = cause instanceof CodeError ? cause : new CodeError(cause)
    // Deferred, so that it replaces the caller's own toast, such as "无法打开相机", which names the
    // wrong cause.
    if (!quiet) setTimeout(tell, 0, error)
    throw error
  }
}

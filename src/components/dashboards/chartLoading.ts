import { useCode } from '@/platform/code/useCode'

/** All charts share one load of the library, so a retry on one chart also draws the others. */
export const library = useCode(() => import('./chartLibrary'), { lazy: true })

let lastTurn: Promise<unknown> = Promise.resolve()

/** Lets charts be drawn one per task, so that taps and scrolling get through in between. */
export const nextTurn = (): Promise<unknown> =>
  (lastTurn = lastTurn.then(() => new Promise((resolve) => setTimeout(resolve))))

import { useCode } from '@/platform/code/useCode'

/** One load for all charts, so that a retry at one of them serves the others too. */
export const library = useCode(() => import('./chartLibrary'), { lazy: true })

let lastTurn: Promise<unknown> = Promise.resolve()

/** Lets charts be drawn one per task, so that taps and scrolling get through in between. */
export const nextTurn = (): Promise<unknown> =>
  (lastTurn = lastTurn.then(() => new Promise((resolve) => setTimeout(resolve))))

/** App-wide events and their arguments. An area adds its events in `data/<area>/store.ts`. */
export interface BusEvents {
  /** The user has signed out, or the login has expired. */
  signedOut: []
  /** A sign-out, or another user's sign-in: discard whatever belongs to the previous user. */
  userGone: []
}

type Handlers = { [Name in keyof BusEvents]?: Set<(...data: BusEvents[Name]) => void> }
const handlers: Handlers = {}

export const $bus = {
  /** Returns the function that ends the subscription. */
  on<Name extends keyof BusEvents>(
    name: Name,
    run: (...data: BusEvents[Name]) => void,
  ): () => void {
    const ofName: { [Key in Name]?: Set<(...data: BusEvents[Key]) => void> } = handlers
    const set = (ofName[name] ??= new Set())
    set.add(run)
    return () => void set.delete(run)
  },
  emit<Name extends keyof BusEvents>(name: Name, ...data: BusEvents[Name]): void {
    for (const run of [...(handlers[name] ?? [])]) run(...data)
  },
}

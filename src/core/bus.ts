/** The events between pages that are open at the same time, with what they carry. */
export interface BusEvents {
  cuiDanListRenovate: []
  shuaXinAddress: []
  /** The user is gone, or his login has expired. */
  signedOut: []
  /** Somebody else has signed in: whatever the user before him had entered goes. */
  userChanged: []
}

type Handlers = { [Name in keyof BusEvents]?: Set<(...data: BusEvents[Name]) => void> }
const handlers: Handlers = {}

export const $bus = {
  /** Returns the function that ends the subscription. */
  on<Name extends keyof BusEvents>(
    name: Name,
    run: (...data: BusEvents[Name]) => void,
  ): () => void {
    const set = (handlers[name] ??= new Set())
    set.add(run)
    return () => void set.delete(run)
  },
  emit<Name extends keyof BusEvents>(name: Name, ...data: BusEvents[Name]): void {
    for (const run of [...(handlers[name] ?? [])]) run(...data)
  },
}

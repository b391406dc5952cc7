import { deviceSide } from '../system'

export interface PushMessage {
  title?: string
  /** A record, or a text that may be JSON. */
  payload: unknown
}

/** The service that sends messages to this phone. */
export interface PushDevice {
  /** What the service knows this installation by; nothing where there is no service. */
  clientInfo: () => Promise<object | undefined>
  watch: (on: {
    tapped: (payload: unknown) => void
    received: (message: PushMessage) => void
  }) => Promise<void>
  /** Puts a notice beside the earlier ones; a tap on it counts as one on a push notice. */
  notify: (notice: { title: string; content: string; payload: string }) => Promise<void>
}

export const push = deviceSide<PushDevice>({
  phone: async () => (await import('./phone')).phonePush,
  // A browser gets no push messages.
  web: async () => ({
    clientInfo: async () => undefined,
    watch: async () => undefined,
    notify: async () => undefined,
  }),
})

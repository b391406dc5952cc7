import { deviceSide } from '../system'

export interface PushMessage {
  title?: string
  /** A record, or a text that may be JSON. */
  payload: unknown
}

/** The service that sends messages to this phone. */
export interface PushDevice {
  /** The push service's id of this installation; `undefined` without a push service. */
  clientInfo: () => Promise<object | undefined>
  watch: (on: {
    tapped: (payload: unknown) => void
    received: (message: PushMessage) => void
  }) => Promise<void>
  /** Shows a local notification. A tap on it is handled like a tap on a push notification. */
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

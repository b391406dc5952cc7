import { deviceSide } from '../system'

export interface ShareMessage {
  title: string
  text: string
  url: string
}

export interface ShareDevice {
  isThere: () => Promise<boolean>
  /** Also resolves when the user cancels. */
  send: (message: ShareMessage) => Promise<void>
}

/** The system's own share sheet, with WeChat, QQ and whatever else the phone has. */
export const shareSheet = deviceSide<ShareDevice>({
  phone: async () => (await import('./phone')).phoneShare,
  web: async () => ({
    isThere: async () => 'share' in navigator,
    send: (message) => navigator.share(message).catch(() => undefined),
  }),
})

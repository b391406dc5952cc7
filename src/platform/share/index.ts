import { modal } from '../overlays'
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
const shareSheet = deviceSide<ShareDevice>({
  phone: async () => (await import('./phone')).phoneShare,
  web: async () => ({
    isThere: async () => 'share' in navigator,
    // eslint-disable-next-line project/old-browsers -- called only if `isThere`
    send: (message) => navigator.share(message).catch(() => undefined),
  }),
})

/** Opens the share sheet with the message, or says that this device has none. */
export async function share(message: ShareMessage): Promise<void> {
  const { isThere, send } = await shareSheet()
  if (await isThere()) await send(message)
  else await modal({ title: '当前环境无分享渠道!', content: '', cancel: false })
}

import { deviceSide, is_android, is_wx, isEnterpriseWeChat } from '../system'

export interface FileDevice {
  /**
   * Saves a picture or video to the album, or saves a document to the app's files and opens it.
   * Resolves to a success message; rejects if the download fails.
   */
  save: (file: { url: string; name: string; kind: SavedKind }) => Promise<string>
  /** Downloads a file into memory. Rejects with a `LockedFile` for a file that only a frame can show. */
  read: (url: string) => Promise<ArrayBuffer>
}

export type SavedKind = 'picture' | 'video' | 'document'

/** The browser may show this file in a frame, but its host lets no script read it. */
export class LockedFile extends Error {}

const device = deviceSide<FileDevice>({
  phone: async () => (await import('./phone')).phoneFiles,
  web: async () => (await import('./web')).webFiles,
})

/** Android shows no office document in a frame, neither in the app nor in a browser. */
export const canShowDocuments = !is_android

/** WeChat's browsers would leave the app and show the file in its place. */
export const canSaveFiles = !is_wx && !isEnterpriseWeChat

export const saveFile: FileDevice['save'] = async (file) =>
  (await device()).save({ ...file, url: webAddress(file.url) })

export const readFile: FileDevice['read'] = async (url) => (await device()).read(webAddress(url))

/** Any other kind of address could run a script in the app, or read the app's own files. */
function webAddress(url: string): string {
  const { protocol, href } = new URL(url)
  if (!/^https?:$/.test(protocol)) throw new Error(`Not a web address: ${protocol}`)
  return href
}

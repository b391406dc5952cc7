import { deviceSide } from '../system'

export interface FileDevice {
  /**
   * Saves a picture or video to the album, or saves a document to the app's files and opens it.
   * Resolves to a success message; rejects if the download fails.
   */
  save: (file: { url: string; name: string; kind: SavedKind }) => Promise<string>
}

export type SavedKind = 'picture' | 'video' | 'document'

const device = deviceSide<FileDevice>({
  phone: async () => (await import('./phone')).phoneFiles,
  web: async () => (await import('./web')).webFiles,
})

export const saveFile: FileDevice['save'] = async (file) => (await device()).save(file)

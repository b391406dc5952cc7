import { deviceSide } from '../system'

export interface FileDevice {
  /**
   * Puts a file where its user finds it: a picture or video into the album, a document among the
   * app's own files, which also opens it. Gives a text that says so; rejects when the file doesn't
   * arrive.
   */
  save: (file: { url: string; name: string; kind: SavedKind }) => Promise<string>
}

export type SavedKind = 'picture' | 'video' | 'document'

const device = deviceSide<FileDevice>({
  phone: async () => (await import('./phone')).phoneFiles,
  web: async () => (await import('./web')).webFiles,
})

export const saveFile: FileDevice['save'] = async (file) => (await device()).save(file)

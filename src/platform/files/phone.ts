import { Media } from '@capacitor-community/media'
import { FileTransfer } from '@capacitor/file-transfer'
import { FileViewer } from '@capacitor/file-viewer'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { whileAway } from '../pages/stack'
import { is_android } from '../system'
import type { FileDevice } from '.'

const ALBUM = '青梧云修'

/** Android saves only into an album of the app's own; iOS needs none. */
async function albumIdentifier(): Promise<string | undefined> {
  if (!is_android) return undefined
  const find = async () => (await Media.getAlbums()).albums.find(({ name }) => name === ALBUM)
  if (!(await find())) await Media.createAlbum({ name: ALBUM })
  return (await find())?.identifier
}

async function saveDocument(url: string, name: string): Promise<string> {
  // The moment keeps files of the same name apart.
  const path = `${Date.now()}_${name.replace(/[\\/:]/g, '_')}`
  const { uri } = await Filesystem.getUri({ directory: Directory.Data, path })
  await FileTransfer.downloadFile({ url, path: uri })
  // It is saved all the same when the phone has no app that can show it.
  await whileAway(() => FileViewer.openDocumentFromLocalPath({ path: uri })).catch(console.error)
  return uri
}

export const phoneFiles: FileDevice = {
  save: async ({ url, name, kind }) => {
    if (kind === 'document') return `保存成功，路径为${await saveDocument(url, name)}`
    const file = { path: url, albumIdentifier: await albumIdentifier() }
    if (kind === 'picture') {
      await Media.savePhoto(file)
      return '保存成功 在相册中查看'
    }
    await Media.saveVideo(file)
    return '下载成功'
  },
}

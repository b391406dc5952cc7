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

async function download(url: string, directory: Directory, path: string): Promise<string> {
  const { uri } = await Filesystem.getUri({ directory, path })
  await FileTransfer.downloadFile({ url, path: uri })
  return uri
}

async function saveDocument(url: string, name: string): Promise<string> {
  // The timestamp keeps file names unique.
  const path = `${Date.now()}_${name.replace(/[\\/:]/g, '_')}`
  const uri = await download(url, Directory.Data, path)
  // The file stays saved even if no installed app can open it.
  await whileAway(() => FileViewer.openDocumentFromLocalPath({ path: uri })).catch(console.error)
  return uri
}

/** The media plugin can download too, but it blocks all other plugin calls while it does. */
async function saveInAlbum(url: string, name: string, isVideo: boolean): Promise<void> {
  const extension = name.slice(name.lastIndexOf('.'))
  const path = await download(url, Directory.Cache, Date.now() + extension)
  try {
    const file = { path, albumIdentifier: await albumIdentifier() }
    await (isVideo ? Media.saveVideo(file) : Media.savePhoto(file))
  } finally {
    await Filesystem.deleteFile({ path })
  }
}

export const phoneFiles: FileDevice = {
  save: async ({ url, name, kind }) => {
    if (kind === 'document') return `保存成功，路径为${await saveDocument(url, name)}`
    await saveInAlbum(url, name, kind === 'video')
    return kind === 'video' ? '下载成功' : '保存成功 在相册中查看'
  },
}

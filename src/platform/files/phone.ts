import { Media } from '@capacitor-community/media'
import { Capacitor } from '@capacitor/core'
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

/** The back end refuses a download with status 200 and a short JSON body. */
async function isRefusal(path: string): Promise<boolean> {
  const { size } = await Filesystem.stat({ path })
  if (size > 4096) return false
  // The downloader reports no headers, so only the content can tell.
  const { data } = await Filesystem.readFile({ path })
  return /^\s*\{.*"(code|errorCode)"\s*:/s.test(atob(data as string))
}

/** Downloads into a temporary file, which exists until `use` has ended. */
async function withDownload<Result>(
  url: string,
  extension: string,
  use: (uri: string) => Promise<Result>,
): Promise<Result> {
  // Android's downloader doesn't decode the URI, so this name must need no percent-encoding.
  const path = `${Date.now()}${extension}`
  const { uri } = await Filesystem.getUri({ directory: Directory.Cache, path })
  try {
    await FileTransfer.downloadFile({ url, path: uri })
    if (await isRefusal(uri)) throw new Error('The server refused the download')
    return await use(uri)
  } finally {
    // The file is missing if it was moved or never arrived.
    await Filesystem.deleteFile({ path: uri }).catch(() => undefined)
  }
}

async function saveDocument(url: string, name: string): Promise<string> {
  // The timestamp keeps file names unique.
  const path = `${Date.now()}_${name.replace(/[\\/:%#?]/g, '_')}`
  await withDownload(url, '.part', (from) =>
    Filesystem.rename({ from, to: path, toDirectory: Directory.Data }),
  )
  const { uri } = await Filesystem.getUri({ directory: Directory.Data, path })
  const saved = `保存成功，路径为${decodeURIComponent(new URL(uri).pathname)}`
  try {
    await whileAway(() => FileViewer.openDocumentFromLocalPath({ path: uri }))
    return saved
  } catch {
    return `${saved}\n无法打开，请安装能查看此类文件的应用`
  }
}

/** The media plugin can download too, but it blocks all other plugin calls while it does. */
const saveInAlbum = (url: string, name: string, isVideo: boolean) =>
  withDownload(url, /\.\w+$/.exec(name)?.[0] ?? '', async (path) => {
    const file = { path, albumIdentifier: await albumIdentifier() }
    await (isVideo ? Media.saveVideo(file) : Media.savePhoto(file))
  })

export const phoneFiles: FileDevice = {
  save: async ({ url, name, kind }) => {
    if (kind === 'document') return saveDocument(url, name)
    await saveInAlbum(url, name, kind === 'video')
    return kind === 'video' ? '下载成功' : '保存成功 在相册中查看'
  },
  // Unlike the web view, the phone's downloader may read a file of any host.
  read: (url) =>
    withDownload(url, '.part', async (uri) =>
      (await fetch(Capacitor.convertFileSrc(uri))).arrayBuffer(),
    ),
}

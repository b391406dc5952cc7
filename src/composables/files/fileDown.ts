import { ref } from 'vue'
import { $cache } from '@/core/cache'
import { addressOf, callApi } from '@/core/request'
import { signKey } from '@/core/request/signKey'
import { $store } from '@/core/store'
import { downloadFile, getOssUrl, showPic } from '@/data/files/endpoints'
import { evFileSize, isPdf, kindOfFile } from '@/data/files/kinds'
import type { FileRow } from '@/data/files/records'
import { canSaveFiles, canShowDocuments, saveFile } from '@/platform/files'
import { previewImages } from '@/platform/imagePreview'
import { toast, withLoading } from '@/platform/overlays'
import { usePage } from '@/platform/pages'

const idOf = ({ fileId, id = '' }: FileRow) => fileId || id

const isFile = (row: FileRow) => kindOfFile(row) === 'document'
const isImages = (row: FileRow) => kindOfFile(row) === 'picture'
const isVideo = (row: FileRow) => kindOfFile(row) === 'video'

const renewals = ref(0)

/** Reactive sign key, so that addresses in templates are rebuilt when an expired key is renewed. */
function shownSignKey(): string {
  void renewals.value
  const key = $cache.get('state_openid')
  if (!key) void signKey().then(() => renewals.value++, console.error)
  return key
}

/** Where a file can be seen; "" for a row that names none. */
function fileUrl(row: FileRow): string {
  if (row.ossUrl || !idOf(row)) return row.ossUrl ?? ''
  return shownSignKey() && addressOf(showPic, { id: idOf(row) })
}

/** The download address of a row, for a template. `time` keeps it the same across renderings. */
function shownDownloadUrl(row: FileRow, time: number): string {
  return row.ossUrl || (shownSignKey() && downloadAddress(row, time))
}

const downloadAddress = (row: FileRow, time: number) =>
  addressOf(downloadFile, { id: idOf(row), name: `${time}${row.fileType ?? ''}` })

async function downloadUrl(row: FileRow): Promise<string> {
  if (row.ossUrl) return row.ossUrl
  await signKey()
  return downloadAddress(row, Date.now())
}

/** The object store gives its files only to an address that the server has signed. */
async function signedUrl(row: FileRow): Promise<string | undefined> {
  const answer = await callApi(getOssUrl, { fileId: idOf(row) })
  if (!answer) return undefined
  if (!answer.data || !answer.data.url) throw new Error('The server sent no address')
  return answer.data.url
}

type FindUrl = (row: FileRow) => Promise<string | undefined>

/** Hands a file's address over, unless the server refuses it. `take` gives the notice, if any. */
const fetchUrl = (
  row: FileRow,
  findUrl: FindUrl,
  take: (url: string) => Promise<string> | undefined,
) =>
  withLoading('加载中', async () => {
    try {
      const url = await findUrl(row)
      const notice = url && (await take(url))
      if (notice) toast(notice, 3000)
    } catch {
      toast('下载失败')
    }
  })

/** Saves a picture or a video in the album, and anything else as a document, which opens. */
const save = (row: FileRow, findUrl: FindUrl) =>
  fetchUrl(row, findUrl, (url) => {
    const name = `${row.oldFileName || Date.now()}${row.fileType ?? ''}`
    return saveFile({ url, name, kind: kindOfFile(row) ?? 'document' })
  })

/** Shows stored files and saves them on the phone. */
export function useFileDown() {
  const page = usePage()

  function playVideo(url: string): void {
    $store.videoImgUrl = url
    page.open('pages/tabBar/workorder/videoPlay')
  }

  /** Opens a picture or a video. */
  const preview = async (row: FileRow) =>
    isVideo(row) ? playVideo(await downloadUrl(row)) : previewImages([fileUrl(row)])

  function openPreviewPage(url: string): void {
    $store.videoImgUrl = url
    page.open('pages/tabBar/workorder/preview')
  }

  /** Shows a document on a page of the app. Where that would stay blank, saves and opens it. */
  async function previewDocument(row: FileRow, openPage = openPreviewPage): Promise<void> {
    const url = await downloadUrl(row)
    if (canShowDocuments || isImages(row) || isPdf(url)) openPage(url)
    else await save(row, downloadUrl)
  }

  /** Saves a file. Where the browser can't, it opens above the page, which keeps its input. */
  function evDownload(row: FileRow): Promise<void> {
    const findUrl = row.ossUrl && !isVideo(row) ? signedUrl : downloadUrl
    if (!canSaveFiles && (isVideo(row) || isImages(row))) return preview(row)
    if (canSaveFiles || !canShowDocuments) return save(row, findUrl)
    return fetchUrl(row, findUrl, (url) => void openPreviewPage(url))
  }

  return {
    isFile,
    isImages,
    isVideo,
    fileUrl,
    shownDownloadUrl,
    evFileSize,
    preview,
    previewDocument,
    evDownload,
  }
}

import { download } from '../network'
import { canSaveFiles, LockedFile, type FileDevice } from '.'

/**
 * A dead line gives the same error as a host that refuses other origins. But only on a living one
 * comes an answer to a request that may not read it.
 */
async function isLocked(url: string): Promise<boolean> {
  const answers = (mode: RequestMode) =>
    // Not stored: a later request would get the answer without the rights that its origin has.
    fetch(url, { mode, cache: 'no-store', signal: AbortSignal.timeout(10_000) }).then(
      () => true,
      () => false,
    )
  return (await answers('no-cors')) && !(await answers('cors'))
}

export const webFiles: FileDevice = {
  save: async ({ url, name }) => {
    if (!canSaveFiles) {
      // On Android, WeChat opens a document with a viewer of its own, and the app stays.
      location.assign(url)
      return ''
    }
    const link = document.createElement('a')
    link.href = URL.createObjectURL(await download(url))
    link.download = name
    link.click()
    // The browser reads the file only after the click.
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
    return '下载成功'
  },
  read: async (url) => {
    try {
      return await (await download(url)).arrayBuffer()
    } catch (error) {
      throw error instanceof TypeError && (await isLocked(url)) ? new LockedFile(url) : error
    }
  },
}

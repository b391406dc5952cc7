import { download } from '../network'
import { canSaveFiles, type FileDevice } from '.'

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
  read: async (url) => (await download(url)).arrayBuffer(),
}

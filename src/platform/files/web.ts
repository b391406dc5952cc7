import { download } from '../network'
import { is_wx, isEnterpriseWeChat } from '../system'
import type { FileDevice } from '.'

export const webFiles: FileDevice = {
  save: async ({ url, name }) => {
    if (is_wx || isEnterpriseWeChat) {
      // These browsers don't download a file; they display it with a menu for saving.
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
}

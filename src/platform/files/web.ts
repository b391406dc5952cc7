import { download } from '../network'
import { is_wx, isEnterpriseWeChat } from '../system'
import type { FileDevice } from '.'

export const webFiles: FileDevice = {
  save: async ({ url, name }) => {
    if (is_wx || isEnterpriseWeChat) {
      // Saves nothing by itself, but shows a file together with a menu that can.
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

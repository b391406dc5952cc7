import { toast } from './overlays'

/** Puts a text on the clipboard and says so. */
export async function copyText(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
    toast('复制成功')
  } catch {
    toast('复制失败，请长按文字复制', 3000)
  }
}

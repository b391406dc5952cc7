import { toast } from './overlays'

/** Copies a text to the clipboard and shows a toast. */
export async function copyText(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
    toast('复制成功')
  } catch {
    toast('复制失败，请长按文字复制', 3000)
  }
}

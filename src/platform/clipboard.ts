import { toast } from './overlays'

/** Copies a text to the clipboard and shows a toast. */
export async function copyText(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    // Android's web views may refuse the clipboard API, and pages served over http lack it.
    if (!copyBySelection(text)) return toast('复制失败，请长按文字复制', 3000)
  }
  toast('复制成功')
}

function copyBySelection(text: string): boolean {
  const field = document.createElement('textarea')
  field.value = text
  // Keeps the keyboard closed.
  field.readOnly = true
  field.style.cssText = 'position: fixed; top: 0; opacity: 0'
  document.body.append(field)
  field.select()
  // iOS selects nothing without this.
  field.setSelectionRange(0, text.length)
  const isCopied = document.execCommand('copy')
  field.remove()
  return isCopied
}

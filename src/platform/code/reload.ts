import type { CodeError } from '.'
import { modal, toast, toasts, withLoading } from '../overlays'
import { hasUnsentWork } from '../unsent'

/** Reloads the app at its present address. Asks first if that would lose something. */
export async function reloadApp(): Promise<void> {
  const content = '重新加载后，未提交的内容和未上传完的文件将丢失。是否继续？'
  if (hasUnsentWork() && !(await modal({ title: '提示', content, confirm: '重新加载' }))) return
  // Without a connection a reload would end on the browser's error page. The request also
  // replaces a cached index.html, which names the files of the old version.
  const answer = await withLoading('加载中...', () =>
    fetch(location.href, { cache: 'reload', signal: AbortSignal.timeout(15_000) }),
  ).catch(() => undefined)
  if (answer?.ok) location.reload()
  else toast('加载失败')
}

let isAsking = false

/** Reports that an action's code failed to load, and offers a reload if retrying can't help. */
export async function tellCodeFailure({ needsReload }: CodeError): Promise<void> {
  if (!needsReload) return toast('加载失败')
  toasts.text = undefined
  if (isAsking) return
  isAsking = true
  const content = '应用可能已更新，重试将重新加载应用。'
  if (await modal({ title: '加载失败', content, confirm: '重试' })) await reloadApp()
  isAsking = false
}

import { inject, onUnmounted, provide, watch, type InjectionKey, type Ref } from 'vue'
import type { PagePath } from './routes'
import { front, hasUnfinishedUploads, openPages, renewGuard, showTab } from './stack'
import { askOn, injectPage, usePage } from './usePage'

/** The files of one uploader that are still uploading, or have failed. */
export interface Unfinished {
  any: () => boolean
  drop: () => void
}

const question = '有文件尚未上传完成或尚未保存，离开后需要重新上传。是否离开?'
const popupKey: InjectionKey<Set<Unfinished>> = Symbol('unfinished uploads of a pop-up')
const anyIn = (uploaders: Set<Unfinished>) => [...uploaders].some(({ any }) => any())

/** Makes the uploader's page, and its pop-up if it has one, ask for confirmation before closing. */
export function guardUploads(uploader: Unfinished): void {
  const page = injectPage()
  const { ask } = usePage()
  const holders = [page.uploaders, inject(popupKey, undefined)]
  page.mayLeave ??= async () => !anyIn(page.uploaders) || ask(question)
  for (const holder of holders) holder?.add(uploader)
  onUnmounted(() => holders.forEach((holder) => holder?.delete(uploader)))
  watch(uploader.any, renewGuard, { immediate: true })
}

/**
 * Shows a tab as it was left and closes the pages above it. Asks first if that drops an upload of
 * any of them, and resolves to the answer.
 */
export async function switchTab(path: PagePath): Promise<boolean> {
  const drops = openPages.some((page) => !page.tab && hasUnfinishedUploads(page))
  if (drops && !(await askOn(front.value, question))) return false
  await showTab(path)
  return true
}

/**
 * For a pop-up: the function that closes it, after a question if that drops an upload. With
 * `keepsUploads` they go on while it is closed.
 */
export function useGuardedClose(show: Ref<boolean>, keepsUploads = false): () => Promise<void> {
  const { ask } = usePage()
  const uploaders = new Set<Unfinished>()
  if (!keepsUploads) provide(popupKey, uploaders)
  watch(show, (isOpen) => isOpen || uploaders.forEach(({ drop }) => drop()))
  return async () => {
    if (!anyIn(uploaders) || (await ask(question))) show.value = false
  }
}

import { modal, type ModalOptions } from '@/platform/overlays'
import { request } from '@/platform/network'
import { shell } from '@/platform/shell'
import { is_ios } from '@/platform/system'
import { cigApi } from './request/api'
import { buildNumber } from './settings'

export interface UpdateInfo {
  isUpdate?: number | string
  note?: string
  iOS?: string
  Android?: string
  serverVersionView?: string
}

/** What the update endpoint offers this installation, or nothing when it doesn't answer. */
export async function fetchUpdate(): Promise<{ statusCode: number; info: UpdateInfo } | undefined> {
  try {
    const { appId, imei } = await (await shell()).about()
    const query = new URLSearchParams({ appid: appId, version: String(buildNumber), imei })
    const url = `${cigApi.QW_API_UPDATE_URL_GET}?${query.toString()}`
    const { statusCode, data } = await request({ method: 'GET', url })
    return { statusCode, info: typeof data === 'object' && data !== null ? data : {} }
  } catch {
    return undefined
  }
}

export const packageUrl = ({ iOS, Android }: UpdateInfo) => (is_ios ? iOS : Android) ?? ''

/** Asks the user, then opens the package's address with the system. */
export async function offerUpdate(
  info: UpdateInfo,
  dialog: Omit<ModalOptions, 'content'>,
): Promise<void> {
  if (!(await modal({ ...dialog, content: info.note || '是否选择更新' }))) return
  const url = packageUrl(info)
  if (url) await (await shell()).openAddress(url)
}

/** The update check at launch. It prompts only if the server offers a newer package. */
export async function checkUpdate(): Promise<void> {
  const update = await fetchUpdate()
  if (update?.statusCode !== 200 || update.info.isUpdate !== 1) return
  await offerUpdate(update.info, { title: '更新提示' })
}

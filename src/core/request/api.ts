import { apiPaths, type ApiPathKey } from './apiPaths'
import { buildNumber, settings, versionText } from '../settings'

const paths = Object.fromEntries(
  Object.entries(apiPaths).map(([key, path]) => [key, settings.apiUrl + path]),
) as Record<ApiPathKey, string>

/** The full address of each endpoint, and what else the screens look up by key. */
export const cigApi = {
  ...paths,
  QW_API_GET_QINGWUKEY: paths.QW_API_GET_QINGWUKEY + settings.learningKey,
  QW_IMG_URL: settings.apiUrl,
  ___jiQiRenPath: settings.assistantUrl,
  QW_API_shareUrl: settings.shareUrl,
  QW_API_websocket: settings.socketUrl,
  QW_STATIC_URL: settings.appUrl,
  QW_APP_VIDEO_URL: settings.appUrl,
  QW_API_UPDATE_URL_GET: `${settings.appUrl}app/update.jsp`,
  QW_API_UPDATE_VERSION_GET: buildNumber,
  QW_API_UPDATE_VERSION_VIEW: versionText,
  QW_API_DOC_PREVIEW_URL: `${settings.previewUrl}/onlinePreview?url=`,
  QW_API_PDF_PREVIEW_URL_OPEN: `${settings.previewUrl}/getCorsFile?urlPath=`,
} as const

/** The production build splits the table of paths: each module adds its own through this call. */
export function addApiPaths(more: Record<string, string>): void {
  const addresses: Record<string, unknown> = cigApi
  for (const [key, path] of Object.entries(more)) addresses[key] ??= settings.apiUrl + path
}

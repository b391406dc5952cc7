import { cigApi } from '@/core/request/api'

/** The page of the preview server that shows a file. */
export const previewAddress = (filePath: string): string =>
  cigApi.QW_API_DOC_PREVIEW_URL + encodeURIComponent(filePath)

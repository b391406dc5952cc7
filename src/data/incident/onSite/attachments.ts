import { cigApi } from '@/core/request/api'
import { listOf, type OrEmpty, type Received } from '@/core/values'
import { kindOf, type FileKind } from '../../files/kinds'
import type { Attachment, AttachmentList } from '../../files/records'

/** An attachment in the shape that the file components take. */
export type AttachmentRow = Attachment & { fileType: string }

export function attachmentRowsOf(data: OrEmpty<Received<AttachmentList>>): AttachmentRow[] {
  const files = data && data.incFile ? listOf(data.incFile.fileList) : []
  return files.map((file) => ({
    ...file,
    oldFileName: file.oldFileName ?? '',
    fileType: file.oldFileType ?? '',
  }))
}

/** The read-only list also shows bitmaps, which the other pages don't. */
export const readerKindOf = ({ fileType }: AttachmentRow): FileKind =>
  /^\.bmp$/i.test(fileType) ? 'picture' : (kindOf(fileType) ?? 'document')

/** The preview server chooses its player by the file name in the query. */
export const webVideoAddress = (url: string): string =>
  cigApi.QW_API_DOC_PREVIEW_URL + encodeURIComponent(`${url}?fullfilename=4234324.mp4`)

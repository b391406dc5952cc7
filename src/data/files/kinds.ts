import type { FileRow, SysFile } from './records'

export type FileKind = 'picture' | 'video' | 'document'

const kinds: Record<string, FileKind> = {
  jpg: 'picture',
  jpeg: 'picture',
  jfif: 'picture',
  png: 'picture',
  gif: 'picture',
  webp: 'picture',
  mp4: 'video',
  mov: 'video',
  m4v: 'video',
  '3gp': 'video',
  webm: 'video',
  avi: 'video',
  flv: 'video',
  mkv: 'video',
  mpeg: 'video',
  mpg: 'video',
  rmvb: 'video',
  wmv: 'video',
  pdf: 'document',
  doc: 'document',
  docx: 'document',
  xls: 'document',
  xlsx: 'document',
  txt: 'document',
  html: 'document',
}

/** ".jpg" of "IMG_1.jpg", and "" when the name has no extension. */
export const extensionOf = (name: string): string => /\.\w+$/.exec(name)?.[0] ?? ''

export const extensionOfUrl = (url: string): string => extensionOf(url.replace(/[?#].*/, ''))

export const isPdf = (url: string): boolean => /^\.pdf$/i.test(extensionOfUrl(url))

/** The kind of file for an extension, in upper or lower case. */
export const kindOf = (extension = ''): FileKind | undefined =>
  kinds[extension.slice(1).toLowerCase()]

/** The kind of a stored file, from its type or else from its address. */
export const kindOfFile = ({ fileType, ossUrl = '' }: FileRow): FileKind | undefined =>
  kindOf(fileType || extensionOfUrl(ossUrl))

/** The kind that a tile shows. Many lists name no type; their files are pictures. */
export const shownKindOf = (row: FileRow): FileKind | undefined =>
  kindOfFile(row) ?? (row.fileType ? undefined : 'picture')

/** The size of a stored file as text. The server sends it in kilobytes. */
export function evFileSize({ fileSize = '' }: Partial<Pick<SysFile, 'fileSize'>>): string {
  if (fileSize === '') return ''
  const kilobytes = Number(fileSize)
  return kilobytes > 1024 ? `${(kilobytes / 1024).toFixed(2)}M` : `${kilobytes}K`
}

/** A file's name with its extension. Names of pictures and videos are cut to 8 characters. */
export function shownFileName(row: FileRow): string {
  const { oldFileName = '', fileType = '' } = row
  const kind = shownKindOf(row)
  return (kind === 'picture' || kind === 'video' ? oldFileName.slice(0, 8) : oldFileName) + fileType
}

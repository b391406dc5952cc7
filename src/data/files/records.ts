import type { ServerCode } from '@/core/values'

/** A temporary credential for the object store. */
export interface OssStsToken {
  accessKeyId: string
  /** Signs the upload form, and is never sent. */
  accessKeySecret: string
  securityToken: string
  bucket: string
  endpoint: string
  /** The prefix of every object key. The object's name follows without a separator. */
  ossPath: string
  /** When it was issued, in milliseconds. */
  createTime: ServerCode
}

/** The record that an upload belongs to, supplied by the page. */
export interface OssOrderInfo {
  /** Empty where the upload belongs to no work order. */
  incidentId: string
  /** The prefix of the object's name: the work order's code, the user's name, or "". */
  incidentCode: string
  /** The part of the app: "INC", "ACT", "HANG", "TFSQ", "PARTS", "SFZ", "HEAD", "WK", "riLi". */
  moduleName: string
}

/** One uploaded file in the report to the server. */
export interface SysFileReport {
  newFileName: string
  moduleName: string
  /** As the picker names it, with its extension. */
  oldFileName: string
  /** In bytes; a signature has none. */
  fileSize: number | ''
  /** The credential's `ossPath`; a file that went to the server itself has an `id` instead. */
  filePath?: string
  id?: string
  fileType?: string
}

/** A stored file. */
export interface SysFile {
  id: string
  /** Empty for a file that the server itself keeps. */
  ossUrl: string
  /** The extension with its dot. */
  fileType: string
  /** Without the extension. */
  oldFileName: string
  /** In kilobytes. */
  fileSize: ServerCode
  videoSnapshot?: string
  /** A reviewer rejected the file. */
  check?: boolean | ServerCode
}

/** A stored file in a list. If a row has a `fileId`, its `id` is that of the attachment link. */
export type FileRow = Partial<SysFile> & { fileId?: string }

/** Tells the server which files have been stored, and what they belong to. */
export interface FileReport {
  incidentId?: string
  /** These three are sent with a customer's signature only. */
  activityId?: string
  currentActivityId?: string
  cusSign?: string
  sysFiles: SysFileReport[]
}

/** A file of a work order. `id` is that of its link to the order. */
export interface Attachment extends Omit<SysFile, 'fileType'> {
  fileId: string
  oldFileType: string
  createUser: string
  createDate: string
}

export interface AttachmentList {
  incFile: { fileList: Attachment[] }
}

export interface AttachmentDeletion {
  incidentId: string
  currentActivityId: string
  activityId: string
  /** The attachment's `id`. */
  incFileRelationId: string
}

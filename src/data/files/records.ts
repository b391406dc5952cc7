import type { ServerCode } from '@/core/values'

/** A temporary credential for the object store. */
export interface OssStsToken {
  accessKeyId: string
  /** Signs the upload form, and is never sent. */
  accessKeySecret: string
  securityToken: string
  bucket: string
  endpoint: string
  /** What every object key begins with; the object's name follows without a separator. */
  ossPath: string
  /** When it was issued, in milliseconds. */
  createTime: ServerCode
}

/** What an upload belongs to; the page that offers it says so. */
export interface OssOrderInfo {
  /** Empty where the upload belongs to no work order. */
  incidentId: string
  /** Begins every object's name: the work order's code, or the user's name, or nothing. */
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

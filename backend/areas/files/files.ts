import { randomUUID } from 'node:crypto'
import { parse } from 'node:path'
import { dateTimeText } from '../../../src/core/values/dates'
import * as api from '../../../src/data/files/endpoints'
import type { FileReport, SysFile, SysFileReport } from '../../../src/data/files/records'
import { handle, handleOpen, notFound, Refusal, type Call, type Reply, type Sent } from '../../api'
import { fileReply } from './objectStore'
import { samplePdf, samplePicture, sampleVideo, type PictureSubject } from './samples'

export interface StoredFile {
  id: string
  /** The name that the user knows, without its extension. */
  name: string
  /** With its dot. */
  extension: string
  bytes: Buffer
  /** Its key in the object store; "" for a file that the server itself keeps. */
  ossKey: string
  /** The text of a seeded document, for its preview. */
  paragraphs?: readonly string[]
  /** The record that the file is linked to. A deletion removes this link, not the file. */
  link?: {
    id: string
    incidentId: string
    activityId: string
    moduleName: string
    time: Date
    /** The uploader's name. */
    userName?: string
  }
}

export function createFiles() {
  const list: StoredFile[] = []

  function add(name: string, extension: string, bytes: Buffer, ossKey = ''): StoredFile {
    const file = { id: randomUUID(), name: parse(name).name, extension, bytes, ossKey }
    list.push(file)
    return file
  }

  return {
    list,
    find(id: string): StoredFile {
      return list.find((one) => one.id === id) ?? notFound('文件不存在')
    },
    /** The files of a work order, oldest first. */
    of: (incidentId: string) => list.filter(({ link }) => link?.incidentId === incidentId),
    add,
    /** Seeds a PNG picture. `name` has no extension. */
    addPicture: (name: string, subject: PictureSubject = 'rack') =>
      add(`${name}.png`, '.png', samplePicture(subject)),
    /** Seeds a short, seekable WebM video. `name` has no extension. */
    addVideo: (name: string) => add(`${name}.webm`, '.webm', sampleVideo),
    /** Seeds a PDF document with `name` as its title. */
    addDocument: (name: string, ...paragraphs: string[]): StoredFile =>
      Object.assign(add(`${name}.pdf`, '.pdf', samplePdf(name, paragraphs)), { paragraphs }),
  }
}

/** Makes a file an attachment of a work order. */
export function attach(
  file: StoredFile,
  incidentId: string,
  moduleName = 'INC',
  activityId = '',
  userName?: string,
) {
  file.link = { id: randomUUID(), incidentId, activityId, moduleName, time: new Date(), userName }
  return file
}

export const isSignature = ({ link }: StoredFile): boolean => link?.moduleName === 'CSF'

export const fileRoutes = [
  handle(api.saveFilesByOss, (call) =>
    saveFiles(call, ({ filePath = '', newFileName, oldFileName }) => {
      const key = filePath + newFileName
      const bytes = call.world.objectStore.objects.get(key)
      if (!bytes) throw new Refusal(`文件未上传成功：${oldFileName}`)
      return call.world.files.add(oldFileName, parse(newFileName).ext, bytes, key)
    }),
  ),
  handle(api.saveFilesByLocal, (call) =>
    saveFiles(call, ({ id = '' }) => call.world.files.find(id)),
  ),

  handle(api.localUploadFile, (call) => ({ data: keepUpload(call) })),
  handle(api.tempUploadMoreFile, (call) => ({ files: [keepUpload(call)] })),

  handle(api.getOssUrl, (call) => ({
    data: { url: ossUrlOf(call.world.files.find(call.fields.fileId), call) },
  })),
  handleOpen(api.showPic, showFile),
  handleOpen(api.downloadFile, showFile),

  handle(api.getAttachments, (call) => {
    const attached = call.world.files
      .of(call.fields.incidentId)
      .filter((file) => !isSignature(file))
    const fileList = attached.map((file) => {
      const { id: fileId, fileType: oldFileType, ...rest } = sysFileOf(file, call)
      const { id = null, userName = null, time } = file.link ?? {}
      return {
        ...rest,
        id,
        fileId,
        oldFileType,
        createUser: userName,
        createDate: dateTimeText(time),
      }
    })
    return { data: { incFile: { fileList } } }
  }),

  handle(api.deleteAttachment, ({ world, fields }) => {
    const file = world.files
      .of(fields.incidentId)
      .find(({ link }) => link?.id === fields.incFileRelationId)
    if (!file) throw new Refusal('附件不存在')
    world.files.list.splice(world.files.list.indexOf(file), 1)
  }),
]

/**
 * Links the reported files to their record. If one was never uploaded, the whole report is refused.
 */
function saveFiles(call: Call<FileReport>, fileOf: (report: SysFileReport) => StoredFile) {
  const { incidentId = '', activityId, sysFiles } = call.fields
  const reported = sysFiles.map((report) => ({ file: fileOf(report), report }))
  for (const { file, report } of reported) {
    attach(file, incidentId, report.moduleName, activityId, call.user.name)
  }
  return { data: reported.map(({ file }) => sysFileOf(file, call)) }
}

/** Stores the file of a multipart request, and returns its record. */
export function keepUpload(call: Call): Sent<SysFile> {
  const [upload] = call.files
  if (!upload) throw new Refusal('请选择文件')
  const { name, bytes } = upload
  return sysFileOf(call.world.files.add(name, parse(name).ext, bytes), call)
}

function showFile({ world, fields }: Call<{ id: string }>): Reply {
  const { bytes, extension } = world.files.find(fields.id)
  return fileReply(bytes, `file${extension}`)
}

/** A file as the app gets it. */
export const sysFileOf = (file: StoredFile, call: Call): Sent<SysFile> => ({
  id: file.id,
  ossUrl: ossUrlOf(file, call),
  fileType: file.extension,
  oldFileName: file.name,
  fileSize: Math.ceil(file.bytes.length / 1024),
  videoSnapshot: null,
})

/** The address of a file in the object store, or null. */
export const ossUrlOf = ({ ossKey }: StoredFile, { origin }: Call) =>
  ossKey ? `${origin}/oss/${ossKey.split('/').map(encodeURIComponent).join('/')}` : null

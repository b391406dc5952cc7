import { randomUUID } from 'node:crypto'
import { parse } from 'node:path'
import type { SysFile, SysFileReport } from '../../../src/data/files/records'
import { Refusal, Reply, type LegacyArea, type Call, type Sent } from '../../api'
import { html } from '../../html'
import { fileReply } from './objectStore'

export interface StoredFile {
  id: string
  /** The name that the user knows, without its extension. */
  name: string
  /** With its dot. */
  extension: string
  bytes: Buffer
  /** Its key in the object store; "" for a file that the server itself keeps. */
  ossKey: string
  /** What it was reported for. A deletion names this link, not the file. */
  link?: { id: string; incidentId: string; activityId: string; moduleName: string }
}

export function createFiles() {
  const list: StoredFile[] = []
  return {
    list,
    find(id: string): StoredFile {
      const file = list.find((one) => one.id === id)
      if (!file) throw new Refusal('文件不存在')
      return file
    },
    /** The files of a work order, oldest first. The module "CSF" marks customer signatures. */
    of: (incidentId: string) => list.filter(({ link }) => link?.incidentId === incidentId),
    add(name: string, extension: string, bytes: Buffer, ossKey = ''): StoredFile {
      const file = { id: randomUUID(), name: parse(name).name, extension, bytes, ossKey }
      list.push(file)
      return file
    },
  }
}

export const files: LegacyArea = {
  QW_API_INC_saveFilesByOss: (call) =>
    saveFiles(call, ({ filePath = '', newFileName, oldFileName }) => {
      const key = filePath + newFileName
      const bytes = call.world.objectStore.objects.get(key)
      if (!bytes) throw new Refusal(`文件未上传成功：${oldFileName}`)
      return call.world.files.add(oldFileName, parse(newFileName).ext, bytes, key)
    }),

  QW_API_INC_saveFilesByLocal: (call) =>
    saveFiles(call, ({ id = '' }) => call.world.files.find(id)),

  QW_API_INC_LocaluploadFile: (call) => ({ data: keepUploads(call)[0] }),
  QW_API_INC_UPLOAD_MOREIMG: (call) => ({ files: keepUploads(call) }),

  QW_API_INC_getOssUrl: (call) => ({
    data: { url: ossUrlOf(call.world.files.find(call.text('fileId')), call) },
  }),

  QW_API_INC_SERVER_URL: { open: true, path: ':id/:sign', answer: showFile },
  QW_API_INC_downloadFile: { open: true, path: ':id/:sign/:name', answer: showFile },

  QW_API_INC_GET_ATTACHMENT: (call) => ({
    data: {
      incFile: {
        fileList: call.world.files.of(call.text('incidentId')).map((file) => {
          const { id: fileId, fileType: oldFileType, ...rest } = sysFileOf(file, call)
          return { ...rest, id: file.link?.id, fileId, oldFileType }
        }),
      },
    },
  }),

  QW_API_INC_SERVER_FILE_DEL({ world, text }) {
    const file = world.files
      .of(text('incidentId'))
      .find(({ link }) => link?.id === text('incFileRelationId'))
    if (!file) throw new Refusal('附件不存在')
    world.files.list.splice(world.files.list.indexOf(file), 1)
  },

  preview: {
    open: true,
    answer({ text }) {
      const url = text('url')
      if (!/^https?:\/\//.test(url)) throw new Refusal('文件地址不正确')
      const page = html`<!doctype html>
        <meta name="viewport" content="width=device-width" />
        <title>文档预览</title>
        <iframe
          src="${url}"
          style="position: fixed; inset: 0; width: 100%; height: 100%; border: 0"
        >
        </iframe>`
      return new Reply(page, 'text/html; charset=utf-8')
    },
  },
}

/** Links the reported files to what they belong to; one that has not arrived refuses them all. */
function saveFiles(call: Call, fileOf: (report: SysFileReport) => StoredFile) {
  const { incidentId = '', activityId = '', sysFiles } = call.body as FileReport
  const reported = sysFiles.map((report) => ({ file: fileOf(report), report }))
  for (const { file, report } of reported) {
    file.link = { id: randomUUID(), incidentId, activityId, moduleName: report.moduleName }
  }
  return { data: reported.map(({ file }) => sysFileOf(file, call)) }
}

interface FileReport {
  incidentId?: string
  activityId?: string
  sysFiles: SysFileReport[]
}

const keepUploads = (call: Call) =>
  call.files.map(({ name, bytes }) =>
    sysFileOf(call.world.files.add(name, parse(name).ext, bytes), call),
  )

function showFile({ world, text }: Call): Reply {
  const { bytes, extension } = world.files.find(text('id'))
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

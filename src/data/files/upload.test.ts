import { expect, it, vi } from 'vitest'
import type { HttpRequest, Upload } from '@/platform/network'
import { sendFile } from '@/core/request'
import { changeUser } from '@/core/session/user'
import { $store } from '@/core/store'
import { tempUploadMoreFile } from './endpoints'
import { saveFiles, storeFile } from './upload'

const sent = vi.hoisted(() => ({
  uploads: [] as Upload[],
  requests: [] as HttpRequest[],
  keyExpired: false,
  duringUpload: undefined as (() => void) | undefined,
}))

vi.mock('./credential', () => ({ ossCredential: async () => ({ ossPath: 'orders/' }) }))
vi.mock('./uploadForm', async (original) => ({ ...(await original()), uploadForm: () => ({}) }))

vi.mock('@/platform/network', () => ({
  upload: async (form: Upload) => {
    sent.uploads.push(form)
    sent.duringUpload?.()
    if (sent.keyExpired) {
      sent.keyExpired = false
      return { statusCode: 200, header: {}, data: { code: 70001 } }
    }
    return { statusCode: 200, header: {}, data: { code: 0, data: { id: 'F1', fileType: '.png' } } }
  },
  request: async (request: HttpRequest) => {
    sent.requests.push(request)
    return { statusCode: 200, header: {}, data: { code: 0, appkey: 'key', data: [{ id: 'F1' }] } }
  },
}))

it('sends files to the back end itself where the installation has no object store', async () => {
  $store.isOldUpload = true
  const order = { incidentId: 'W1', incidentCode: 'A1', moduleName: 'INC' }
  const report = await storeFile(new File(['video'], 'clip.mov'), order, { isVideo: true })
  expect(sent.uploads[0]).toMatchObject({
    url: expect.stringMatching(/app\/local\/\/uploadFile$/),
    fields: { moduleName: 'INC', type: '5' },
  })

  const { rows } = await saveFiles({ incidentId: 'W1', sysFiles: report ? [report] : [] })
  expect(rows).toEqual([{ id: 'F1' }])
  const { url, body = '' } = sent.requests.at(-1) ?? {}
  expect(url).toMatch(/app\/local\/saveFilesByLocal$/)
  expect(JSON.parse(body)).toMatchObject({
    incidentId: 'W1',
    sign: 'key',
    sysFiles: [{ id: 'F1', fileType: '.png', moduleName: 'INC', filePath: 'fileKey' }],
  })
})

it('posts a file with the sign key, and once more when that has expired', async () => {
  Object.assign(sent, { uploads: [], keyExpired: true })
  const [, response] = await sendFile(tempUploadMoreFile, new File(['a'], 'a.png'), { num: 0 })
  expect(response?.data.code).toBe(0)
  const form = { fileName: 'a.png', fields: { num: '0', sign: 'key' } }
  expect(sent.uploads).toMatchObject([form, form])
})

it('stores no file for a report in the name of the next user', async () => {
  $store.isOldUpload = false
  const order = { incidentId: 'W1', incidentCode: 'A1', moduleName: 'INC' }
  const store = () => storeFile(new File(['a'], 'a.png'), order)
  changeUser('engineer')
  expect(await store()).toMatchObject({ filePath: 'orders/', oldFileName: 'a.png' })
  sent.duringUpload = () => changeUser('provider')
  expect(await store()).toBeUndefined()
})

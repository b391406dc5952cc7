import { expect, it, vi } from 'vitest'
import type { HttpRequest, Upload } from '@/platform/network'
import { $store } from '@/core/store'
import { saveFiles, storeFile } from './upload'

const sent = vi.hoisted(() => ({ uploads: [] as Upload[], requests: [] as HttpRequest[] }))

vi.mock('@/platform/network', () => ({
  upload: async (form: Upload) => {
    sent.uploads.push(form)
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
  const report = await storeFile(new File(['video'], 'clip.mov'), order)
  expect(sent.uploads[0]).toMatchObject({
    url: expect.stringMatching(/app\/local\/\/uploadFile$/),
    fields: { moduleName: 'INC', type: '5' },
  })

  const { rows } = await saveFiles({ incidentId: 'W1' }, report ? [report] : [])
  expect(rows).toEqual([{ id: 'F1' }])
  const { url, body = '' } = sent.requests.at(-1) ?? {}
  expect(url).toMatch(/app\/local\/saveFilesByLocal$/)
  expect(JSON.parse(body)).toMatchObject({
    incidentId: 'W1',
    sign: 'key',
    sysFiles: [{ id: 'F1', fileType: '.png', moduleName: 'INC', filePath: 'fileKey' }],
  })
})

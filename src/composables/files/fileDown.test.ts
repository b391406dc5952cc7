/*
 * Checks where a stored file's address comes from, and whether the file is then saved or opened on
 * a page. The cache, the store and the toasts are the real ones, while `fetch`, the file platform
 * and the page opener are replaced by the shared `phone` fakes. Each test reads its result from
 * those fakes, the toast text or `$store.videoImgUrl`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { $cache } from '@/core/cache'
import { $store } from '@/core/store'
import type { FileRow } from '@/data/files/records'
import { toasts } from '@/platform/overlays'
import { useFileDown } from './fileDown'

/**
 * Vitest lifts `vi.mock` above the imports, so the fakes its factories use must be hoisted too.
 */
const phone = vi.hoisted(() => ({
  send: vi.fn(),
  saveFile: vi.fn(),
  open: vi.fn(),
  canSaveFiles: true,
}))
vi.stubGlobal('fetch', phone.send)
vi.mock('@/platform/files', () => ({
  saveFile: phone.saveFile,
  // A getter, so that a test can still switch the value after the mock has been created.
  get canSaveFiles() {
    return phone.canSaveFiles
  },
  canShowDocuments: true,
}))
vi.mock('@/platform/pages', () => ({ usePage: () => ({ open: phone.open }) }))

const { evDownload, fileUrl, preview, previewDocument } = useFileDown()

beforeEach(() => {
  vi.clearAllMocks()
  phone.canSaveFiles = true
  // The slash shows that the key is encoded in addresses, where it becomes `a%2Fb`.
  $cache.put('state_openid', 'a/b')
  phone.saveFile.mockResolvedValue('下载成功')
  const signed = '{"code":0,"data":{"url":"https://store.example/signed"}}'
  // A response body can be read only once, so each request gets a new response.
  phone.send.mockImplementation(async () => new Response(signed))
})

const inStore = 'https://store.example/1'
// In the first row `fileId` 12 wins over `id` 9, and the 13 digits are the current time in
// milliseconds. The picture is saved from its signed address, but the video from its own `ossUrl`.
test.each<[string, FileRow, object]>([
  [
    'a document of the back end',
    { id: '9', fileId: '12', fileType: '.pdf', oldFileName: '说明' },
    { url: expect.stringMatching(/\/12\/a%2Fb\/\d{13}\.pdf$/), name: '说明.pdf', kind: 'document' },
  ],
  [
    'a picture of the object store',
    { id: '1', ossUrl: inStore, fileType: '.JPG', oldFileName: 'IMG_1' },
    { url: 'https://store.example/signed', name: 'IMG_1.JPG', kind: 'picture' },
  ],
  [
    'a video of the object store',
    { id: '1', ossUrl: inStore, fileType: '.mp4', oldFileName: 'clip' },
    { url: inStore, name: 'clip.mp4', kind: 'video' },
  ],
])('saves %s', async (_, row, file) => {
  await evDownload(row)
  expect(phone.saveFile.mock.calls).toEqual([[file]])
  expect(toasts.text).toBe('下载成功')
})

test('a file without a signed address is not saved, and the failure is reported', async () => {
  phone.send.mockResolvedValueOnce(new Response('{"code":500,"msg":"文件不存在"}'))
  await evDownload({ id: '1', ossUrl: inStore, fileType: '.pdf' })
  expect(phone.saveFile).not.toHaveBeenCalled()
  expect(toasts.text).toBe('文件不存在')

  // Without `ossUrl` no signed address is requested, so here the save itself fails and the general
  // text appears.
  phone.saveFile.mockRejectedValueOnce(new Error())
  await evDownload({ id: '1', fileType: '.pdf' })
  expect(toasts.text).toBe('下载失败')
})

test('videos and documents open on a page of their own', async () => {
  expect(fileUrl({ id: '7', ossUrl: '' })).toMatch(/showPic\/7\/a%2Fb$/)
  await preview({ id: '7', ossUrl: inStore, fileType: '.mov' })
  expect(phone.open).toHaveBeenLastCalledWith('pages/tabBar/workorder/videoPlay')
  expect($store.videoImgUrl).toBe(inStore)

  await previewDocument({ id: '7', fileType: '.pdf' })
  expect(phone.open).toHaveBeenLastCalledWith('pages/tabBar/workorder/preview')
  expect($store.videoImgUrl).toMatch(/\/7\/a%2Fb\/\d{13}\.pdf$/)
})

test('where the browser saves no files, a document opens at its signed address', async () => {
  phone.canSaveFiles = false
  await evDownload({ id: '1', ossUrl: inStore, fileType: '.pdf' })
  expect(phone.open).toHaveBeenLastCalledWith('pages/tabBar/workorder/preview')
  expect($store.videoImgUrl).toBe('https://store.example/signed')
  expect(phone.saveFile).not.toHaveBeenCalled()
})

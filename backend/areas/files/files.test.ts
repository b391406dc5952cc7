/*
 * Tests the file routes over HTTP against a running backend: upload to the simulated object store,
 * upload to the server itself, and the refusals of the store. An object-store upload takes three
 * steps: get a credential, post a signed form, then report the file so that it becomes a record.
 * `formOf` builds a valid form and lets a test change single fields. Each test gets its own
 * backend and client, so stored objects and attachments don't carry over.
 */
import { createHmac } from 'node:crypto'
import { afterEach, beforeEach, expect, it } from 'vitest'
import * as api from '../../../src/data/files/endpoints'
import type { OssStsToken, SysFile } from '../../../src/data/files/records'
import { startBackend, type Backend } from '../../server'
import { connect } from '../../testClient'

let server: Backend
let client: ReturnType<typeof connect>
beforeEach(async () => {
  server = await startBackend()
  client = connect(server)
})
afterEach(() => server.close())

/**
 * Nine bytes long, which the size limits below rely on.
 */
const picture = new Blob(['a picture'])
/**
 * Negative hours give a policy that has already expired, and `most` is the largest size in bytes
 * that it accepts.
 */
const policyOf = (hours: number, most: number) =>
  Buffer.from(
    JSON.stringify({
      expiration: new Date(Date.now() + hours * 3_600_000).toISOString(),
      conditions: [['content-length-range', 0, most]],
    }),
  ).toString('base64')

/** The form as the app builds it, with some fields changed. */
function formOf(credential: OssStsToken, name: string, changes: Record<string, string> = {}) {
  // A changed policy is picked up before signing, so its signature is still right and the case
  // fails on the policy itself, not with `SignatureDoesNotMatch`.
  const policy = changes.policy ?? policyOf(5, 1000)
  const fields = {
    key: credential.ossPath + name,
    policy,
    OSSAccessKeyId: credential.accessKeyId,
    'x-oss-security-token': credential.securityToken,
    success_action_status: '200',
    signature: createHmac('sha1', credential.accessKeySecret).update(policy).digest('base64'),
    ...changes,
  }
  const form = new FormData()
  // The file isn't added here, because it has to come after these fields. Each caller appends it
  // last.
  for (const [field, value] of Object.entries(fields)) form.append(field, value)
  return form
}

const upload = (form: FormData) => fetch(`${server.address}/oss/`, { method: 'POST', body: form })

it('stores an upload, accepts its report and serves the file', async () => {
  const credential = await client.call(api.getStsToken)
  // The Chinese characters and the extra dot check that the key survives encoding in an address
  // and that just the last suffix counts as the extension.
  const newFileName = '陈志远_HEAD_1.5.jpg'
  const form = formOf(credential, newFileName)
  form.append('file', picture, 'IMG_1.jpg')
  expect((await upload(form)).status).toBe(200)

  const { ossPath: filePath } = credential
  const report = { newFileName, filePath, moduleName: 'INC', oldFileName: 'IMG_1.jpg', fileSize: 9 }
  const body = { incidentId: 'W1', sysFiles: [report] }
  const { data } = await client.call(api.saveFilesByOss, body)
  const [file] = data as [SysFile]
  // The size comes from the stored bytes, not from the reported 9: nine bytes round up to 1 KB.
  // The extension is cut from the old name.
  expect(file).toMatchObject({ fileType: '.jpg', oldFileName: 'IMG_1', fileSize: 1 })
  const address = await client.call(api.getOssUrl, { fileId: file.id })
  expect(address.data).toEqual({ url: file.ossUrl })
  const stored = await fetch(file.ossUrl)
  expect(stored.headers.get('content-type')).toBe('image/jpeg')
  expect(await stored.text()).toBe('a picture')

  const lost = { ...report, newFileName: 'lost.jpg' }
  // One good and one missing file: the whole report must fail, not just its second entry.
  const refused = { ...body, sysFiles: [report, lost] }
  expect(await client.call(api.saveFilesByOss, refused)).toMatchObject({ code: 500 })
})

it('refuses a form that the real object store would refuse', async () => {
  const credential = await client.call(api.getStsToken)
  // Each case changes one field of a valid form, so the expected code shows which check caught it.
  // With a limit of 8, the nine-byte picture is one byte too large.
  const cases: [string, Record<string, string>][] = [
    ['InvalidAccessKeyId', { OSSAccessKeyId: 'unknown' }],
    ['InvalidSecurityToken', { 'x-oss-security-token': '' }],
    ['SignatureDoesNotMatch', { signature: 'wrong' }],
    ['InvalidPolicyDocument', { policy: 'e30=' }],
    ['PolicyExpired', { policy: policyOf(-1, 1000) }],
    ['EntityTooLarge', { policy: policyOf(5, 8) }],
    ['AccessDenied', { key: 'app/coordinator/a.jpg' }],
  ]
  for (const [code, changes] of cases) {
    const form = formOf(credential, 'a.jpg', changes)
    form.append('file', picture, 'a.jpg')
    const answer = await upload(form)
    expect([answer.status, await answer.text()]).toEqual([
      403,
      `<Error><Code>${code}</Code></Error>`,
    ])
  }

  // The fields are the same as in a valid form, but the key now follows the file, and that order
  // alone must lead to a refusal.
  const late = formOf(credential, 'a.jpg')
  const key = String(late.get('key'))
  late.delete('key')
  late.append('file', picture, 'a.jpg')
  late.append('key', key)
  expect((await upload(late)).status).toBe(403)
  // Covers all the refused forms above: none of them may leave an object behind.
  expect(server.world.objectStore.objects.size).toBe(0)
})

it('keeps files that are sent to the server itself, until their link is deleted', async () => {
  const form = new FormData()
  form.append('sign', client.sign)
  form.append('file', picture, '说明.pdf')
  const response = await fetch(`${server.address}/app/local//uploadFile`, {
    method: 'POST',
    headers: { authorization: client.token },
    body: form,
  })
  const { data } = (await response.json()) as { data: SysFile }
  // The id from the upload ties this report to the bytes the server already holds; no object-store
  // path is sent.
  const report = {
    id: data.id,
    newFileName: 'a.pdf',
    oldFileName: '说明.pdf',
    fileSize: 9,
    moduleName: 'INC',
  }
  const body = { incidentId: 'W1', sysFiles: [report] }
  await client.call(api.saveFilesByLocal, body)

  // The download address carries a file name after the signature, so callers pass both as `sign`.
  const show = (path: string, sign: string) =>
    fetch(`${server.address}/app/inc/${path}/${data.id}/${sign}`)
  expect(await (await show('showPic', client.sign)).text()).toBe('a picture')
  expect(await (await show('downloadFile', `${client.sign}/1700000000000.pdf`)).text()).toBe(
    'a picture',
  )
  expect(await (await show('showPic', 'unknown')).json()).toMatchObject({ code: 70001 })

  const order = { incidentId: 'W1' }
  const list = async () => (await client.call(api.getAttachments, order)).data.incFile.fileList
  const [row] = await list()
  expect(row).toMatchObject({ fileId: data.id, oldFileType: '.pdf', ossUrl: null })
  // A deletion names the link between file and order, which is the row's `id`, and not its
  // `fileId`.
  const deletion = {
    ...order,
    activityId: '',
    currentActivityId: '',
    incFileRelationId: row?.id ?? '',
  }
  expect(await client.call(api.deleteAttachment, deletion)).toMatchObject({ code: 0 })
  expect(await list()).toEqual([])
})

import { createHmac } from 'node:crypto'
import { expect, it } from 'vitest'
import { objectName, policyOf, uploadForm } from './uploadForm'

const now = Date.parse('2025-02-11T10:04:05.678Z')

it('allows an upload five hours and 150 MB', () => {
  expect(atob(policyOf(now))).toBe(
    '{"expiration":"2025-02-11T15:04:05.678Z","conditions":[["content-length-range",0,157286400]]}',
  )
})

it('signs its policy and puts the fields in order', () => {
  const credential = {
    accessKeyId: 'STS.1',
    accessKeySecret: 'secret',
    securityToken: 'token',
    bucket: 'bucket',
    endpoint: 'oss.example.com',
    ossPath: 'app/engineer/',
    createTime: now,
  }
  const policy = policyOf(now)
  expect(Object.entries(uploadForm(credential, 'a.jpg', now))).toEqual([
    ['key', 'app/engineer/a.jpg'],
    ['policy', policy],
    ['OSSAccessKeyId', 'STS.1'],
    ['x-oss-security-token', 'token'],
    ['success_action_status', '200'],
    ['signature', createHmac('sha1', 'secret').update(policy).digest('base64')],
  ])
})

it('names objects by their work order, their module and a unique timestamp', () => {
  const order = { incidentId: '1', incidentCode: 'A1', moduleName: 'INC' }
  const names = Array.from({ length: 100 }, () => objectName(order, now))
  expect(new Set(names).size).toBe(100)
  for (const name of names) {
    const [, stamp] = /^A1_INC_(\d{13}(?:\.\d+)?)_[0-9a-f]{32}$/.exec(name) ?? []
    expect(Number(stamp) - now).toBeGreaterThanOrEqual(0)
    expect(Number(stamp) - now).toBeLessThan(10_000)
  }
})

import { expect, test } from 'vitest'
import { toasts } from '@/platform/overlays'
import { useBusy } from './useBusy'

test('a second tap starts nothing and says so, and the control is free after a failure', async () => {
  const { busy, run } = useBusy()
  let started = 0
  let fail = (_: Error) => {}
  const work = () => new Promise((_, reject) => (started++, (fail = reject)))
  const first = run(work)
  await run(work)
  expect([started, busy.value, toasts.text]).toEqual([1, true, '正在提交，请稍候'])
  fail(new Error('offline'))
  await expect(first).rejects.toThrow('offline')
  expect(busy.value).toBe(false)
})

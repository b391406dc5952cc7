/*
 * Runs a city's deletion through the real save steps, with requests and page functions mocked, and
 * checks the question asked and the ids sent.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { saveUserReceivingArea } from '@/data/profile/endpoints'
import { useReceivingArea } from './useReceivingArea'

/**
 * Vitest moves `vi.mock` above the imports, so the functions that its factories use must be
 * hoisted as well.
 */
const { callApi, write, ask } = vi.hoisted(() => ({
  callApi: vi.fn().mockResolvedValue({ idList: [1, 2, 3] }),
  write: vi.fn().mockResolvedValue({ state: 'refused', message: '' }),
  ask: vi.fn().mockResolvedValue(true),
}))
vi.mock('@/core/request', () => ({ callApi }))
vi.mock('@/core/request/write', () => ({ write }))
vi.mock('@/platform/pages', () => ({
  onShow: vi.fn(),
  onHide: vi.fn(),
  usePage: () => ({
    ask,
    isInFront: () => true,
    whileSaving: (work: () => unknown) => work(),
    hold: () => () => undefined,
  }),
}))

test('deleting a city saves the range without any of its districts', async () => {
  const { area, deleteEv } = effectScope().run(useReceivingArea)!
  await area.reload()
  // The stored ids are the numbers 1, 2 and 3, while these are strings. Removing '1' and '3' must
  // still match them and leave '2'.
  const children = ['1', '3'].map((id) => ({ id, text: '' }))
  await deleteEv({ id: '9', text: '苏州市', children })
  expect(ask).toHaveBeenCalledWith('您确定要删除苏州市这一列吗?')
  expect(write).toHaveBeenCalledWith(saveUserReceivingArea, { areaIds: '2' })
})

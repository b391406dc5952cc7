import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { saveUserReceivingArea } from '@/data/profile/endpoints'
import { modals } from '@/platform/overlays'
import { useReceivingArea } from './useReceivingArea'

const callApi = vi.hoisted(() => vi.fn().mockResolvedValue({ idList: [1, 2, 3] }))
vi.mock('@/core/request', () => ({ callApi }))

test('deleting a city saves the range without any of its districts', async () => {
  const { area, deleteEv } = effectScope().run(useReceivingArea)!
  await area.reload()
  const children = ['1', '3'].map((id) => ({ id, text: '' }))
  const deleted = deleteEv({ id: '9', text: '苏州市', children })
  expect(modals[0]?.content).toBe('您确定要删除苏州市这一列吗?')
  modals[0]?.answer(true)
  await deleted
  expect(callApi).toHaveBeenCalledWith(saveUserReceivingArea, { areaIds: '2' })
})

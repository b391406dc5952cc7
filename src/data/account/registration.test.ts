import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startBackend, type Backend } from '../../../backend/server'

let server: Backend
beforeAll(async () => {
  server = await startBackend()
  vi.stubEnv('VITE_API_URL', `${server.address}/`)
})
afterAll(() => server.close())

test('registration loads the districts of a city and the station of an invitation code', async () => {
  const { getSpCityRegionDictAll, getYaoQingInfo } = await import('./registration')
  expect(await getSpCityRegionDictAll('320100')).toContainEqual({
    id: '320102',
    regionName: '玄武区',
  })
  expect(await getYaoQingInfo('QW0101')).toBe('青梧云修北京朝阳服务站')
  expect(await getYaoQingInfo('QW0102')).toBe('邀请码错误')
})

import { expect, it } from 'vitest'
import type { AreaTreeNode } from '../../../src/data/regions/records'
import { startBackend } from '../../server'
import { connect } from '../../testClient'

it('takes an application with a city of the tree and the code that was sent', async () => {
  const server = await startBackend()
  const { get, post } = connect(server)
  server.world.accounts.sessions.clear()

  const tree = (await get('getAreaTreeForSp')).data as AreaTreeNode
  const province = tree.children.find(({ text }) => text === '江苏省')
  const city = province?.children.find(({ text }) => text === '南京市')
  expect([province?.id, city]).toEqual(['320000', { id: '320100', text: '南京市', children: [] }])
  const districts = await get('QW_API_getSpCityRegionDictAll', { tSpCityDict: '320100' })
  expect(districts.data).toContainEqual({ id: '320102', regionName: '玄武区' })

  const mobile = '13912345678'
  expect(await get('QW_API_getVerificationCode', {}, '/13800010001')).toMatchObject({ code: 500 })
  expect(await get('QW_API_getVerificationCode', {}, `/${mobile}`)).toMatchObject({ code: 0 })
  const application = {
    actualCity: '320100',
    actualProvince: '320000',
    username: '王小明',
    mobile,
    verifyCode: server.world.sms.at(-1)?.code ?? '',
  }
  const submit = (changes: object) =>
    post('QW_API_submitRegistration', { ...application, ...changes })
  expect(await submit({ verifyCode: '123' })).toMatchObject({ code: 500 })
  expect(await submit({ actualCity: '1' })).toMatchObject({ code: 500 })
  expect(await submit({})).toMatchObject({ code: 0 })
  expect(server.world.registration.applications).toHaveLength(1)
  expect(await get('QW_API_getVerificationCode', {}, `/${mobile}`)).toMatchObject({ code: 500 })
  await server.close()
})

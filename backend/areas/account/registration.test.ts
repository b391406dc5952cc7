/*
 * Follows one applicant from choosing a city to a stored application, with the refusals on the
 * way. The steps build on each other: later ones need the code that an earlier one sent.
 */
import { expect, it } from 'vitest'
import * as api from '../../../src/data/account/endpoints'
import * as regions from '../../../src/data/regions/endpoints'
import { startBackend } from '../../server'
import { connect } from '../../testClient'

it('accepts a registration with a valid city and the SMS code', async () => {
  const server = await startBackend()
  const { call } = connect(server)
  // Ends all logins, so the calls below succeed only on routes that need none.
  server.world.accounts.sessions.clear()

  const tree = (await call(regions.getAreaTreeForSp)).data
  const province = tree.children.find(({ text }) => text === '江苏省')
  const city = province?.children.find(({ text }) => text === '南京市')
  expect([province?.id, city]).toEqual(['320000', { id: '320100', text: '南京市', children: [] }])
  const districts = await call(regions.getSpCityRegionDictAll, { tSpCityDict: '320100' })
  expect(districts.data).toContainEqual({ id: '320102', regionName: '玄武区' })

  const askCode = (mobile: string) => call(api.sendRegistrationCode, { mobile })
  const mobile = '13912345678'
  // The number of a demo account, so it counts as registered.
  expect(await askCode('13800010001')).toMatchObject({ code: 500 })
  expect(await askCode(mobile)).toMatchObject({ code: 0 })
  const application = {
    actualCity: '320100',
    actualProvince: '320000',
    username: '王小明',
    mobile,
    verifyCode: server.world.sms.at(-1)?.code ?? '',
  }
  const submit = (changes: object) => call(api.submitRegistration, { ...application, ...changes })
  expect(await submit({ verifyCode: '123' })).toMatchObject({ code: 500 })
  // The city is checked before the code is taken, so the code still works in the next call.
  expect(await submit({ actualCity: '1' })).toMatchObject({ code: 500 })
  expect(await submit({})).toMatchObject({ code: 0 })
  // The refused tries have stored nothing.
  expect(server.world.registration.applications).toHaveLength(1)
  // The number now belongs to a waiting application.
  expect(await askCode(mobile)).toMatchObject({ code: 500 })
  await server.close()
})

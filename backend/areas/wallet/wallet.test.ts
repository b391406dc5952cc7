/*
 * Tests the wallet through its endpoints, against a fresh server for each test. `walletOf`
 * connects as one user and lists that user's earnings by stage and kind. The tests compare these
 * lists before and after an order closes or a withdrawal is made.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { sumMoney } from '../../../src/core/values/money'
import * as api from '../../../src/data/wallet/endpoints'
import type { EarningKind, Stage } from '../../../src/data/wallet/records'
import { amountOf, withdrawalOf } from '../../../src/data/wallet/withdrawal'
import { startBackend, type Backend } from '../../server'
import { connect } from '../../testClient'
import { end } from '../incident/records'

let server: Backend
beforeEach(async () => void (server = await startBackend()))
afterEach(() => server.close())

function walletOf(username: string) {
  const { call } = connect(server, username)
  const rows = async (type: Stage, tc: EarningKind = 0) =>
    (await call(api.getSpIncidentList2, { type, tc, pageNo: 1, pageSize: 100 })).rows
  return { call, rows }
}

it('lists the commission of an order as unconfirmed once it is closed', async () => {
  const { rows } = walletOf('engineer')
  const order = server.world.incidents.list.find(
    ({ engineer, state }) => engineer === 'engineer' && state === 'live',
  )!
  const codes = async () => (await rows(0)).map(({ incidentCode }) => incidentCode)
  expect(await codes()).not.toContain(order.code)
  // Closes the order directly in the world, so the list has to pick up the change without any
  // wallet request.
  end(order, 'closed')
  expect(await codes()).toContain(order.code)
})

it('withdraws once, and only withdrawable commissions of one business line', async () => {
  const { call, rows } = walletOf('provider')
  const listed = await rows(1)
  const free = listed.filter(({ isWithdrawal }) => isWithdrawal)
  const line = free.filter(({ businessType }) => businessType === 1)
  const withdraw = (chosen: typeof listed) => call(api.toWithdrawal, withdrawalOf(0, chosen).fields)

  const held = listed.filter(({ isWithdrawal }) => !isWithdrawal)
  const foreign = await walletOf('platform').rows(1)
  // In turn: several business lines at once, held commissions, unconfirmed ones, another user's,
  // and none. The refusals come first, so the success below also shows that they used nothing up.
  for (const refused of [free, held, await rows(0), foreign.slice(0, 1), []]) {
    expect(await withdraw(refused)).toMatchObject({ code: 500 })
  }
  expect(await withdraw(line)).toMatchObject({ code: 0 })
  expect(await withdraw(line)).toMatchObject({ code: 500 })

  // Both kinds count towards the totals. The rows aren't filtered by `isWithdrawal`, so held
  // commissions are included as well.
  const left = [
    ...(await rows(1)).map((row) => amountOf(0, row)),
    ...(await rows(1, 1)).map((row) => amountOf(1, row)),
  ]
  const counts = await call(api.getWithdrawalCount, { spUserId: 'provider' })
  expect(counts.data.dTxCount).toBe(left.length)
  expect(Number((await call(api.getAmountCount)).data.dTxMoney)).toBe(sumMoney(left))
})

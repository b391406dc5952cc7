/*
 * Checks over a running backend that both dictionary endpoints read the same shared dictionaries.
 */
import { expect, it, onTestFinished } from 'vitest'
import { getDictListByType, listDict } from '../../../src/data/dictionaries/endpoints'
import { startBackend } from '../../server'
import { connect } from '../../testClient'

it.each([listDict, getDictListByType])(
  '$key serves a dictionary that an area has added',
  async (endpoint) => {
    const server = await startBackend()
    // Registered before any expectation, so the server is closed even when the test fails.
    onTestFinished(() => server.close())
    const { call } = connect(server)
    const { data } = await call(endpoint, { dictType: 'inc_refuse_reason' })
    expect(data).toContainEqual({ name: '其他', value: '8' })
    // An unknown type is a success with an empty list, not an error.
    expect(await call(endpoint, { dictType: 'unknown' })).toMatchObject({ code: 0, data: [] })
  },
)

/*
 * Checks that an empty district is dropped from the shown city text but kept for the editor, and
 * that the QR link carries the account code and name under the expected keys.
 */
import { expect, test } from 'vitest'
import type { ProfileUser } from '@/data/profile/records'
import { infoRows, unlistedLinks } from './infoRows'

const user = {
  itCode: 'lin',
  userNameCn: '林晓燕',
  province: '广东省',
  city: '东莞市',
  town: '',
} as ProfileUser

test('a region without a district shows two names, and opens its editor with all three levels', () => {
  expect(infoRows(user).find(({ title }) => title === '城市选择')).toMatchObject({
    value: '广东省,东莞市',
    opens: { query: { id: { city: ['广东省', '东莞市', ''] } } },
  })
})

test('the QR page is opened with the account code and the name', () => {
  expect(unlistedLinks(user).goEwm.query).toEqual({ id: { itCode: 'lin', name: '林晓燕' } })
})

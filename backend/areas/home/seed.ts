import type { World } from '../../world'
import { account } from '../account/accounts'

/** Service-provider engineers who get a blocking prompt on the home tab. */
export function seedNewEngineers(world: World): void {
  function add(
    username: string,
    name: string,
    mobile: string,
    isCertification: 0 | 1,
    isNewSp: 0 | 1 = 0,
  ) {
    world.accounts.list.push(account({ username, name, mobile, job: '服务商工程师', isSpUser: 1 }))
    const documents = { icard: '', idCardJust: '', idCardBack: '', signature: '' }
    const realName = { username: name, mobile, sex: 1, ...documents, isCertification }
    if (isCertification) realName.icard = `32050819920615${mobile.slice(-4)}`
    world.wallet.payees.set(username, { realName, cards: [], isNewSp })
  }

  // Triggers all three prompts: agreements, real name and receiving information.
  add('newcomer', '许文涛', '13800011501', 0)
  Object.assign(world.profiles.of('newcomer'), { email: '', actualCityId: '' })
  world.home.districts.set('newcomer', [])
  world.home.reviews.set('newcomer', { state: 'incomplete' })

  add('resubmit', '曹俊', '13800011502', 1)
  world.skills.set('resubmit', ['211'])
  world.home.reviews.set('resubmit', { state: 'rejected' })

  // Not verified, but exempt from the real-name prompt.
  add('newprovider', '梁思远', '13800011503', 0, 1)
}

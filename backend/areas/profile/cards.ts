/*
 * Builds the signed-in user's badges: a list for the card page and one electronic badge for a
 * customer project. Both start from `companyCard` and override some of its fields. The number in
 * `userId` is 1001 plus the account's position in the account list, so the first account gets
 * QW1001.
 */
import { getElectronicWorkCard } from '../../../src/data/incident/order/endpoints'
import { getCardList } from '../../../src/data/profile/endpoints'
import type { WorkCard } from '../../../src/data/profile/records'
import { handle, Refusal, type Call } from '../../api'

/** The company's own badge of the signed-in user. */
const companyCard = ({ world, user, origin }: Call): WorkCard => ({
  name: '青梧云修服务工牌',
  title: user.job,
  titleColor: '#1f6b45',
  logoPosition: 1,
  logo: `${origin}/cards/company.svg`,
  backgroudImg: `${origin}/cards/background.svg`,
  userPhoto: world.profiles.of(user.username).photo,
  userName: user.name,
  userId: `QW${1001 + world.accounts.list.indexOf(user)}`,
})

export const cardRoutes = [
  handle(getCardList, (call) => {
    if (call.user.isSpUser) return { data: [] }
    const own = companyCard(call)
    const logo = `${call.origin}/cards/brand.svg`
    const brand = { name: '云印授权服务工牌', title: '厂商授权工程师', titleColor: '#0474c0' }
    // `brand` must come after `own`: it replaces the name, title and colour, while the photo, user
    // name and user id stay.
    return { data: [own, { ...own, ...brand, logo, logoPosition: 2 }] }
  }),

  // There is no electronic badge without a photo.
  handle(getElectronicWorkCard, (call) => {
    const { world, fields } = call
    // One order of the project is enough, as only the project's name is used.
    const incident = world.incidents.list.find(({ project }) => project.id === fields.companyId)
    if (!incident) throw new Refusal('客户不存在')
    const { logo: logoUrl, backgroudImg: backgroudImgUrl, ...own } = companyCard(call)
    if (!own.userPhoto) return { data: null }
    const pictures = { logo: null, backgroudImg: null, logoUrl, backgroudImgUrl }
    return { data: { ...own, ...pictures, name: incident.project.name, title: '现场服务工程师' } }
  }),
]

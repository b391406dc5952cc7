import dayjs from 'dayjs'
import { dateTimeText } from '../../../src/core/values/dates'
import * as api from '../../../src/data/profile/endpoints'
import { handle, type Call } from '../../api'

/** A code that is valid for one calendar month; the current one is 0 months ago. */
function codeOf(invitationCode: string, monthsAgo: number) {
  const month = dayjs().subtract(monthsAgo, 'month')
  return {
    invitationCode,
    effectiveStatus: monthsAgo ? '0' : '1',
    effectiveTime: dateTimeText(month.startOf('month')),
    failureTime: dateTimeText(month.endOf('month')),
  }
}

/** Only this account has invitation codes; registration accepts its code for its station. */
const invites = ({ user }: Call) => user.username === 'engineer'

export const invitationRoutes = [
  handle(api.getInvitationCode, (call) => {
    const [station] = call.world.registration.stations
    return { data: station && invites(call) ? codeOf(station.invitationCode, 0) : null }
  }),
  handle(api.getMyInvitationUsers, (call) => {
    const invited = call.world.accounts.list.filter(({ isSpUser }) => isSpUser && invites(call))
    return { rows: invited.map(({ name }) => ({ userNameCn: name })) }
  }),
  handle(api.getMyInvitationCodeLog, (call) => ({
    rows: invites(call) ? [codeOf('QW7K3M', 1), codeOf('QW2H9D', 2)] : [],
  })),
]

/*
 * Manages teams and their members, and lists the people who can be chosen for teams and tasks.
 * Membership is a list of usernames on the team, and it is what `teamsOf` and `findTeam` go by, so
 * changing it changes which teams and boards a person sees. Names and phone numbers aren't stored
 * with the team: `usersOf` gathers them anew for each request.
 */
import { is, splitIds } from '../../../src/core/values'
import * as api from '../../../src/data/tasks/endpoints'
import type { TaskUserRow } from '../../../src/data/tasks/records'
import { handle, page, Refusal, type Call } from '../../api'
import { numbered } from '../dictionaries'
import { engineers, regionHead, specialists } from '../incident/people'
import { checkCreator, findBoard, findTeam, found, newId, required, teamsOf } from './records'

function usersOf({ world }: Call, searchText = ''): TaskUserRow[] {
  const people = [...world.accounts.list, ...engineers, ...specialists, regionHead]
  // One entry per username. When a username occurs twice, the `Map` keeps the first position but
  // the later person, so the lists from `people` override the accounts.
  return [...new Map(people.map((person) => [person.username, person])).values()]
    .map(({ username: id, name, mobile }) => ({
      id,
      userNameCn: name,
      mobile,
      email: `${id}@example.com`,
    }))
    .filter(({ id, userNameCn }) =>
      [id, userNameCn].some((text) => text.includes(searchText.trim())),
    )
}

export const teamRoutes = [
  handle(api.getMyTeam, (call) => ({
    data: teamsOf(call).map(({ members, ...team }) => ({ ...team, teamAmount: members.length })),
  })),

  handle(api.getTeamType, () => ({ data: numbered('服务站', '项目组', '技术小组', '其他') })),

  handle(api.addTeam, (call) => {
    const { world, user, fields } = call
    // The creator must be a member from the start; otherwise `findTeam` wouldn't find the team for
    // them, and they could neither fill nor delete it.
    world.tasks.teams.push({
      id: newId(call),
      teamName: required(fields.teamName, '团队名称'),
      teamType: fields.teamType,
      createUser: user.username,
      members: [user.username],
    })
  }),

  handle(api.teamUpdate, (call) => {
    const {
      world: { tasks },
      fields,
    } = call
    const team = findTeam(call, fields.id)
    // Any member may rename; deleting, below, is left to the creator.
    if (is(fields.type, api.changeTypes.rename)) {
      team.teamName = required(fields.name, '团队名称')
      return
    }
    checkCreator(call, team, '团队')
    // Looks at all boards, not just those the user sees. A board keeps only its `teamId`, so
    // removing the team first would leave it pointing at nothing.
    if (tasks.boards.some(({ teamId }) => teamId === team.id))
      throw new Refusal('请先删除该团队的看板')
    tasks.teams = tasks.teams.filter((other) => other !== team)
  }),

  handle(api.getTeamMember, (call) => {
    const { members } = findTeam(call, call.fields.teamId)
    // The result follows the order of `usersOf`, not that in which members joined.
    return { data: usersOf(call).filter(({ id }) => members.includes(id)) }
  }),

  handle(api.teamMemberUpdate, (call) => {
    const team = findTeam(call, call.fields.teamId)
    const userIds = splitIds(call.fields.userIds)
    // Checks all ids before the team is touched, so one unknown user stops the whole request.
    for (const userId of userIds)
      found(
        usersOf(call).find(({ id }) => id === userId),
        '用户',
      )
    // The `Set` makes adding an existing member harmless. Any other type removes, and a removal
    // that includes the creator is refused entirely, even if it names others too.
    if (is(call.fields.type, api.memberChanges.add))
      team.members = [...new Set([...team.members, ...userIds])]
    else if (userIds.includes(team.createUser)) throw new Refusal('不能移除团队创建人')
    else team.members = team.members.filter((member) => !userIds.includes(member))
  }),

  // With a `teamId`, only users who are not yet members are listed.
  handle(api.getTaskUser, (call) => {
    const { teamId, searchText } = call.fields
    // Without a team nobody is excluded.
    const members = teamId ? findTeam(call, teamId).members : []
    return page(
      call,
      usersOf(call, searchText).filter(({ id }) => !members.includes(id)),
    )
  }),

  handle(api.getTaskTeamUser, (call) => {
    const board = findBoard(call, call.fields.kanbanId)
    // Searches all teams rather than `teamsOf`, because someone with a task on a team's board can
    // see the board without being in the team.
    const team = call.world.tasks.teams.find(({ id }) => id === board.teamId)
    // A personal board has no team, which leaves its creator as the only choice.
    const members = team?.members ?? [board.createUser]
    return page(
      call,
      usersOf(call, call.fields.searchText).filter(({ id }) => members.includes(id)),
    )
  }),
]

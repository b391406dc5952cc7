/*
 * Lists the coming live broadcasts and serves a simple page as the room of each. The list builds a
 * link with the broadcast's id, and the room route finds the broadcast by that id.
 */
import { dateFromToday } from '../../../src/core/values/dates'
import { getMyLiveList } from '../../../src/data/learning/endpoints'
import { handle, outsideRoute, Refusal, Reply } from '../../api'
import { html } from '../../html'
import { pictureUrl } from '../exams/papers'

/**
 * Days are counted from today, so the broadcasts stay in the future whenever the server runs. `as
 * const` keeps the picture names as exact types.
 */
const broadcasts = [
  { id: '8101', subject: '新款激光打印机拆机直播', host: '何国强', picture: 'part', inDays: 1 },
  { id: '8102', subject: '机房巡检常见问题答疑', host: '林晓燕', picture: 'rack', inDays: 6 },
] as const

/**
 * Used by both the list and the room, so the two show the same start.
 */
const startOf = (inDays: number) => `${dateFromToday(inDays, 'day')} 19:30`

export const liveRoutes = [
  handle(getMyLiveList, (call) => ({
    data: {
      liveList: broadcasts.map(({ id, subject, host, picture, inDays }) => ({
        webinar_id: id,
        subject,
        image: pictureUrl(call, picture),
        belong_by: host,
        start_time: startOf(inDays),
        live_url: `${call.origin}/live/room?from=app&id=${id}`,
      })),
    },
  })),

  // Stands in for the broadcasting service.
  outsideRoute<'id'>('liveRoom', 'get', 'live/room', ({ fields }) => {
    // The id comes from the link in the list; an unknown one is refused.
    const broadcast = broadcasts.find(({ id }) => id === fields.id)
    if (!broadcast) throw new Refusal('直播不存在')
    const room = html`<!doctype html>
      <meta name="viewport" content="width=device-width" />
      <title>直播间</title>
      <h3>${broadcast.subject}</h3>
      <p>直播将于 ${startOf(broadcast.inDays)} 开始</p>`
    return new Reply(room, 'text/html; charset=utf-8')
  }),
]

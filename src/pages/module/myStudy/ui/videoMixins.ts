import { onScopeDispose, shallowReactive } from 'vue'
import { latest } from '@/core/latest'
import { callApi } from '@/core/request'
import { is, listOf, toCount } from '@/core/values'
import { isAtEnd, isJump, type CourseItem } from '@/data/learning/courses'
import { itemDetails, type StudyParam } from '@/data/learning/endpoints'
import { REPORT_SECONDS, reportEnd, updataCourseSatus, updateRecord } from '@/data/learning/reports'

/** The item in the player. */
interface Loaded {
  kind: 'video' | 'series'
  param: StudyParam
  videoUrl: string
  initialTime: number
  /** The last accepted position; reports and the end test use it. */
  videoCurrentTime: number
  /** True while the item is unfinished: jumps are undone and the position is reported. */
  videoOver: boolean
}

export type Player = Pick<HTMLVideoElement, 'currentTime' | 'duration'>

interface VideoEvents {
  loaded: (items: CourseItem[], isFinished: boolean) => void
  finished: (fileId: string) => void
}

/** Studying a video: loads an item, keeps the learner from jumping, and reports the progress. */
export function useVideoMixins(on: VideoEvents) {
  const state = shallowReactive<{ item?: Loaded; failed: boolean }>({ failed: false })
  const ask = latest()
  let setTime: ReturnType<typeof setInterval> | undefined

  const videoPause = () => clearInterval(setTime)
  onScopeDispose(() => {
    ask()
    videoPause()
  })

  const report = ({ kind, param, videoCurrentTime }: Loaded) =>
    updataCourseSatus(kind, param, videoCurrentTime)

  /** Reports the position in the previous item, then loads the given one into a new player. */
  async function getVideoDetail(kind: Loaded['kind'], param: StudyParam): Promise<void> {
    const isLatest = ask()
    const previous = state.item
    videoPause()
    Object.assign(state, { item: undefined, failed: false })
    if (previous?.videoCurrentTime) await report(previous)
    if (!isLatest()) return

    const detail = await callApi(itemDetails[kind], param)
    if (!isLatest()) return
    if (!detail?.sysFile) return void (state.failed = true)
    const { status, studyTime } = detail.studyItem || {}
    state.item = {
      kind,
      param,
      videoUrl: detail.sysFile.servicePath,
      initialTime: is(status, 1) ? toCount(studyTime) : 0,
      videoCurrentTime: toCount(studyTime),
      videoOver: !is(status, 2),
    }
    on.loaded(listOf(detail.itemList), is(status, 2))
  }

  function setInitTime(player: Player): void {
    const { item } = state
    if (!item) return
    if (item.videoOver && isJump(player.currentTime, item.videoCurrentTime)) {
      player.currentTime = Math.round(item.videoCurrentTime)
    } else item.videoCurrentTime = player.currentTime
  }

  function reportUnfinished(): void {
    if (state.item?.videoOver) void report(state.item)
  }

  function videoPlay(): void {
    videoPause()
    setTime = setInterval(() => {
      reportUnfinished()
      if (state.item) void updateRecord(state.item.param)
    }, REPORT_SECONDS * 1000)
  }

  async function videoEnd({ duration }: Player): Promise<void> {
    const { item } = state
    if (!item || !isAtEnd(item.videoCurrentTime, duration)) return
    if (!(await reportEnd(item.param)) || !item.videoOver) return
    item.videoOver = false
    on.finished(item.param.fileId)
  }

  return { state, getVideoDetail, setInitTime, videoPlay, videoPause, videoEnd, reportUnfinished }
}

export type VideoStudy = ReturnType<typeof useVideoMixins>

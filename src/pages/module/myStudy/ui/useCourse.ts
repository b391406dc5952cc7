import { computed, nextTick, onUnmounted, ref, watch } from 'vue'
import { onLeave } from '@/composables/learning/onLeave'
import { useRewards } from '@/composables/learning/useRewards'
import { useLoad } from '@/composables/useLoad'
import { useSave } from '@/composables/useSave'
import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import { write } from '@/core/request/write'
import { is, listOf, toCount } from '@/core/values'
import { kindOfCourse, type CourseItem, type CourseRecord } from '@/data/learning/courses'
import { getCoverDetail, setVoteLog } from '@/data/learning/endpoints'
import { onHide, onShow, usePage } from '@/platform/pages'
import { useVideoMixins } from './videoMixins'

const readingPages = {
  article: 'pages/module/myStudy/details/articlePreview',
  document: 'pages/module/myStudy/details/preview',
} as const

/** A course with its items, reloaded whenever the page shows. Opens an item for study. */
export function useCourse(courseId: string) {
  const page = usePage()
  const files = ref<CourseItem[]>([])
  const favorite = ref(false)
  const voteLogsCount = ref(0)
  let playFileId = ''

  const load = useLoad(
    async () => {
      const answer = await callApi(getCoverDetail, { courseId })
      return answer?.course ? { ...answer, course: answer.course } : undefined
    },
    { lazy: true },
  )
  const kind = computed(() => load.data && kindOfCourse(load.data.course))
  const isVideo = computed(() => kind.value === 'video' || kind.value === 'series')

  const rewards = useRewards(() => load.data?.course ?? { id: courseId })
  const video = useVideoMixins({
    loaded(items, isFinished) {
      if (items.length) files.value = items
      if (isFinished) rewards.cancelRe()
      void rewards.getCourseStatus()
    },
    finished(fileId) {
      files.value = files.value.map((one) => (is(one.fileId, fileId) ? { ...one, status: 2 } : one))
      rewards.state.popFlag = true
      void rewards.getCourseStatus()
    },
  })

  watch(
    () => load.data,
    (described) => {
      if (!described) return
      showFavorite(described.course)
      const items = listOf(described.itemList)
      if (items.length) files.value = items
      if (!playFileId) startOver()
    },
  )

  /** Brings the player back to the first video. */
  function startOver(): void {
    const [first] = files.value
    if (first && isVideo.value && !is(first.fileId, playFileId)) study(first.fileId)
  }

  /** Loads a video into the player, or opens a text on its own page. */
  function study(fileId = playFileId): void {
    if (!load.data || !kind.value) return
    const param = { courseId, recordId: load.data.recordId, fileId }
    playFileId = fileId
    if (kind.value === 'video' || kind.value === 'series') {
      void video.getVideoDetail(kind.value, param)
    } else page.open(readingPages[kind.value], { param })
  }

  /** A tap on the video that is playing leaves it alone, unless it is the course's only one. */
  function gotostudy({ fileId }: CourseItem): void {
    const isPlaying = is(video.state.item?.param.fileId, fileId)
    if (!isPlaying || files.value.length === 1) study(fileId)
  }

  function showFavorite({ isLike, likeNum }: CourseRecord): void {
    favorite.value = is(isLike, 1)
    voteLogsCount.value = toCount(likeNum)
  }

  const { save } = useSave()
  const toFavorite = () =>
    save({
      row: 'favorite',
      input: { isFavorite: !favorite.value },
      send: () => write(setVoteLog, { topicId: courseId, type: '1' }),
      reload: load.reload,
      isDone: ({ isFavorite }) => is(load.data?.course.isLike, 1) === isFavorite,
      accepted(answer, { isFavorite }) {
        favorite.value = isFavorite
        if (answer) voteLogsCount.value = toCount(answer.totalCount)
      },
      leave: false,
    })

  function clearFinishMark(): void {
    $cache.remove('courseId')
    $cache.remove('documentFinish')
  }

  clearFinishMark()
  /** Whether another page has covered this one. After a phone call the same video goes on. */
  let wasCovered = false
  onShow(() => {
    if ($cache.get('courseId') && $cache.get('documentFinish')) void rewards.getCourseStatus()
    // Not when the course has loaded, which may be after the user has chosen another video.
    if (wasCovered) startOver()
    void load.reload()
  })
  onHide(() => {
    clearFinishMark()
    video.reportUnfinished()
    void nextTick(() => (wasCovered = !page.isInFront()))
  })
  onLeave(video.reportUnfinished)
  onUnmounted(clearFinishMark)

  return {
    load,
    kind,
    isVideo,
    files,
    video,
    favorite,
    voteLogsCount,
    study,
    gotostudy,
    toFavorite,
  }
}

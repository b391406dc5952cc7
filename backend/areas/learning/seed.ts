/*
 * Builds the starting courses and trainings of the demo. `createCourses` registers the videos and
 * documents with the world's file store while it assembles the items, so `files` must exist
 * beforehand; `createTrainings` takes no world and refers to courses and exams by id alone. Times
 * are worked out from the moment of the call, which keeps the data equally fresh on whatever day
 * it is built.
 */
import dayjs from 'dayjs'
import type { CourseKind } from '../../../src/data/learning/courses'
import { chinaDayStart, DAY, daysAgo, HOUR, hoursAgo } from '../../time'
import type { World } from '../../world'
import { requiredCourses } from '../exams/courses'
import { SAMPLE_VIDEO_SECONDS } from '../files/samples'
import { newComment, type Comment } from './comments'
import type { Course, Item } from './courses'
import type { Training } from './trainings'

/**
 * The courses and trainings below share this one array as `assigned`, so changing it in place
 * through one of them would change the others too.
 */
const learners = ['engineer', 'provider']
/**
 * Display names, not user names. The order counts: the first three are the default guests of a
 * training.
 */
const colleagues = '赵磊 孙倩 周凯 钱伟 冯丽 蒋涛 韩雪 杨帆 朱琳 秦峰'.split(' ')

function discussion(): Comment[] {
  // Eleven replies to the last row below. That row is dated seven days back, so six days keeps the
  // replies later than what they answer; `advice` likewise follows a question from one day ago.
  const thanks = [...colleagues, '马俊杰'].map((name) =>
    newComment(name, '收到，谢谢老师。', { answers: '何国强', written: daysAgo(6).getTime() }),
  )
  const advice = newComment('何国强', '断电后至少等 15 分钟。', {
    answers: '赵磊',
    written: hoursAgo(12).getTime(),
  })
  const rows: [string, string, Comment[]?][] = [
    ['赵磊', '定影器要冷却多久才能拆？', [advice]],
    ['孙倩', '搓纸轮那一段很实用，上周刚好遇到。'],
    ['周凯', '建议补充双面器的拆装。'],
    ['钱伟', '螺丝长短不一，拆的时候最好按顺序摆放。'],
    ['冯丽', '看完再去考试，一次就过了。'],
    ['蒋涛', '感光鼓取出后记得避光。'],
    ['何国强', '学完本课程后，请在本月内完成结业考试。', thanks],
  ]
  // Rows run from newest to oldest, one day apart. Indexes 0, 3 and 6 leave no remainder and get
  // two likes, the others get none.
  return rows.map(([author, content, replies = []], index) =>
    newComment(author, content, {
      replies,
      written: daysAgo(index + 1).getTime(),
      likes: new Set(index % 3 ? [] : ['provider', 'coordinator']),
    }),
  )
}

export function createCourses({ files }: World): Course[] {
  /** `studied` is the seconds that the demo engineer has studied. */
  const video = (name: string, studied = 0): Item => ({
    file: files.addVideo(name),
    seconds: SAMPLE_VIDEO_SECONDS,
    studied: new Map([['engineer', studied]]),
  })
  // `seconds` is the length credited to the document and `studied` the engineer's share of it, so
  // 60 and 45 mean that 15 seconds remain.
  const text = (name: string, seconds: number, studied: number, ...paragraphs: string[]): Item => ({
    file: files.addDocument(name, ...paragraphs),
    seconds,
    studied: new Map([['engineer', studied]]),
  })
  // Fills in the defaults, then lets `more` override them. An explicit `comments: undefined` also
  // wins over the empty list, because a spread copies undefined values. The hits follow from the
  // title: ten characters give 40 + 130 = 170.
  const course = (
    id: string,
    kind: CourseKind,
    title: string,
    summary: string,
    items: Item[],
    more?: Partial<Course>,
  ): Course => ({
    id,
    kind,
    title,
    items,
    about: `<p>${summary}</p><p><b>适合对象：</b>上门服务工程师</p>`,
    cover: 'part',
    lecturer: 'supervisor',
    created: daysAgo(20).getTime(),
    hits: 40 + title.length * 13,
    nextIds: [],
    assigned: learners,
    favourites: new Set(['provider']),
    comments: [],
    ...more,
  })

  // The engineer's progress varies on purpose of the lists: the safety document is studied in
  // full, the desktop video for 12 seconds, the first parts document for 45 of 60, and the rest
  // not at all.
  return [
    course(
      requiredCourses.printers,
      'video',
      '激光打印机原理与拆装',
      '从充电、曝光到定影，讲解成像过程和主要部件的拆装顺序。',
      [video('成像原理与整机拆装')],
      { productLine: '打印设备', nextIds: ['course-servers'], comments: discussion() },
    ),
    course(
      requiredCourses.safety,
      'document',
      '上门服务安全规范',
      '用电、防静电和客户数据保护的基本要求。',
      [text('上门服务安全规范', 60, 60, '拆机前先断电，并佩戴防静电手环。', '不得复制客户数据。')],
      { cover: 'receipt', comments: undefined },
    ),
    course(
      'course-desktops',
      'video',
      '台式机无显示故障排查',
      '用最小系统法逐步定位内存、显卡和主板故障。',
      [video('最小系统法演示', 12)],
      { productLine: '台式机', titlePosition: 3 },
    ),
    course(
      'course-servers',
      'series',
      '机架式服务器维护入门',
      '三节课学会上架、更换硬盘和收集日志。',
      [video('第一课 上架与布线'), video('第二课 热插拔硬盘'), video('第三课 收集日志')],
      { productLine: '服务器', cover: 'rack', titlePosition: 1 },
    ),
    course(
      'course-parts',
      'document',
      '备件申请与旧件退返流程',
      '从申请、签收到退返，每一步需要留存的凭证。',
      [
        text('备件申请与签收', 60, 45, '申请前核对机型和备件号。', '签收时检查外包装并拍照。'),
        text('旧件退返要求', 30, 0, '旧件须在关单后三个工作日内寄出。', '寄出后填写物流单号。'),
      ],
      { cover: 'receipt' },
    ),
    course(
      'course-manners',
      'article',
      '客户沟通与服务礼仪',
      '预约、上门和告别时的标准做法。',
      [
        text('电话预约', 20, 0, '先自报姓名和单位，再确认故障现象、地址和时间。'),
        text('现场沟通', 30, 0, '动手前说明方案，完成后请客户验机并签字。'),
      ],
      { cover: 'rack', titlePosition: 2 },
    ),
  ]
}

export function createTrainings(): Training[] {
  /** From 9:00 to 17:00 China Standard Time, a number of days from today. */
  const onDay = (days: number) => {
    // Adding whole days in milliseconds stays on midnight because China has no daylight saving
    // time. A negative number gives a day in the past.
    const midnight = chinaDayStart() + days * DAY
    return { start: midnight + 9 * HOUR, end: midnight + 17 * HOUR }
  }
  const hour = dayjs().startOf('hour')
  // Built at 10:40, this runs from 9:00 to 18:00, so the training has already begun and stays open
  // for at least seven more hours.
  const running = { start: +hour.subtract(1, 'hour'), end: +hour.add(8, 'hour') }
  // The creation time is set 12 days before the start, so it moves with the window. `more` comes
  // last, and `place: undefined` in it removes the default place.
  const training = (
    id: string,
    title: string,
    content: string,
    window: Training['window'],
    more?: Partial<Training>,
  ): Training => ({
    id: `training-${id}`,
    title,
    content,
    window,
    picture: 'rack',
    created: window.start - 12 * DAY,
    place: '上海服务站二楼培训室',
    assigned: learners,
    guests: colleagues.slice(0, 3),
    signedIn: new Set(),
    courseIds: [],
    ...more,
  })

  // One training is under way, one lies ahead and two are over, of which the engineer signed in to
  // the first only.
  return [
    training(
      'printers',
      '激光打印机维修实训',
      '先学习课程，再分组拆装样机，最后参加考试。',
      running,
      {
        picture: 'part',
        remarks: '请自带工具包和防静电手环。',
        guests: colleagues,
        courseIds: [requiredCourses.printers],
        examId: 'exam-course',
      },
    ),
    training('servers', '服务器维护专项培训', '讲解机房作业规范和硬盘更换。', onDay(9), {
      courseIds: ['course-servers'],
    }),
    training('newcomers', '新员工入职培训', '介绍服务流程和工单系统。', onDay(-10), {
      signedIn: new Set(['engineer']),
      examId: 'exam-passed',
    }),
    training('standards', '服务规范宣讲', '线上宣讲新版服务规范。', onDay(-11), {
      picture: 'receipt',
      place: undefined,
      examId: 'exam-missed',
    }),
  ]
}

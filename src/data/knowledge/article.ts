import cover from '@/assets/articleCover.svg'
import avatar from '@/assets/avatar.svg'
import { formatAddress } from '@/platform/pages/address'

/** An article that is part of the app. */
export const article = {
  id: 1,
  from_id: '',
  post_id: '1',
  type: 'article',
  column_id: '1',
  column_name: '服务规范',
  title: '上门服务的五个好习惯',
  summary: '从出发前的联系到离开前的收拾，五件小事让每次上门更顺利。',
  author_name: '青梧云修',
  author_email: '',
  author_avatar: avatar,
  cover,
  content: [
    '<b>出发前先联系。</b>确认故障现象、地址和时间，带齐可能用到的备件。',
    '<b>动手前先备份。</b>凡是涉及硬盘和系统的操作，都请客户确认数据已经备份。',
    '<b>拆机前先拍照。</b>记下线缆和螺丝的位置，装回时不会遗漏。',
    '<b>修好后请客户验机。</b>当面演示故障已经排除，再请客户签字。',
    '<b>离开前收拾现场。</b>带走包装和旧件，并按时办理退返。',
  ]
    .map((paragraph) => `<p>${paragraph}</p>`)
    .join(''),
  views_count: 0,
  comments_count: 0,
  published_at: '2025年2月11日 09:30',
  store_at: '2025-02-11 09:30:00',
  created_at: '2025-02-11 09:30:00',
  updated_at: '2025-02-11 09:30:00',
}

export type KnowledgeArticle = typeof article

/** The title and path under which the article's page is shared. No control offers it. */
export const shareOf = (shared: KnowledgeArticle) => ({
  title: shared.title,
  path: formatAddress('/pages/module/km/detail/detail', { detailDate: shared }),
})

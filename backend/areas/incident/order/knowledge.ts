import {
  getKnowledgeByID,
  getKnowledgeListByIds,
  knowledgeSearch,
} from '@/data/incident/order/endpoints'
import type { KnowledgeItem } from '@/data/incident/order/knowledge'
import { handle, Refusal } from '../../../api'
import { incidentOf } from '../records'

const articles: (KnowledgeItem & { id: string; title: string; knowledgeContent: string })[] = [
  {
    id: 'zs-1',
    title: '激光打印机反复卡纸的处理',
    knowledgeContent:
      '<h3>一、先看卡在哪里</h3><p>进纸口：检查搓纸轮和分页器；出纸口：检查定影组件。</p>' +
      '<h3>二、处理步骤</h3><ol><li>断电后取出碎纸；</li><li>用无水酒精清洁搓纸轮；</li>' +
      '<li>打印 20 页测试，仍卡纸则更换搓纸轮。</li></ol>',
  },
  {
    id: 'zs-2',
    title: '台式机蓝屏排查顺序',
    knowledgeContent:
      '<p>依次检查：内存插槽 → 硬盘健康度 → 最近安装的驱动。</p><p>更换部件前请与客户确认数据已备份。</p>',
  },
  {
    id: 'zs-3',
    title: '自助柜员机开箱维护须知',
    knowledgeContent:
      '<p><b>银行人员须全程在场。</b></p><ul><li>开箱前后核对封条编号；</li><li>不得拍摄钞箱和密码键盘；</li>' +
      '<li>更换读卡器后重新做一次刷卡测试。</li></ul>',
  },
]

/** The technical manual of an order. */
export const knowledgeRoutes = [
  // The newer knowledge base finds articles by what the order is about.
  handle(knowledgeSearch, () => ({
    data: articles.slice(0, 2).map(({ title, knowledgeContent }) => ({
      name: title,
      content: knowledgeContent,
    })),
  })),

  // The older one has a single article for an order, or a list on a page of its own.
  handle(getKnowledgeListByIds, (call) => {
    const special = incidentOf(call).project.secrecy !== undefined
    return special ? { dataSum: 0, tuid: 'zs-3' } : { dataSum: articles.length, tuid: null }
  }),

  handle(getKnowledgeByID, ({ fields }) => {
    const article = articles.find(({ id }) => id === fields.tuid)
    if (!article) throw new Refusal('知识不存在')
    return { data: { ...article, type: 1, files: null } }
  }),
]

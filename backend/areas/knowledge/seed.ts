/*
 * Builds the knowledge tree and its entries for a new world. Three entries are written out with a
 * file each, and the short tips become entries without files. Ids and hits are given at the end
 * from the position in the list, so the order of the entries matters.
 */
import type { World } from '../../world'
import type { StoredFile } from '../files/files'

export interface TreeNode {
  /** Begins with the id of its parent: "1-2" is a child of "1". */
  id: string
  title: string
}

export interface Entry {
  id: string
  /**
   * Should be the id of an existing node; the product title of the entry is looked up by it.
   */
  nodeId: string
  title: string
  /** HTML. */
  content: string
  /** Documents or videos, never both. */
  files: StoredFile[]
  hits: number
}

/**
 * JavaScript lists whole-number keys first, so 1, 2 and 3 come before '1-1' whatever their place
 * here. Siblings still keep their order, which is what the tree shows.
 */
const nodes: TreeNode[] = Object.entries({
  1: '办公设备',
  '1-1': '打印机',
  '1-1-1': '激光打印机',
  '1-1-2': '标签打印机',
  '1-2': '电脑',
  '1-2-1': '台式机',
  '1-2-2': '笔记本',
  2: '机房设备',
  '2-1': '服务器与网络',
  '2-1-1': '服务器',
  '2-1-2': '交换机',
  3: '金融设备',
  '3-1': '自助设备',
  '3-1-1': '自助柜员机',
}).map(([id, title]) => ({ id, title }))

const tips: [nodeId: string, title: string, text: string][] = [
  ['1-1-1', '打印件出现竖向黑线', '检查感光鼓是否划伤，再清洁定影膜。'],
  ['1-1-1', '打印件整体偏淡', '关闭省墨模式，摇匀墨粉，并清洁激光器窗口。'],
  ['1-1-1', '字迹一擦就掉', '核对纸张类型设置，仍未解决则更换定影组件。'],
  ['1-1-1', '一次进多张纸', '更换受潮的纸张，检查分页器的磨损。'],
  ['1-1-1', '网络打印机显示脱机', '确认地址未变，并重启打印后台服务。'],
  ['1-1-2', '标签打印跳纸', '清洁间隙传感器后重新校准纸张。'],
  ['1-1-2', '条码有白线无法扫描', '用酒精棉清洁打印头，断针则须更换。'],
  ['1-2-1', '开机无显示', '重插内存和显卡，再用最小系统法排查。'],
  ['1-2-1', '系统时间每次开机复位', '更换主板纽扣电池并重设时间。'],
  ['1-2-1', '运行中自动关机', '清理散热器，重涂硅脂，并测量电源输出。'],
  ['1-2-2', '电池无法充电', '先换适配器测试，再查看电池健康度。'],
  ['1-2-2', '屏幕开合时闪烁', '检查转轴处的屏线是否松动或破损。'],
  ['1-2-2', '键盘进液的应急处理', '立即断电并取下电池，干燥前不得开机。'],
  ['1-2-2', '无线网络频繁断开', '关闭网卡节能选项，并更新驱动。'],
  ['2-1-1', '硬盘告警灯常亮', '确认阵列状态和槽位后再热插拔，等待重建完成。'],
  ['2-1-2', '端口指示灯不亮', '更换网线交叉测试，并确认端口未被关闭。'],
]

/**
 * Has a side effect: the documents and videos are added to the world's files while the list is
 * built.
 */
export function createKnowledge({ files }: World) {
  // Has no ids or hits yet, so that nobody has to number the entries by hand.
  const entries: Omit<Entry, 'id' | 'hits'>[] = [
    {
      nodeId: '1-1-1',
      title: '激光打印机反复卡纸的处理',
      content:
        '<h3>一、先看卡在哪里</h3><p>进纸口：检查搓纸轮和分页器；出纸口：检查定影组件。</p>' +
        '<h3>二、处理步骤</h3><ol><li>断电后取出碎纸；</li><li>用无水酒精清洁搓纸轮；</li>' +
        '<li>打印 20 页测试，仍卡纸则更换搓纸轮。</li></ol>',
      files: [files.addDocument('搓纸轮更换图解', '取出纸盒，按下卡扣，沿轴向取下搓纸轮。')],
    },
    {
      nodeId: '1-2-1',
      title: '台式机蓝屏排查顺序',
      content:
        '<p>依次检查：内存插槽 → 硬盘健康度 → 最近安装的驱动。</p><p>更换部件前请与客户确认数据已备份。</p>',
      files: [files.addVideo('蓝屏排查演示')],
    },
    {
      nodeId: '3-1-1',
      title: '自助柜员机开箱维护须知',
      content:
        '<p><b>银行人员须全程在场。</b></p><ul><li>开箱前后核对封条编号；</li><li>不得拍摄钞箱和密码键盘；</li>' +
        '<li>更换读卡器后重新做一次刷卡测试。</li></ul>',
      files: [files.addDocument('开箱维护检查表', '记录封条编号、陪同人员和开箱起止时间。')],
    },
    ...tips.map(([nodeId, title, text]) => ({
      nodeId,
      title,
      content: `<p>${text}</p>`,
      files: [],
    })),
  ]
  // Ids count from 1, so an entry inserted in the middle shifts all later ids. Hits fall by 23 per
  // place, from 480 to 66 for the 19 entries, which makes the list start out sorted by most read.
  // From the 22nd entry on they would be negative.
  return {
    nodes,
    entries: entries.map((entry, at): Entry => ({
      ...entry,
      id: `zs-${at + 1}`,
      hits: 480 - at * 23,
    })),
  }
}

/*
 * Holds the fixed parts rules of the projects and the parts they can use. Project ids tie the two
 * together: a rule is looked up by `id`, and each material carries the same id as `projectId`.
 * `materials` gives the parts names for use in code, while `catalogue` lists the very same objects
 * for searching.
 */
import type { Project } from '../incident/process'

/** How a project handles parts. */
export interface PartsRules {
  /** 0 station parts, 2 local, 3 local with pre-positioned ones, 4 personal stock. */
  partsMode: 0 | 2 | 3 | 4
  shortName: string
  /** Barcodes of local parts are compulsory. */
  requiresBarcode?: boolean
  /** Exchanged parts get a failed-part tag. */
  tagsFailedParts?: boolean
  returnNote?: string
  /** The photo slots of a return; without them the project has no return template. */
  photoSlots?: { name: string; required: boolean }[]
}

/**
 * The numeric keys become strings in JavaScript, so a project id such as '2101' finds its entry.
 */
const rulesByProject: Record<string, PartsRules> = {
  2101: {
    partsMode: 4,
    shortName: '远航保险',
    returnNote: '旧件请用原包装寄回，运费到付。',
    photoSlots: [
      { name: '快递面单', required: true },
      { name: '包装外观', required: false },
    ],
  },
  2102: {
    partsMode: 2,
    shortName: '江南银行',
    requiresBarcode: true,
    tagsFailedParts: true,
    returnNote: '故障件须贴好挂签，于 3 个工作日内寄回。',
    photoSlots: [
      { name: '备件铭牌', required: true },
      { name: '快递面单', required: false },
    ],
  },
  2103: { partsMode: 3, shortName: '仁和医院' },
  2104: { partsMode: 0, shortName: '启明数据' },
  2105: { partsMode: 2, shortName: '云帆便利' },
}

/**
 * A project without an entry is treated as mode 2, local parts, under its full name. It then has
 * no compulsory barcodes, failed-part tags, return note or photo slots.
 */
export const partsRulesOf = ({ id, name }: Pick<Project, 'id' | 'name'>): PartsRules =>
  rulesByProject[id] ?? { partsMode: 2, shortName: name }

/** A part in a project's catalogue. */
export interface Material {
  id: string
  projectId: string
  code: string
  name: string
  isBarcode: boolean
}

/**
 * The id follows from the code, so 'JN-PD014' becomes 'm-JN-PD014'. Codes must therefore stay
 * unique across all projects, and a part entered by hand gets its id in the same form.
 */
const material = (projectId: string, code: string, name: string, isBarcode = false): Material => ({
  id: `m-${code}`,
  projectId,
  code,
  name,
  isBarcode,
})

/**
 * The first argument has to match a key of `rulesByProject`, or the part's project falls back to
 * the default rules.
 */
export const materials = {
  ssd: material('2101', 'YH-SSD512', '512G 固态硬盘', true),
  memory: material('2101', 'YH-DDR16', '16G 内存条', true),
  roller: material('2101', 'YH-CZL02', '进纸搓轮'),
  fuser: material('2101', 'YH-DY220', '定影组件', true),
  adapter: material('2101', 'YH-DYS90', '90W 电源适配器'),
  lamp: material('2101', 'YH-DP240', '投影机灯泡'),
  printHead: material('2102', 'JN-PT080', '凭条打印头', true),
  dispenser: material('2102', 'JN-CC310', '出钞模块', true),
  belt: material('2102', 'JN-PD014', '传动皮带'),
  mainboard: material('2102', 'JN-ZB610', '查询机主板', true),
  power: material('2102', 'JN-DY350', '350W 工控电源', true),
  cardReader: material('2102', 'JN-DK205', '读卡器', true),
  touchScreen: material('2103', 'RH-CM190', '19 寸触摸屏', true),
  scanner: material('2103', 'RH-SM011', '扫码枪', true),
  disk: material('2104', 'QM-SAS12', '1.2T SAS 硬盘', true),
  largeDisk: material('2104', 'QM-SAS18', '1.8T SAS 硬盘', true),
  fan: material('2104', 'QM-FS040', '交换机风扇模块', true),
  accessPoint: material('2105', 'YF-AP300', '吸顶无线 AP'),
}

export const catalogue: Material[] = Object.values(materials)

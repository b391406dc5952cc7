import { splitIds } from '../../../src/core/values'
import * as api from '../../../src/data/profile/endpoints'
import type { SkillLevel1 } from '../../../src/data/profile/records'
import { handle, Refusal, type Call } from '../../api'

/** Level-1 skills, their level-2 skills, and the brands of each. */
const catalogue: Record<string, Record<string, string[]>> = {
  办公设备: {
    打印机: ['云印', '墨川', '锐图', '华彩'],
    复印机: ['云印', '锐图'],
    投影仪: [],
  },
  电脑终端: { 台式机: ['启辰', '北岳', '星澜'], 笔记本: ['启辰', '星澜'] },
  服务器: { 机架服务器: ['北岳', '磐石'], 存储阵列: ['磐石'] },
  网络设备: { 交换机: ['迅联', '天枢'], 无线接入: ['迅联'] },
}

/** The `relationId`s of each user's skills. An id is the brand's position on the three levels. */
export const createSkills = () =>
  new Map<string, string[]>([
    ['engineer', ['111', '112', '211', '311']],
    ['provider', ['111']],
  ])

/** The whole catalogue, with the given brands selected. */
export const skillTree = (selected: string[], { origin }: Call): SkillLevel1[] =>
  Object.entries(catalogue).map(([name, level2], first) => ({
    id: `${first + 1}`,
    name,
    level2List: Object.entries(level2).map(([name, brands], second) => {
      const id = `${first + 1}${second + 1}`
      const spBrandVoList = brands.map((name, third) => ({
        relationId: `${id}${third + 1}`,
        name,
        logo: name === '云印' ? `${origin}/cards/brand.svg` : '',
        source: 1,
        selected: Number(selected.includes(`${id}${third + 1}`)),
      }))
      return { id, name, spBrandVoList }
    }),
  }))

export const skillsOf = ({ world, user }: Call) => world.skills.get(user.username) ?? []

/** A request without a `userId` asks for the bare catalogue. */
const treeFor = (call: Call<{ userId: string }>) =>
  skillTree(call.fields.userId ? skillsOf(call) : [], call)

export const skillRoutes = [
  handle(api.getProductLine, (call) => ({ level1: treeFor(call) })),

  handle(api.getProductBrand, (call) => ({
    list: treeFor(call).find(({ id }) => id === call.fields.parentId)?.level2List ?? null,
  })),

  handle(api.addUserProductBrand, ({ world, user, fields }) => {
    world.skills.set(user.username, splitIds(fields.brandId))
  }),

  handle(api.removeUserProductBrand, (call) => {
    const skills = skillsOf(call)
    if (!skills.includes(call.fields.relationId)) throw new Refusal('该品牌不在已选技能中')
    skills.splice(skills.indexOf(call.fields.relationId), 1)
  }),
]

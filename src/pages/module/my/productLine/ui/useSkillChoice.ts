import { computed, ref } from 'vue'
import { useDraft } from '@/composables/oldDraft'
import { useLoad } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { is, listOf } from '@/core/values'
import { getProductBrand, getProductLine } from '@/data/profile/endpoints'
import type { SkillBrand, SkillChoice } from '@/data/profile/records'
import { choiceOf, selectedBrands, type SkillBlock } from '@/data/profile/skills'

/** The state of the skill chooser: the tree, the blocks of the current tab, and the choice. */
export function useSkillChoice(userId: string, start: SkillChoice[]) {
  // The choice is absent until the tree has brought the saved skills.
  const { draft } = useDraft<{ chosen?: SkillChoice[] }>(
    `技能 ${userId}`,
    {},
    { dropOnLeave: true },
  )
  const chosen = computed(() => draft.chosen ?? [])
  const active = ref(0)

  const tree = useLoad(async () => {
    const answer = await callApi(getProductLine, { parentId: '', userId })
    if (!answer) return undefined
    const level1 = listOf(answer.level1)
    const all = [...start, ...selectedBrands(level1).map(choiceOf)]
    draft.chosen ??= all.filter(({ id }, index) => all.findIndex((one) => one.id === id) === index)
    // The tree already holds the first tab's blocks.
    Object.assign(blocks, { data: listOf(level1[0]?.level2List), state: 'done' })
    return level1
  })
  const line = computed(() => tree.data?.[active.value])

  const blocks = useLoad(
    async (): Promise<SkillBlock[] | undefined> => {
      const answer = await callApi(getProductBrand, { parentId: line.value?.id ?? '', userId })
      return answer && listOf(answer.list)
    },
    { lazy: true },
  )

  function openTab(index: number): void {
    active.value = index
    void blocks.reset()
  }

  const isChosen = ({ relationId }: SkillBrand) =>
    chosen.value.some(({ thirdId }) => is(thirdId, relationId))

  function remove(relationId: string): void {
    draft.chosen = chosen.value.filter(({ thirdId }) => !is(thirdId, relationId))
  }

  function toggle(block: SkillBlock, secondIndex: number, brand: SkillBrand): void {
    if (isChosen(brand)) remove(brand.relationId)
    else if (line.value)
      draft.chosen?.push(choiceOf({ line: line.value, block, secondIndex, brand }))
  }

  return { tree, blocks, active, chosen, openTab, isChosen, toggle, remove }
}

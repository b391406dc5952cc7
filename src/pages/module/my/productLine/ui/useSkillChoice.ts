/*
 * Keeps a tree of product lines, the brand blocks of the open tab and a draft of the chosen
 * skills. Loading the tree also fills the blocks of the current tab, while a change of tab
 * requests them separately. `toggle` and `remove` change the draft alone; `saved` follows the
 * loaded tree.
 */
import { computed, ref } from 'vue'
import { useDraft } from '@/composables/useDraft'
import { useLoad } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { is, listOf } from '@/core/values'
import { getProductBrand, getProductLine } from '@/data/profile/endpoints'
import type { SkillBrand, SkillChoice } from '@/data/profile/records'
import { choiceOf, selectedBrands, type SkillBlock } from '@/data/profile/skills'

/** The state of the skill chooser: the tree, the blocks of the current tab, and the choice. */
export function useSkillChoice(userId: string, start: SkillChoice[]) {
  const active = ref(0)

  const tree = useLoad(async () => {
    const answer = await callApi(getProductLine, { parentId: '', userId })
    if (!answer) return undefined
    const level1 = listOf(answer.level1)
    // The tree already holds the blocks of the current tab.
    Object.assign(blocks, { data: listOf(level1[active.value]?.level2List), state: 'done' })
    return level1
  })
  const line = computed(() => tree.data?.[active.value])

  /** The skills that the server has, after those that the chooser was opened with. */
  const saved = computed(() => {
    // `findIndex` gives the first entry with an id, so the opening choice wins over the tree. Ids
    // 4 and 5 from `start` and 5 and 6 from the tree give 4, 5, 6, with 5 taken from `start`.
    const all = [...start, ...selectedBrands(listOf(tree.data)).map(choiceOf)]
    return all.filter(({ id }, index) => all.findIndex((one) => one.id === id) === index)
  })
  const { draft } = useDraft(`技能 ${userId}`, () => ({ chosen: saved.value }), {
    lists: ['chosen'],
  })

  const blocks = useLoad(
    async (): Promise<SkillBlock[] | undefined> => {
      const answer = await callApi(getProductBrand, { parentId: line.value?.id ?? '', userId })
      return answer && listOf(answer.list)
    },
    { lazy: true },
  )

  function openTab(index: number): void {
    // Must come before the reset, because the block request takes its parent id from `line`, which
    // follows `active`.
    active.value = index
    void blocks.reset()
  }

  const isChosen = ({ relationId }: SkillBrand) =>
    draft.chosen.some(({ thirdId }) => is(thirdId, relationId))

  function remove(relationId: string): void {
    draft.chosen = draft.chosen.filter(({ thirdId }) => !is(thirdId, relationId))
  }

  // Without a loaded line a brand can still be removed but not added, since a choice is built from
  // its line.
  function toggle(block: SkillBlock, secondIndex: number, brand: SkillBrand): void {
    if (isChosen(brand)) remove(brand.relationId)
    else if (line.value)
      draft.chosen.push(choiceOf({ line: line.value, block, secondIndex, brand }))
  }

  return { tree, blocks, active, saved, draft, openTab, isChosen, toggle, remove }
}

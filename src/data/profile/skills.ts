import { is, listOf, type Received } from '@/core/values'
import type { ServiceBrand, SkillBrand, SkillChoice, SkillLevel1, SkillLevel2 } from './records'

export type SkillLine = Received<SkillLevel1>
export type SkillBlock = Received<SkillLevel2>

/** A brand with its place in the skill tree. */
interface PlacedBrand {
  line: SkillLine
  block: SkillBlock
  secondIndex: number
  brand: SkillBrand
}

/** The brands among the engineer's skills, in the order of the tree. */
export const selectedBrands = (level1: SkillLine[]): PlacedBrand[] =>
  level1.flatMap((line) =>
    listOf(line.level2List).flatMap((block, secondIndex) =>
      listOf(block.spBrandVoList)
        .filter(({ selected }) => selected === true || is(selected, 1))
        .map((brand) => ({ line, block, secondIndex, brand })),
    ),
  )

export const choiceOf = ({ line, block, secondIndex, brand }: PlacedBrand): SkillChoice => ({
  name: [line.name, block.name, brand.name].join('/'),
  id: [line.id, block.id, brand.relationId].join('/'),
  thirdId: brand.relationId,
  secondIndex,
})

/** A brand's logo as a file row, for `fileUrl`. */
export const logoOf = ({ source, logo }: SkillBrand) =>
  is(source, 1) ? { ossUrl: logo } : { id: logo }

/** The engineer's skills as rows. `fileUrl` is that of `useFileDown`. */
export const serviceBrandsOf = (
  level1: SkillLine[],
  fileUrl: (logo: ReturnType<typeof logoOf>) => string,
): ServiceBrand[] =>
  selectedBrands(level1).map(({ line, block, brand }) => ({
    logoPic: fileUrl(logoOf(brand)),
    name: brand.name,
    firstName: line.name,
    secondName: block.name,
    selected: brand.selected,
    relationId: brand.relationId,
  }))

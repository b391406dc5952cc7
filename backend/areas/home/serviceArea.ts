/*
 * Manages the service area of a user and the receiving information that new service-provider
 * engineers must submit. Districts, reviews and skills are kept in the world by user name, the
 * city and email in the profile. A review starts as incomplete or rejected, becomes submitted on
 * saving, and then counts as approved through elapsed time alone, with no further write. Reading
 * the area combines all of these into one answer.
 */
import * as api from '@/data/home/endpoints'
import type { ServiceAreaNode } from '@/data/home/records'
import type { AreaTreeNode } from '@/data/regions/records'
import { splitIds } from '../../../src/core/values'
import { handle, Refusal, type Call } from '../../api'
import { skillsOf, skillTree } from '../profile/skills'
import { findCity, provinces, regionPath } from '../regions/regions'

export type Review = { state: 'incomplete' | 'rejected' } | { state: 'submitted'; at: number }

/** No page reviews receiving information, so a submission counts as approved after this time. */
const reviewMilliseconds = 5000

/**
 * An empty stored list is kept as it is, so a newcomer seeded with no districts does not fall back
 * to the two default ones.
 */
export const districtsOf = ({ world, user }: Call) =>
  world.home.districts.get(user.username) ?? ['310104', '310115']

export function serveDistricts({ world, user, fields }: Call<{ areaIds: string }>): void {
  const ids = splitIds(fields.areaIds)
  // One unknown id refuses the whole request before anything is stored.
  if (ids.some((id) => !regionPath(id).length)) throw new Refusal('区域不存在')
  world.home.districts.set(user.username, ids)
}

/** The user's own cities with all their districts; the whole country for a user without one. */
function areaTreeOf(call: Call): ServiceAreaNode[] {
  const { actualCityId } = call.world.profiles.of(call.user.username)
  const paths = [actualCityId, ...districtsOf(call)].flatMap((id) => regionPath(id))
  // Each path contributes the region and those above it, so a served district also marks its city
  // and province.
  const marked = new Set(paths.map(({ id }) => id))
  // Once something is marked, an unmarked city is dropped together with its districts, while the
  // unserved districts of a kept city stay, unchecked, so that they can be chosen. With nothing
  // marked, every node passes.
  const level = (nodes: AreaTreeNode[], parentId?: string): ServiceAreaNode[] =>
    nodes
      .filter(
        ({ id, children }) =>
          !marked.size || marked.has(id) || (!children.length && findCity(parentId ?? '')),
      )
      .map(({ id, text, children }) => ({
        id,
        text,
        parentId,
        checked: marked.has(id),
        children: level(children, id),
      }))
  return level(provinces)
}

/** 0 under review, 1 approved, 2 rejected. */
export function approvalOf(review?: Review): 0 | 1 | 2 {
  if (!review) return 1
  // At 4,999 ms after submission this gives 0, at 5,000 ms it gives 1.
  if (review.state === 'submitted') return Date.now() - review.at >= reviewMilliseconds ? 1 : 0
  return review.state === 'rejected' ? 2 : 0
}

export const serviceAreaRoutes = [
  handle(api.getServerArea, (call) => {
    const { world, user } = call
    const review = world.home.reviews.get(user.username)
    return {
      data: {
        children: areaTreeOf(call),
        userEmail: world.profiles.of(user.username).email || null,
        list: skillTree(skillsOf(call), call),
        isNewSpUser: review ? '1' : 0,
        isApproved: approvalOf(review),
        isSpInformationComplete: review?.state === 'incomplete' ? 0 : 1,
      },
    }
  }),

  handle(api.modifyServerArea, (call) => {
    if (!call.fields.areaIds) throw new Refusal('请选择服务区域')
    serveDistricts(call)
  }),

  handle(api.saveUserReceivingAreaForHome, (call) => {
    const { world, user, fields } = call
    const { actualCity, areaIds, brandId, email } = fields
    const review = world.home.reviews.get(user.username)
    // Saving needs an incomplete or rejected review, so users without a review are refused as
    // well.
    if (!review || review.state === 'submitted') throw new Refusal('接单信息已提交，请勿重复提交')
    if (!areaIds || !brandId || !email) throw new Refusal('接单信息不完整')
    // Index 1 of a region path is the city; each chosen district must lie in the submitted one.
    if (areaIds.split(',').some((id) => regionPath(id)[1]?.id !== actualCity)) {
      throw new Refusal('接单范围不在所在城市内')
    }
    // This runs before the other writes because it can still refuse, which would leave skills,
    // profile and review untouched.
    serveDistricts(call)
    world.skills.set(user.username, brandId.split(','))
    Object.assign(world.profiles.of(user.username), { email, actualCityId: actualCity })
    world.home.reviews.set(user.username, { state: 'submitted', at: Date.now() })
  }),
]

/*
 * Shows the districts in which the user receives orders, as a tree cut down to the chosen
 * branches, and passes changes on to `serveDistricts`. The chosen ids come from `districtsOf` on
 * each request, so no copy is kept here.
 */
import * as api from '../../../src/data/profile/endpoints'
import type { ReceivingAreaNode } from '../../../src/data/profile/records'
import type { AreaTreeNode } from '../../../src/data/regions/records'
import { handle, type Call } from '../../api'
import { districtsOf, serveDistricts } from '../home/serviceArea'
import { findCity, provinces } from '../regions/regions'

/* The receiving range is the service area of the home tab: both use the same district ids. */

/** Prunes the tree to the branches that contain one of the ids. */
function branchesTo(ids: string[], nodes: AreaTreeNode[]): ReceivingAreaNode[] {
  return nodes.flatMap(({ id, text, children: below }): ReceivingAreaNode[] => {
    // A chosen node ends its branch: what lies below it is not searched. For 310104 the result
    // runs from 0 through 310000 and 310100 to 310104, and only the last is checked.
    if (ids.includes(id)) return [{ id, text, checked: true }]
    const children = branchesTo(ids, below)
    return children.length ? [{ id, text, children }] : []
  })
}

const treeListOf = (call: Call) =>
  branchesTo(districtsOf(call), [{ id: '0', text: '中国', children: provinces }])

export const rangeRoutes = [
  handle(api.getReceivingRange, (call) => ({ treeList: treeListOf(call) })),

  handle(api.getUserReceivingArea, (call) => {
    // Comes from the profile, independently of the chosen districts, and may find nothing.
    const city = findCity(call.world.profiles.of(call.user.username).actualCityId)
    return {
      actualCity: city ? { id: city.id, name: city.text } : null,
      treeList: treeListOf(call),
      idList: districtsOf(call),
    }
  }),

  handle(api.getUserArea, (call) => ({
    treeList: (findCity(call.fields.parentIds)?.children ?? []).map(({ id, text }) => ({
      id,
      text,
      checked: districtsOf(call).includes(id),
    })),
  })),

  handle(api.saveUserReceivingArea, serveDistricts),
]

/*
 * Holds the dictionaries that all areas share and serves them through two endpoints with one
 * common answer function.
 */
import * as api from '../../../src/data/dictionaries/endpoints'
import type { DictEntry } from '../../../src/data/dictionaries/records'
import { handle, type Area, type Call } from '../../api'

/**
 * This adds only the type; the map itself exists once the seed has run.
 */
declare module '../../world' {
  interface World {
    /** By `dictType`. An area adds its own in its seed. */
    dictionaries: Map<string, readonly DictEntry[]>
  }
}

/** Entries with the values "1", "2", and so on. */
export const numbered = (...names: string[]) =>
  names.map((name, index) => ({ name, value: String(index + 1) }))

const answerEntries = ({ world, fields }: Call<{ dictType: string }>) => ({
  data: world.dictionaries.get(fields.dictType) ?? [],
})

export const dictionariesArea: Area = {
  seed(world) {
    // Assigns a fresh map, so an area that adds entries must be seeded after this one.
    world.dictionaries = new Map([
      ['part_exchange_use_type', numbered('换件需归还', '好件未使用', '到货即损', '使用不归还')],
      ['logistics_company', numbered('顺丰速运', '京东物流', '中通快递', '德邦快递', 'EMS')],
    ])
  },
  routes: [handle(api.listDict, answerEntries), handle(api.getDictListByType, answerEntries)],
}

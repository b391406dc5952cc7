/*
 * Keeps the users' addresses in one in-memory list and answers the calls that list, add, change
 * and remove them. A new or changed address runs through `save`, which checks the sent fields, and
 * then `put`, which turns the region id into names and stores the record. Changes and removals
 * first look the address up with `ownAddress`, which searches only the signed-in user's entries.
 * The seed addresses take the same way through `put`, so the accounts must exist before this is
 * created.
 */
import { randomUUID } from 'node:crypto'
import { is } from '../../../src/core/values'
import * as api from '../../../src/data/profile/endpoints'
import type { AddressFields, EngineerAddress } from '../../../src/data/profile/records'
import { handle, notFound, page, Refusal, type Call } from '../../api'
import type { World } from '../../world'
import { regionPath } from '../regions/regions'

type Given = Pick<AddressFields, 'mobile' | 'address' | 'isDefault'> & { regionId: string }

export function createAddresses({ accounts }: World) {
  const list: EngineerAddress[] = []

  /** A user's addresses, the default one first. */
  const of = (username: string) =>
    list
      .filter(({ engineerId }) => engineerId === username)
      .sort((one, other) => Number(other.isDefault) - Number(one.isDefault))

  /** Adds an address, or replaces the one with that id. A user has one default at most. */
  function put(username: string, given: Given, id: string = randomUUID()): EngineerAddress {
    // An unknown id gives an empty path and a province id gives a path of one, so both are refused
    // here. This happens before the old default is cleared, so a refused address changes nothing.
    const [province, city, county] = regionPath(given.regionId)
    if (!province || !city) throw new Refusal('所在地区不存在')
    const isDefault = Number(is(given.isDefault, 1))
    // `of` returns a new array of the stored objects themselves, so this writes to the list.
    if (isDefault) for (const other of of(username)) other.isDefault = 0
    const address = {
      id,
      engineerId: username,
      engineerName: accounts.find(username)?.name ?? '',
      mobile: given.mobile,
      provinceId: province.id,
      provinceName: province.text,
      cityId: city.id,
      cityName: city.text,
      countyId: county?.id ?? '',
      countyName: county?.text ?? '',
      address: given.address,
      isDefault,
    }
    const existing = list.find((one) => one.id === id)
    // Writing into the stored object keeps its place in the list.
    if (existing) return Object.assign(existing, address)
    list.push(address)
    return address
  }

  for (const [username, regionId, address, isDefault] of [
    ['engineer', '310104', '漕溪北路 398 号汇智大厦 B 座 1 层服务站', 1],
    ['engineer', '310115', '张江路 665 号 3 号楼快递柜', 0],
    ['provider', '310112', '莘建东路 58 弄 2 号 108 室', 1],
  ] as const) {
    put(username, { regionId, address, isDefault, mobile: accounts.find(username)?.mobile ?? '' })
  }
  return { list, of, put }
}

function ownAddress({ world, user, fields }: Call<{ id: string }>): EngineerAddress {
  return (
    world.addresses.of(user.username).find(({ id }) => id === fields.id) ?? notFound('地址不存在')
  )
}

function save({ world, user, fields }: Call<AddressFields>, id?: string): void {
  const { engineerId, mobile, address, isDefault, cityId, countyId } = fields
  if (!engineerId) throw new Refusal('缺少收货人')
  // Without a district the address is stored at city level.
  const regionId = countyId || cityId
  // The second step of the path is the city: 310104 lies below 310100, so it is accepted only
  // together with that `cityId`.
  if (!is(regionPath(regionId)[1]?.id, cityId)) throw new Refusal('所在地区不存在')
  world.addresses.put(user.username, { mobile, address, isDefault, regionId }, id)
}

export const addressRoutes = [
  handle(api.getShouHuoAddressList, (call) => {
    const own = call.world.addresses.of(call.user.username)
    return page(
      call,
      own.filter(({ engineerName }) => engineerName.includes(call.fields.engineerName)),
    )
  }),
  handle(api.saveShouHuoAddressList, (call) => save(call)),
  handle(api.doAddEngineerAddress, (call) => save(call)),
  handle(api.modifyShouHuoAddressList, (call) => save(call, ownAddress(call).id)),
  handle(api.removeShouHuoAddressList, (call) => {
    const { list } = call.world.addresses
    // The lookup returns the stored object, not a copy, so `indexOf` finds it by identity.
    list.splice(list.indexOf(ownAddress(call)), 1)
  }),
]

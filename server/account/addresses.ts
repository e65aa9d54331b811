/*
 * Keeps the delivery addresses of users in `state.addresses` and answers two families of
 * operations on them, one for the address book and one for parcels. Saved rows are found through
 * `own`, by the caller's user id, and changed through `save` and `remove`, which work on the
 * shared array and its rows in place. The lists cut their rows to the fields they show with
 * `told`. `isTooFar` judges the way to a shop, for saved rows as well as for a place that is
 * merely asked about.
 */
import type { AddressRow } from '@/services/account/addressBook'
import { sampleAddress } from '../data/addresses'
import { matching, nextId } from '../lists'
import { type Asked, type Operations, refuse } from '../operation'
import { kilometres } from '../shops/shop'
import type { State } from '../state'

/** An address as it is kept: `way` is "0" for what a shop brings, "1" for what is sent. */
type AddressSample = typeof sampleAddress

/** How far shops deliver. */
const kilometresOfDelivery = 8

/** What both lists tell of an address, and what each has to itself. */
const fields = ['id', 'userId', 'name', 'mobile', 'area', 'areaCode', 'address', 'postalCode'] as const
const inBook = [...fields, 'sex', 'lon', 'lat', 'way'] as const
const forParcels = [...fields, 'selected'] as const
const told = (names: readonly (keyof AddressSample)[]) => (row: AddressSample) => Object.fromEntries(names.map(name => [name, row[name]]))

/**
 * The array is new but its rows are those of the state, so setting a field on one of them changes
 * what is kept.
 */
const own = ({ userId }: Asked, { addresses }: State) => addresses.filter(address => address.userId === userId)
const placeOf = ({ lat, lon }: { lat: unknown; lon: unknown }) => ({ latitude: Number(lat), longitude: Number(lon) })

/** 0 where the shop delivers, else 1. An address without a place on the map is out of reach. */
export function isTooFar(address: { lat: unknown; lon: unknown }, companyId: unknown, { shops }: State): number {
  const shop = shops.find(({ id }) => id === Number(companyId)) ?? refuse('店铺不存在')
  // A comparison with NaN is false, so a distance of NaN ends as 1 here, where a plain `>` would
  // make it 0.
  return Number(!(kilometres(placeOf(address), shop) <= kilometresOfDelivery))
}

function save(row: Partial<AddressRow> & { selected?: unknown }, asked: Asked, state: State) {
  const text = ({ name, mobile, address }: typeof row) => [name, mobile, address].every(field => String(field ?? '').trim())
  if (!text(row)) refuse('请填写完整的收货信息')
  // An id that is missing or isn't among the caller's own finds nothing, and the row is then added
  // as new.
  const known = own(asked, state).find(({ id }) => id === Number(row.id))
  const selected = Number(row.selected ?? known?.selected ?? 0)
  // This may clear the saved row itself too; it gets its flag back from the assignment below.
  if (selected) own(asked, state).forEach(other => other.way === String(row.way ?? known?.way) && (other.selected = 0))
  const { id: _id, ...given } = row
  // `selected` comes last to be kept as a number, though parameters may bring it as text.
  if (known) return Object.assign(known, given, { selected })
  const id = nextId(state.addresses)
  // The sample fills what wasn't given. `id` and `userId` follow `given`, so the request can't
  // choose them.
  state.addresses.push({ ...sampleAddress, ...given, id, userId: asked.userId, way: String(row.way ?? 0), selected } as AddressSample)
  return id
}
function remove(id: unknown, asked: Asked, state: State) {
  const known = own(asked, state).find(address => address.id === Number(id)) ?? refuse('地址不存在')
  // `indexOf` compares by identity, which works because `own` hands out the kept rows themselves.
  state.addresses.splice(state.addresses.indexOf(known), 1)
}

export const addressOperations: Operations = {
  'GET address/list': {
    role: 'personal',
    answer(asked, state) {
      const { area = '', address = '' } = asked.params
      return matching(own(asked, state), asked, { id: 'id', way: 'way' })
        .filter(row => row.area.includes(area) && row.address.includes(address.trim()))
        .map(told(inBook))
    },
  },
  'GET address/listDistance': {
    owner: 'userId',
    // `postalCode` follows the spread and so carries the verdict instead of the code: 0 for a shop
    // 3 km away, 1 for one 9 km away.
    answer: (asked, state) =>
      own(asked, state)
        .filter(({ way }) => way === '0')
        .map(row => ({ ...told(inBook)(row), postalCode: isTooFar(row, asked.params.companyId, state) })),
  },
  'POST address/check': {
    answer: ({ body }, state) => {
      const place = body as { companyId: number; lon: number; lat: number }
      return isTooFar(place, place.companyId, state)
    },
  },
  'POST address/add': { role: 'personal', answer: (asked, state) => save(asked.body as AddressRow, asked, state) },
  'POST address/update': { role: 'personal', answer: (asked, state) => void save(asked.body as AddressRow, asked, state) },
  'GET address/delete': { role: 'personal', answer: (asked, state) => remove(asked.params.id, asked, state) },

  'product_address/selectAddress': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer: (asked, state) => matching(own(asked, state), asked, { way: 'way' }).map(told(forParcels)),
  },
  'product_address/insertAddress': {
    owner: 'userId',
    signed: ['userId', 'name', 'mobile', 'area', 'address', 'appId', 'timestamp'],
    answer: (asked, state) => void save(asked.params as unknown as AddressRow, asked, state),
  },
  'product_address/editAddress': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    // Without `addressJson` the empty object fails the check for name, mobile and address, and the
    // usual refusal answers.
    answer: (asked, state) => void save(JSON.parse(asked.params.addressJson ?? '{}'), asked, state),
  },
  'product_address/deleteAddress': {
    role: 'personal',
    signed: ['id', 'appId', 'timestamp'],
    answer: (asked, state) => remove(asked.params.id, asked, state),
  },
}

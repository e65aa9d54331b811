/*
 * Answers questions about shops: lists of them by filter, distance or rank, the ones a user
 * follows, and an estimate for a way. A list is filtered, ordered and cut to a page first; only
 * then does `withGoods` add offers and the highest prize, and drop the fields that customers
 * aren't told. What depends on who asks comes last: whether he follows the shop, how far it is,
 * and for its own merchant the phone numbers.
 */
import { SaleMode, SoldAt } from '@/services/terms'
import { listedOffers, type PeriodRow, toldOf } from '../groupbuy/offers'
import { tableCharges } from '../data/samples'
import type { ShopRow } from '../data/shops'
import { matching, paged, sorted } from '../lists'
import { type Asked, type Operations, refuse } from '../operation'
import { ownEntries } from '../merchant/entries'
import type { State } from '../state'

interface Place {
  latitude: number
  longitude: number
}
/** Kilometres between two places, on a flat map: good enough within a city. */
export function kilometres(a: Place, b: Place): number {
  const north = (a.latitude - b.latitude) * 110.57
  // A degree of longitude gets shorter away from the equator. At latitude 22.5 a step of 0.01
  // degrees is about 1.11 km to the north but 1.03 km to the east, together about 1.51 km.
  const east = (a.longitude - b.longitude) * 111.32 * Math.cos((a.latitude * Math.PI) / 180)
  return Math.hypot(north, east)
}
/** Where the user is, if the client knows. */
export const placeOf = ({ params: { lat, lon } }: Asked): Place | undefined =>
  Number(lat) && Number(lon) ? { latitude: Number(lat), longitude: Number(lon) } : undefined

function shops(asked: Asked, state: State) {
  // An empty `name` is part of any text, so without one no shop is left out.
  const { name = '', sort, qzvSort, distance } = asked.params
  const fitting = matching(state.shops, asked, {
    Id: 'id',
    id: 'id',
    pid: 'pid',
    state: 'state',
    business: 'business',
    shopType: 'shopType',
    typeId: 'typeId',
    tId: 'typeId',
    city: 'city',
    area: 'area',
    takeOutSwitch: 'takeOutSwitch',
    takeAwaySwitch: 'takeAwaySwitch',
  })
    .filter(shop => `${shop.companyName},${shop.lable}`.includes(name.trim()))
    // So many draws it has held.
    .map(shop => ({ ...shop, periods: shop.ccnt }))
  // Coordinates that are missing, 0 or no numbers give no place. Then `distance` limits nothing,
  // and an order by nearness falls back to the usual one.
  const place = placeOf(asked)
  const inReach = place && distance ? fitting.filter(shop => kilometres(place, shop) <= Number(distance)) : fitting
  const inOrder =
    place && [sort, qzvSort].includes('1')
      ? inReach.toSorted((a, b) => kilometres(place, a) - kilometres(place, b))
      : sorted(inReach, asked, 'heatSort', 'ccnt', 'periods', 'id')
  // The switch filters the shops above and also decides which of their goods are shown.
  const soldAt = asked.params.takeOutSwitch === '1' ? SoldAt.takeaway : SoldAt.shop
  // The page is cut before goods are added, so they are gathered only for the shops that are sent.
  return withGoods(paged(inOrder, asked), state, soldAt).map(shop => ({
    ...shop,
    ifAttention: Number(state.follows.has(`${asked.userId}-${shop.id}`)),
    ...(place && { distance: kilometres(place, shop) }),
    ...(shop.id === asked.shopId && phonesOf(shop, state)),
  }))
}
/** A shop as customers are told of it. What else is known of it is for the server alone. */
export function shopToldOf(shop: ShopRow & { periods?: number }) {
  // Whatever isn't named here goes to customers: a new field of `ShopRow` that they shouldn't see
  // has to be added to this list.
  const { typeId, heatSort, periods, promotionNum, memberFunction, deliverySubsidy, ...told } = shop
  return told
}
/** What it sells, in short. */
const goodsOf = (row: PeriodRow) => ({ ...toldOf(row), bigRedNum: row.bigRedNum, allCouponMoney: row.allCouponMoney })
/** Where the shop is sent its codes. */
function phonesOf({ id }: Pick<ShopRow, 'id'>, { papers }: State) {
  // A shop that a merchant acts for must have its papers in the state, or his own list fails here.
  const { leadingTel, refundPhone } = papers.find(({ companyId }) => companyId === id)!
  return { leadingTel, refundPhone }
}
/**
 * Charges for a table are kept as products too, but a shop doesn't advertise them.
 */
const charges = tableCharges.map(([name]) => name)
/** Adds to shops what they sell there, or bring, and the highest prize that can be won with it. */
function withGoods(shops: ShopRow[], state: State, soldAt: number = SoldAt.shop) {
  // Gathered once for all shops, then divided among them by `companyId`.
  const onSale = listedOffers(state).filter(({ productName, takeOut }) => takeOut === soldAt && !charges.includes(productName))
  return shops.map(shop => {
    const own = onSale.filter(({ companyId }) => companyId === shop.id)
    const prizes = own.filter(({ mark }) => mark !== SaleMode.drawOfCoins).map(({ big_red_money }) => big_red_money)
    // The 0 is for shops without prizes, where `Math.max` would give -Infinity. The prize is the
    // highest of all offers, also of those beyond the six that are sent.
    return { ...shopToldOf(shop), finalMaxRedMoney: Math.max(0, ...prizes), goods: own.slice(0, 6).map(goodsOf) }
  })
}

export const shopOperations: Operations = {
  'product_shopapply/QueryCompanyType': { answer: (_, state) => state.shopTypes },
  'product_shopapply/QueryCompany': { answer: (asked, state) => (asked.params.userId ? ownEntries(asked, state) : shops(asked, state)) },
  'GET companyMsg/queryCompany': { answer: shops },
  'POST companyMsg/queryCompany': { answer: shops },
  'GET companyMsg/getMin': {
    answer({ params: { lat, lon, latitude, longitude } }) {
      const way = kilometres(
        { latitude: Number(lat), longitude: Number(lon) },
        { latitude: Number(latitude), longitude: Number(longitude) },
      )
      // 20 to begin with and 4 for each kilometre: 1.5 km give 26.
      return Math.round(20 + way * 4)
    },
  },
  'stone_UserGCompanyMsg/attention': {
    role: 'personal',
    answer({ params, userId }, { shops, follows }) {
      if (!shops.some(shop => String(shop.id) === params.GCompanyMsgId)) refuse('店铺不存在')
      const follow = `${userId}-${params.GCompanyMsgId}`
      // One operation both follows and unfollows: `delete` says whether the entry was there, and
      // only if it wasn't is it added. The key has to be built as in the lists that look it up.
      if (!follows.delete(follow)) follows.add(follow)
    },
  },
  'stone_UserGCompanyMsg/queryAttention': {
    role: 'personal',
    answer: (asked, state) =>
      withGoods(
        paged(
          state.shops.filter(shop => state.follows.has(`${asked.userId}-${shop.id}`)),
          asked,
        ),
        state,
      ),
  },
}

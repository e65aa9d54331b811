/*
 * Holds the title, head, filter and extras of each zone of the draw list, keyed by the number that
 * a link carries. `zoneOf` looks a zone up and has an answer for unknown numbers too. Importing
 * this module also has a side effect: it registers a router guard that adapts the meta of the page
 * to the zone being entered.
 */
import { Zone } from '@/components/products/productLinks'
import type { ZoneRules } from '@/components/zones/zone'
import { router } from '@/core/router'
import { getDBColInt } from '@/core/values'

interface DrawZone extends Pick<ZoneRules, 'title' | 'banners' | 'tag' | 'isWithoutPictures'> {
  head: 'all' | 'search' | 'none'
  filter: ReturnType<ZoneRules['filter']>
  /** The notices that greet the user. */
  notices?: number[]
  slogan?: string
}

/**
 * The shared parts of the filters, spread into the zones below. Zone 2, for example, ends up with
 * `business`, `pstatus` and `writeoff` at 0 beside its own `type` and `num`.
 */
const open = { business: 0, pstatus: 0 }
const openAndSent = { ...open, writeoff: 0 }
const ofAnyShop = { shopType: '0,1,2,3', pstatus: 0 }
/**
 * Stands for zone 0, and with its head taken away for every number that has no entry: 0 gets the
 * head `all`, an unknown number gets `none`.
 */
const everything: DrawZone = { title: '抽奖列表', head: 'all', filter: { pstatus: 0 } }

/**
 * Plain numbers and members of `Zone` are keys of the same object, so they must not coincide: a
 * later entry would replace an earlier one.
 */
const zones: Record<number, DrawZone> = {
  0: everything,
  [Zone.newcomers]: {
    title: '新人区',
    head: 'search',
    filter: { ...openAndSent, type: '2,3' },
    banners: 4,
    tag: 1,
    notices: [6],
    slogan: '新人1元抽奖等你来参加，拼不到商品可得1元红包，抽中大奖即止',
  },
  2: {
    title: '两人团',
    head: 'all',
    filter: { ...openAndSent, type: '0,1,8', num: '2,3' },
    banners: 8,
    tag: 2,
    notices: [5],
    slogan: '人少开奖快，全买马上开',
  },
  3: { title: '热门抽奖', head: 'none', filter: { ...openAndSent, type: '0,1,2,8' }, banners: 27, tag: 3 },
  4: { title: '抽红包', head: 'all', filter: { ...openAndSent, nonum: 2, type: '0,1,2,7' }, banners: 24 },
  6: { title: '快乐商城', head: 'all', filter: { ...ofAnyShop, type: '4,6,13' }, isWithoutPictures: true },
  [Zone.forCommanders]: {
    title: '团长选团',
    head: 'all',
    filter: { ...open, rg: 1, nonum: '2,3,4', type: '0,1,3' },
    isWithoutPictures: true,
  },
  [Zone.ownCases]: { title: '团长管理', head: 'none', filter: { business: 0, mbfg: 1, status: '0,1' } },
  [Zone.mainPage]: { title: '快乐商城', head: 'all', filter: { ...ofAnyShop, type: '13,15' }, isWithoutPictures: true },
}

/** The zone with the number that links give as `lp`. */
export const zoneOf = (code: number): DrawZone => zones[code] ?? { ...everything, head: 'none' }

// The guards of a kept page are not asked when it is built anew for another address.
router.beforeResolve(({ name, query, meta }) => {
  // Set to true or false on each navigation to the page, so a change of `lp` alone updates it as
  // well.
  if (name === 'kuaipinqu') meta.tarber = getDBColInt(query.lp) === Zone.mainPage
})

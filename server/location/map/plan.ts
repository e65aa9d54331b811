import type { Point } from '@/platform/geolocation'
import type { ShopRow } from '../../data/shops'

/** A place on the plane, in pixels of zoom 16: a little over two metres in the south of China. */
export interface Spot {
  x: number
  y: number
}
const world = 256 * 2 ** 16
export const spotOf = ({ lng, lat }: Point): Spot => ({
  x: ((lng + 180) / 360) * world,
  y: (0.5 - Math.log(Math.tan(Math.PI / 4 + (lat * Math.PI) / 360)) / (2 * Math.PI)) * world,
})
export const pointOf = ({ x, y }: Spot): Point => ({
  lng: Number(((x / world) * 360 - 180).toFixed(6)),
  lat: Number(((Math.atan(Math.exp((0.5 - y / world) * 2 * Math.PI)) * 360) / Math.PI - 90).toFixed(6)),
})

/** From 0 to 1, the same for the same numbers. */
export function chance(...numbers: number[]): number {
  let mixed = 0x9e3779b9
  for (const number of numbers) {
    mixed = Math.imul(mixed ^ number, 0x85ebca6b)
    mixed ^= mixed >>> 13
    mixed = Math.imul(mixed, 0xc2b2ae35)
    mixed ^= mixed >>> 16
  }
  return (mixed >>> 0) / 2 ** 32
}
const oneOf = <Item>(items: readonly Item[], ...numbers: number[]) => items[Math.floor(chance(...numbers) * items.length)]

// ---- The ground: a loose grid, gently bent ----

const sway = ({ x, y }: Spot): Spot => ({
  x: 520 * Math.sin(y / 3700 + x / 9000) + 46 * Math.sin(y / 560) + 14 * Math.sin(y / 230 + x / 900),
  y: 430 * Math.sin(x / 3100 + 1) + 40 * Math.sin(x / 590 + y / 2000) + 12 * Math.sin(x / 210),
})
export function bent(straight: Spot): Spot {
  const { x, y } = sway(straight)
  return { x: straight.x + x, y: straight.y + y }
}
export function straightened(spot: Spot): Spot {
  let straight = spot
  for (let step = 0; step < 12; step++) {
    const { x, y } = sway(straight)
    straight = { x: spot.x - x, y: spot.y - y }
  }
  return straight
}

/** Streets that run north are counted along `x`, those that run east along `y`. */
export type Axis = 'x' | 'y'
export const across = { x: 'y', y: 'x' } as const
export const gap = 256
export const streetAt = (axis: Axis, index: number) => (index + 0.36 * chance(index, axis === 'x' ? 1 : 2)) * gap
/** The last street before a place. */
export function streetBefore(axis: Axis, place: number): number {
  const index = Math.floor(place / gap)
  return streetAt(axis, index) > place ? index - 1 : index
}
export const isWide = (index: number) => [0, 4, 7].includes(((index % 13) + 13) % 13)

const riverGap = 5200
export const riverHalf = 46
export const riverAt = (x: number, index: number) => index * riverGap + 2350 + 420 * Math.sin(x / 2300 + index) + 90 * Math.sin(x / 610)
export const riverNear = (y: number) => Math.round((y - 2350) / riverGap)
const isWet = ({ x, y }: Spot) => Math.abs(riverAt(x, riverNear(y)) - y) < riverHalf + 20

// ---- What stands on it ----

export type Kind = 'park' | 'home' | 'office' | 'school' | 'clinic' | 'shop' | 'station'
export interface Sight {
  kind: Kind
  name: string
  at: Spot
}
const buildings: [kind: Kind, ends: string[]][] = [
  ['home', ['花园', '苑', '公寓', '雅居', '新村']],
  ['home', ['家园', '小区', '华庭', '名邸']],
  ['office', ['大厦', '商务中心', '科技园', '广场']],
  ['office', ['创意园', '大厦', '中心']],
  ['shop', ['菜市场', '超市', '购物中心', '便利店']],
  ['school', ['小学', '幼儿园', '中学', '图书馆']],
  ['clinic', ['社区医院', '门诊部']],
]
const firstNames = `桃源 海月 翠竹 锦绣 白石 听涛 望海 松坪 荔香 兴工 学苑 文昌 景田 梅林 莲塘 龙珠 高新 创业 春风 玉泉 登良 东滨 前进 新安
  红荔 百花 振华 银湖 泥岗 笋岗 水贝 布心 罗芳 沿河 爱国 晒布 竹子林 香蜜 侨香 农林 安托山 塘朗 西丽 沁园 丽山 同乐 平山 留仙`.split(/\s+/)

export interface Block {
  i: number
  j: number
  left: number
  right: number
  top: number
  bottom: number
  isPark: boolean
}

/** A street keeps its name for so long. */
const longWay = 12 * gap
const streetKey = (axis: Axis, index: number, along: number) => `${axis}${index}/${Math.floor(along / longWay)}`

/**
 * The town plan of the sample map: streets, parks, a river now and then, and what stands beside them. It has no end and no memory:
 * everything follows from where it is, so that a place always looks the same and keeps its address. Only the sample shops are given;
 * their streets run where they stand. All spots are those of the straight grid.
 */
export function townPlan(shops: readonly ShopRow[]) {
  const shopSpots = shops.map(shop => ({ shop, at: straightened(spotOf({ lng: shop.longitude, lat: shop.latitude })) }))
  const shopBlocks = new Set(shopSpots.map(({ at }) => `${streetBefore('x', at.x)}/${streetBefore('y', at.y)}`))

  // ---- Blocks and what is in them ----

  /** Large parks take four blocks. They are named by the first of them. */
  const isLarge = (i: number, j: number) => chance(i >> 1, j >> 1, 10) < 0.045
  const isPark = (i: number, j: number) => !shopBlocks.has(`${i}/${j}`) && (isLarge(i, j) || chance(i, j, 3) < 0.05)

  function* blocksIn(from: Spot, to: Spot): Generator<Block> {
    for (let i = streetBefore('x', from.x); streetAt('x', i) < to.x; i++)
      for (let j = streetBefore('y', from.y); streetAt('y', j) < to.y; j++) {
        const [left, right, top, bottom] = [streetAt('x', i), streetAt('x', i + 1), streetAt('y', j), streetAt('y', j + 1)]
        yield { i, j, left, right, top, bottom, isPark: isPark(i, j) }
      }
  }

  /** A park, or one thing in each quarter; a station where wide streets meet. */
  function sightsIn({ i, j, left, right, top, bottom, isPark }: Block): Sight[] {
    const spot = (x: number, y: number) => ({ x: left + (right - left) * x, y: top + (bottom - top) * y })
    const station: Sight[] = isWide(i) && isWide(j) ? [{ kind: 'station', name: `${oneOf(firstNames, i, j, 4)}站`, at: spot(0, 0) }] : []
    if (isPark) {
      const isPartOfOther = isLarge(i, j) && (i & 1 || j & 1)
      return isPartOfOther ? station : [...station, { kind: 'park', name: `${oneOf(firstNames, i, j, 5)}公园`, at: spot(0.45, 0.5) }]
    }
    const quarters = [0, 1, 2, 3].map((quarter): Sight => {
      const [kind, ends] = oneOf(buildings, i, j, quarter, 6)
      // Not by chance: neighbours would share a name.
      const name = firstNames[(i * 13 + j * 29 + quarter * 7) % firstNames.length] + oneOf(ends, i, j, quarter, 8)
      return { kind, name, at: spot(quarter % 2 ? 0.74 : 0.26, quarter > 1 ? 0.74 : 0.26) }
    })
    return [...station, ...quarters.filter(({ at }) => !isWet(at))]
  }

  // ---- Streets ----

  /** Only wide ones have bridges. Narrow ones end at parks, and at houses that stand close together. */
  function isStreetThere(axis: Axis, index: number, along: number): boolean {
    if (isWide(index)) return true
    const [from, to, at] = [streetAt(across[axis], along), streetAt(across[axis], along + 1), streetAt(axis, index)]
    const spots = [0, 0.5, 1]
      .map(part => from + (to - from) * part)
      .map(along => (axis === 'x' ? { x: at, y: along } : { x: along, y: at }))
    if (spots.some(isWet)) return false
    const [before, after] =
      axis === 'x' ? [isPark(index - 1, along), isPark(index, along)] : [isPark(along, index - 1), isPark(along, index)]
    return before || after ? !(before && after) : chance(index, along, axis === 'x' ? 15 : 16) > 0.2
  }

  const given = new Map<string, string>()
  for (const { shop, at } of shopSpots) {
    const [, name] = /^(.+?[路道街])/.exec(shop.companySite) ?? []
    if (!name || [...given.values()].includes(name)) continue
    const near = (axis: Axis) => {
      const before = streetBefore(axis, at[axis])
      const index = at[axis] - streetAt(axis, before) < streetAt(axis, before + 1) - at[axis] ? before : before + 1
      return { key: streetKey(axis, index, at[across[axis]]), away: Math.abs(streetAt(axis, index) - at[axis]) }
    }
    const free = [near('x'), near('y')].filter(({ key }) => !given.has(key)).sort((a, b) => a.away - b.away)
    if (free.length) given.set(free[0].key, name)
  }
  const nameOf = (axis: Axis, index: number, along: number) =>
    given.get(streetKey(axis, index, along)) ??
    oneOf(firstNames, index, Math.floor(along / longWay), 9) + (axis === 'x' ? '路' : isWide(index) ? '大道' : '街')

  /** The nearest street that runs north, and the number that a house has there. */
  function siteOf({ x, y }: Spot) {
    const before = streetBefore('x', x)
    const index = x - streetAt('x', before) < streetAt('x', before + 1) - x ? before : before + 1
    return { street: nameOf('x', index, y), streetNumber: `${Math.floor((y - Math.floor(y / longWay) * longWay) / 12) + 1}号` }
  }

  return { shopSpots, blocksIn, sightsIn, isStreetThere, nameOf, siteOf }
}

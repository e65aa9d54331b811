/*
 * Turns zoom, column and row into an SVG picture of one square of the town. The plan is asked in
 * straight coordinates, where a street keeps to one axis; `place` bends shapes and words only when
 * they become pixels. The zoom decides which streets, blocks and words appear. What is picked
 * hangs on plan indices and on multiples of a step, not on the tile, so that neighbours agree
 * about what crosses their common edge. The order of the layers at the end decides what covers
 * what.
 */
import type { ShopRow } from '../../data/shops'
import { escaped } from '../../send'
import { svg } from '../../system/pictures'
import {
  across,
  type Axis,
  bent,
  type Block,
  chance,
  gap,
  isWide,
  type Kind,
  riverAt,
  riverHalf,
  riverNear,
  type Spot,
  spotOf,
  straightened,
  streetAt,
  streetBefore,
  townPlan,
} from './plan'
import { cityCenters } from './regions'

/** The side of a tile, in pixels. */
const tileSize = 512

const ground = {
  block: '#EDE8DD',
  house: '#E2DBCD',
  park: '#D5E8CC',
  water: '#C3DDEA',
  street: '#FFFFFF',
  wide: '#FFF3C2',
  edge: '#DDD5C5',
}
const ink: Record<Kind | 'street' | 'business', string> = {
  home: '#6F675C',
  office: '#6F675C',
  shop: '#8A5200',
  school: '#6B5A8E',
  clinic: '#A8443A',
  station: '#2C6E9B',
  park: '#3F7446',
  street: '#7B7365',
  business: '#1C1914',
}

/**
 * `at` is the fixed coordinate, `along` the running one: axis x at 300, 40 along, is { x: 300, y:
 * 40 }.
 */
const onStreet = (axis: Axis, at: number, along: number): Spot => (axis === 'x' ? { x: at, y: along } : { x: along, y: at })

/** Draws one square of the sample map. At zoom 16 a pixel is a step on the plan; each zoom below it shows twice as much. */
export function drawTile(zoom: number, column: number, row: number, shops: ShopRow[]): string {
  const plan = townPlan(shops)
  const scale = 2 ** (zoom - 16)
  // The tile's corner in steps: at zoom 15 the scale is 0.5, so column 3 starts at 3 * 512 / 0.5 =
  // 3072.
  const [originX, originY] = [(column * tileSize) / scale, (row * tileSize) / scale]

  // Gives strings with one decimal, which a path joins as "x,y". Who calculates with them must
  // turn them back into numbers first.
  const place = (straight: Spot) => {
    const { x, y } = bent(straight)
    return [(x - originX) * scale, (y - originY) * scale].map(value => value.toFixed(1))
  }
  const path = (spots: Spot[]) => `M${spots.map(place).join('L')}`
  const shape = (spots: Spot[]) => `${path(spots)}Z`
  const stroke = (paths: string[], colour: string, width: number) =>
    `<path d="${paths.join('')}" stroke="${colour}" stroke-width="${width.toFixed(1)}"/>`

  // What reaches in from outside is drawn too, words above all: the next tile draws the rest of them.
  const reach = 100 / scale + 100
  // The margin is 100 pixels plus 100 steps, at zoom 15 300 steps. The corners are straightened
  // because the plan is searched in straight coordinates.
  const from = straightened({ x: originX - reach, y: originY - reach })
  const to = straightened({ x: originX + tileSize / scale + reach, y: originY + tileSize / scale + reach })
  const range = (first: number, last: number, step: number) =>
    Array.from({ length: Math.ceil(last / step) - Math.floor(first / step) + 1 }, (_, at) => (Math.floor(first / step) + at) * step)

  // ---- Streets and rivers ----

  /** Far away only every fourth street is left, then every eighth … */
  const density = zoom > 11 ? 1 : 2 ** (13 - zoom)
  // `range` rounds outwards to multiples of the step: 5 to 17 by 4 gives 4, 8, 12, 16, 20. So each
  // tile keeps the same streets when they are thinned out. Dividing by the density lets `isWide`
  // judge those left as if they were consecutive.
  const streets = (['x', 'y'] as const).flatMap(axis =>
    range(streetBefore(axis, from[axis]), streetBefore(axis, to[axis]), density).map(index => ({
      axis,
      index,
      at: streetAt(axis, index),
      isWide: isWide(index / density),
    })),
  )
  /** From one crossing to the next, but for those between which there is no street. */
  function lineOf({ axis, index, at }: (typeof streets)[number]): string {
    const [start, end] = [from[across[axis]], to[across[axis]]]
    // Thinned-out streets run through without gaps, with a point every 24 pixels to follow the
    // bend.
    if (density > 1) return path(range(start, end, 24 / scale).map(along => onStreet(axis, at, along)))
    const parts: Spot[][] = [[]]
    for (let block = streetBefore(across[axis], start); streetAt(across[axis], block) < end; block++) {
      const [first, last] = [streetAt(across[axis], block), streetAt(across[axis], block + 1)]
      const ends = [0, 0.33, 0.67, 1].map(part => onStreet(axis, at, first + (last - first) * part))
      // A block without a street opens a new part, so that no stroke bridges the gap. Parts that
      // stay empty are dropped below, since they would leave a bare "M" in the path.
      plan.isStreetThere(axis, index, block) ? parts.at(-1)!.push(...ends) : parts.push([])
    }
    return parts
      .filter(({ length }) => length)
      .map(path)
      .join('')
  }
  const drawStreets = (wanted: boolean) => {
    const lines = streets.filter(({ isWide }) => isWide === wanted).map(lineOf)
    const width = wanted ? Math.max(3.2, 20 * scale) : Math.max(1.2, 11 * scale)
    // The edge is the same line, 1.6 pixels wider and drawn underneath, so 0.8 shows on either
    // side. All edges come before all fills, which keeps crossings open.
    const edge = zoom > 13 || wanted ? stroke(lines, ground.edge, width + 1.6) : ''
    return edge + stroke(lines, wanted ? ground.wide : ground.street, width)
  }

  // Rivers are thinned half as much as streets: at zoom 11 every fourth street but every second
  // river.
  const rivers = range(riverNear(from.y) - 1, riverNear(to.y) + 1, Math.max(1, density / 2)).map(index =>
    path(range(from.x, to.x, Math.max(64, 16 / scale)).map(x => ({ x, y: riverAt(x, index) }))),
  )
  const drawRivers = (colour: string, more: number) => stroke(rivers, colour, Math.max(3, (riverHalf + more) * 2 * scale))

  // ---- Blocks ----

  const blocks = zoom < 12 ? [] : [...plan.blocksIn(from, to)]
  const parks = blocks.filter(({ isPark }) => isPark)
  const built = zoom < 14 ? [] : blocks.filter(({ isPark }) => !isPark)
  // Twelve points, three for each side, so that the outline bends with the streets. The end of a
  // side is left out because the next side starts there.
  const corners = ({ left, right, top, bottom }: Block): Spot[] => {
    const sides = [
      [left, top, right, top],
      [right, top, right, bottom],
      [right, bottom, left, bottom],
      [left, bottom, left, top],
    ]
    return sides.flatMap(([x, y, nextX, nextY]) => [0, 0.33, 0.67].map(part => ({ x: x + (nextX - x) * part, y: y + (nextY - y) * part })))
  }
  const middle = ({ left, right, top, bottom }: Block): Spot => ({ x: (left + right) / 2, y: (top + bottom) / 2 })
  // The chance is asked with the block's indices, so a pond on a tile's edge does not depend on
  // which tile draws it.
  const ponds = parks
    .filter(({ i, j }) => chance(i, j, 11) < 0.4)
    .map(block => {
      const [x, y] = place(middle(block))
      return `<ellipse cx="${x}" cy="${y}" rx="${62 * scale}" ry="${40 * scale}" transform="rotate(${chance(block.i) * 90} ${x} ${y})" fill="${ground.water}"/>`
    })
  const lanes = built.flatMap(block => {
    const { x, y } = middle(block)
    return [
      path([
        { x, y: block.top },
        { x, y },
        { x, y: block.bottom },
      ]),
      path([
        { x: block.left, y },
        { x, y },
        { x: block.right, y },
      ]),
    ]
  })

  const perSide = 6
  // Each block is a grid of 36 cells, counted row by row: cell 8 is column 2 of row 1.
  const houses = (zoom < 15 ? [] : built).flatMap(({ i, j, left, right, top, bottom }) => {
    const [width, height] = [(right - left) / perSide, (bottom - top) / perSide]
    return range(0, perSide ** 2 - 1, 1).map(at => {
      if (chance(i, j, at, 12) < 0.3) return ''
      const [x, y] = [left + (at % perSide) * width, top + Math.floor(at / perSide) * height]
      // Margins as shares of the cell. If both chances are 0.5, a is 0.25 and b 0.26, and in a
      // cell 20 wide the house reaches from 5 to 14.8. Using them crosswise for height varies the
      // shape without further draws.
      const [a, b] = [0.18 + 0.14 * chance(i, j, at, 13), 0.18 + 0.16 * chance(i, j, at, 14)]
      const [west, east, north, south] = [x + width * a, x + width * (1 - b), y + height * b, y + height * (1 - a)]
      return shape([
        { x: west, y: north },
        { x: east, y: north },
        { x: east, y: south },
        { x: west, y: south },
      ])
    })
  })

  // ---- Words ----

  function text(straight: Spot, words: string, kind: keyof typeof ink, size: number, hasDot = false): string {
    const [x, y] = place(straight)
    // The words sit below their dot, or without one are lowered by 4 to centre them on the spot.
    // `Number` is needed, as adding to the string would append digits.
    const label = `<text x="${x}" y="${Number(y) + (hasDot ? 15 : 4)}" font-size="${size}" fill="${ink[kind]}">${escaped(words)}</text>`
    return hasDot ? `<circle cx="${x}" cy="${y}" r="3" fill="${ink[kind]}" stroke-width="1.5"/>${label}` : label
  }

  /** Letters stand upright, one after the other along the street. */
  const streetNames = streets.flatMap(({ axis, index, at, isWide }) => {
    if (zoom < 13 || (zoom < 15 && !isWide)) return []
    // Doubling the distance with each zoom below 16 keeps names equally far apart on screen: 2
    // gaps at zoom 16, 4 at zoom 15.
    const every = Math.max(2, 2 ** (17 - zoom)) * gap
    return range(from[across[axis]], to[across[axis]], every).flatMap(start => {
      const middle = start + (0.28 + 0.1 * chance(index, axis === 'x' ? 3 : 4)) * every
      if (!plan.isStreetThere(axis, index, streetBefore(across[axis], middle))) return []
      const letters = [...plan.nameOf(axis, index, middle)]
      return letters.map((letter, place) => {
        // Letters are 13 pixels apart around the middle, whatever the zoom: the first of four
        // stands 19.5 pixels before it.
        const along = middle + ((place - (letters.length - 1) / 2) * 13) / scale
        return text(onStreet(axis, at, along), letter, 'street', 10.5)
      })
    })
  })

  /** The nearer, the more have a name. */
  function isNamed(kind: Kind, { i, j }: Block, at: number): boolean {
    if (zoom > 16 || kind === 'station' || kind === 'park') return true
    // At zoom 16 every other sight, beginning with the first or second by turns from block to
    // block. `Math.abs` is for negative indices, as -3 % 2 is -1.
    return zoom === 16 ? at % 2 === Math.abs((i + j) % 2) : zoom === 15 && at === 1 && (i + j) % 2 === 0
  }
  const isBesideShop = ({ x, y }: Spot) =>
    plan.shopSpots.some(({ at }) => Math.abs(at.x - x) * scale < 80 && Math.abs(at.y - y) * scale < 24)
  // `index` counts the block's sights before any is filtered out, so hiding one beside a shop does
  // not change which others are named.
  const sights = (zoom < 14 ? [] : blocks).flatMap(block =>
    plan
      .sightsIn(block)
      .filter(({ kind, at }, index) => isNamed(kind, block, index) && !isBesideShop(at))
      .map(({ kind, name, at }) => text(at, name, kind, 11, kind !== 'park')),
  )
  const isNear = ({ x, y }: Spot) => x > from.x && x < to.x && y > from.y && y < to.y
  // The name is cut at the first full-width bracket, which drops an addition such as a branch.
  const businesses = plan.shopSpots
    .filter(({ at }) => zoom > 14 && isNear(at))
    .map(({ shop, at }) => text(at, shop.companyName.replace(/（.*/, ''), 'business', 12, true))

  // Centres are straightened first because `text` bends them again; otherwise they would be bent
  // twice.
  const cities = (zoom > 11 ? [] : cityCenters(shops))
    .map(({ name, ...center }) => ({ name, at: straightened(spotOf(center)) }))
    .filter(({ at }) => isNear(at))
    .map(({ name, at }) => text(at, name, 'business', 14))

  const font = `font-family="system-ui,-apple-system,'PingFang SC','Noto Sans SC','Noto Sans CJK SC',sans-serif"`
  // Later layers cover earlier ones: river banks lie under the water, wide streets over narrow
  // ones, words on top. The white stroke of the last group is painted before the fill and so forms
  // a halo around the letters.
  return svg(
    tileSize,
    tileSize,
    `<rect width="${tileSize}" height="${tileSize}" fill="${ground.block}"/>`,
    `<path d="${houses.join('')}" fill="${ground.house}"/>`,
    `<g fill="none" stroke-linejoin="round">`,
    stroke(lanes, ground.street, 5 * scale),
    `<path d="${parks.map(corners).map(shape).join('')}" fill="${ground.park}"/>`,
    ...ponds,
    drawRivers(ground.park, 16),
    drawRivers(ground.water, 0),
    drawStreets(false),
    drawStreets(true),
    '</g>',
    `<g ${font} text-anchor="middle" stroke="#fff" stroke-width="2.5" stroke-linejoin="round" paint-order="stroke">`,
    ...streetNames,
    ...sights,
    ...businesses,
    ...cities,
    '</g>',
  )
}

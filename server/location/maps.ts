/*
 * Answers map requests from the town plan, the districts and the shops in the state. `answerMaps`
 * tries the kinds of path in turn: SDK scripts, the district script, tiles, route pages, and last
 * the JSON questions, the only ones that wishes can delay or refuse. Points come in as longitude
 * and latitude; they become spots and are straightened before the plan is asked, and what the plan
 * gives is bent before it becomes a point again. Search and address lookup must keep to this same
 * pair of steps, or they disagree about where a sight stands.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as passed } from 'node:timers/promises'
import type { Point } from '@/platform/geolocation'
import type { Address, MapSearchPlace } from '@/platform/mapService'
import type { DistrictAnswer } from '@/services/location/TMapService'
import type { ShopRow } from '../data/shops'
import { bent, pointOf, type Spot, spotOf, straightened, townPlan } from './map/plan'
import { centerOf, districtAt, districtsBelow, districtsOf } from './map/regions'
import { amapSdk, askPlan, slippyMap, tencentSdk } from './map/sdk'
import { drawTile } from './map/tile'
import { wishesOf } from '../request'
import { escaped, send, standInPage } from '../send'
import { kilometres } from '../shops/shop'
import type { State } from '../state'

const metres = (a: Point, b: Point) => {
  const [from, to] = [a, b].map(({ lng, lat }) => ({ longitude: lng, latitude: lat }))
  return Math.round(kilometres(from, to) * 1000)
}

/** Everything that stands within so many metres, shops first: who looks for one means it. */
function placesAround(center: Point, radius: number, word: string, shops: ShopRow[]): MapSearchPlace[] {
  const plan = townPlan(shops)
  const { x, y } = spotOf(center)
  // Measures how long 1000 steps are here and converts the radius: if they are 800 metres, a
  // radius of 2000 becomes 2500 steps.
  const reach = (radius / metres(pointOf({ x, y }), pointOf({ x: x + 1000, y }))) * 1000
  const corner = (side: number): Spot => straightened({ x: x + side * reach, y: y + side * reach })

  // The square is a fifth larger than the radius on each side, since it only gathers candidates;
  // the distance is checked below. `sightsIn` is handed over detached, so it must work without
  // `this`.
  const sights = [...plan.blocksIn(corner(-1.2), corner(1.2))].flatMap(plan.sightsIn).map(({ name, at }) => {
    const { street, streetNumber } = plan.siteOf(at)
    return { name, address: street + streetNumber, location: pointOf(bent(at)) }
  })
  const businesses = shops.map(({ companyName: name, companySite: address, longitude: lng, latitude: lat }) => {
    return { name, address, location: { lng, lat } }
  })
  // An empty word matches everything. The sort is stable, so a shop comes before a sight at the
  // same rounded distance. Districts are looked up last, only for the places that remain.
  return [...businesses, ...sights]
    .filter(({ name, address }) => `${name}${address}`.includes(word))
    .map(place => ({ ...place, distance: metres(center, place.location) }))
    .filter(({ distance }) => distance <= radius)
    .sort((a, b) => a.distance - b.distance)
    .map(place => {
      const { province: pname, city: cityname, name: adname, adcode } = districtAt(place.location, shops)
      return { ...place, pname, cityname, adname, adcode }
    })
}

type Question = (asked: Record<string, string>, state: State) => unknown
/**
 * A missing coordinate becomes NaN, so `places` checks for `lng` before it calls this.
 */
const pointIn = ({ lng, lat }: Record<string, string>): Point => ({ lng: Number(lng), lat: Number(lat) })

export const questions: Record<string, Question> = {
  places(asked, { shops }): MapSearchPlace[] {
    // Values from a query are strings and the defaults partly numbers, hence the `Number` calls
    // below.
    const { word = '', city = '', radius = 9000, size = 10, index = 1 } = asked
    const center = asked.lng ? pointIn(asked) : centerOf(city, shops)
    if (!center) return []
    const found = placesAround(center, Number(radius), word.trim(), shops)
    // Pages count from 1: index 2 with size 10 takes entries 10 to 19. A page past the end is
    // empty.
    const page = found.slice((Number(index) - 1) * Number(size), Number(index) * Number(size))
    // A search of the whole city has no middle.
    return asked.lng ? page : page.map(place => ({ ...place, distance: undefined }))
  },
  address(asked, { shops }): Address {
    const point = pointIn(asked)
    const { province, city, name: district, adcode } = districtAt(point, shops)
    const { street, streetNumber } = townPlan(shops).siteOf(straightened(spotOf(point)))
    // Street and number have to stay the last two parts. The empty one adds nothing to `addr` but
    // holds its place in the list.
    const parts = [province, city, district, '', street, streetNumber]
    return { ...point, adcode, province, city, district, addr: parts.join(''), parts }
  },
  // A list of one point, or an empty list if the name is unknown.
  point: ({ name }, { shops }): Point[] => [centerOf(name, shops) ?? []].flat(),
  districts: ({ city }) => districtsOf(city),
}

/** The SDKs that the client would get from AMap and from Tencent. */
const sdks: Record<string, (callback: string, state: State) => string> = {
  '/maps': (callback, { shops: [{ longitude: lng, latitude: lat }] }) =>
    `${amapSdk}\namapSdk(${callback}, ${JSON.stringify({ lng, lat })})`,
  '/api/gljs': callback => `${tencentSdk}\ntencentSdk(${callback})`,
}

/** Tencent's district service answers by a script, too. */
function childrenOf(code: string): DistrictAnswer {
  // The children form the first list within `result`, so the answer is nested twice even for a
  // single code.
  const children = districtsBelow(code).map(({ adcode: id, name: fullname, lng, lat }) => ({ id, fullname, location: { lng, lat } }))
  return { status: 0, message: '', result: [children] }
}

/** Stands in the place of the providers' web pages that lead the way. */
const routePages: Record<string, (asked: Record<string, string>) => string[]> = {
  // Each piece between the bars gets its own line on the page.
  direction: ({ destination = '' }) => ['百度地图', ...destination.split('|')],
  'uri/v1/routeplan': ({ to, tocoord }) => ['腾讯地图', to, tocoord],
  navigation: ({ to }) => ['高德地图', to],
}
const back = '<button onclick="history.back()" style="font:inherit;padding:10px 20px">返回</button>'
/**
 * The first entry names the provider in the title; the rest are escaped and shown as lines.
 */
const routePage = ([provider, ...goal]: string[]) => standInPage(`${provider}的路线页`, `<p>${goal.map(escaped).join('<br>')}</p>`) + back

/** Whatever a map provider answers in a deployment. */
export async function answerMaps(req: IncomingMessage, res: ServerResponse, path: string, query: string, state: State) {
  const asked = Object.fromEntries(new URLSearchParams(query))
  if (sdks[path]) {
    // The shared parts come first because the SDK's call at the end runs at once. The function
    // around them keeps their names out of the page's global scope.
    const script = [slippyMap, askPlan, sdks[path](JSON.stringify(asked.callback), state)].join('\n')
    return send(req, res, 200, { 'content-type': 'text/javascript; charset=utf-8' }, `(() => {\n${script}\n})()`)
  }
  if (path === '/qqmapapi/ws/district/v1/getchildren') {
    const script = `window[${JSON.stringify(asked.callback)}](${JSON.stringify(childrenOf(asked.id))})`
    return send(req, res, 200, { 'content-type': 'text/javascript; charset=utf-8' }, script)
  }
  const question = path.replace('/maps/', '')
  if (question === 'tile') {
    const [zoom, column, row] = [asked.zoom, asked.column, asked.row].map(Number)
    // Browsers may keep a tile for ten minutes, so a changed shop can appear on the map that much
    // later.
    const headers = { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=600' }
    return send(req, res, 200, headers, drawTile(zoom, column, row, state.shops))
  }
  if (routePages[question]) {
    return send(req, res, 200, { 'content-type': 'text/html; charset=utf-8' }, routePage(routePages[question](asked)))
  }
  const wishes = wishesOf(req, question)
  if (wishes.slow) await passed(wishes.slow)
  // For `refuse` and `fail` the mere presence of the key counts, whatever its value. An unknown
  // question is answered in the same way, with 503 and an empty object, and a delay applies before
  // either.
  const isRefused = !questions[question] || 'refuse' in wishes || 'fail' in wishes
  const answer = isRefused ? {} : questions[question](asked, state)
  send(req, res, isRefused ? 503 : 200, { 'content-type': 'application/json; charset=utf-8' }, JSON.stringify(answer))
}

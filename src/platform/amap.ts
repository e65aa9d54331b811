/*
 * Turns the callback style of AMap's SDK into the promises of `MapService`. `loadAMap` has to
 * finish first, because `amapService` builds on the object that it returns. A query creates its
 * own SDK helper and keeps nothing afterwards; a bad status resolves to `undefined` or a word
 * instead of rejecting. Points go in as pairs and come out as bare `{ lng, lat }` objects. Only
 * `draw` has lasting state: one map, shared by its listeners and the functions it returns.
 */
import type { Point } from './geolocation'
import { type DrawnMap, freeMap, loadSdk, type MapSearchPlace, type MapService } from './mapService'

type Status = 'complete' | 'error' | 'no_data'
/**
 * Longitude comes first; a swapped pair would still satisfy the type.
 */
type Pair = [lng: number, lat: number]
interface AddressComponent {
  adcode: string
  province: string
  city: string
  district: string
  township: string
  street: string
  streetNumber: string
}
type SearchDone = (status: Status, result: { info?: string; poiList?: { pois: MapSearchPlace[] } }) => void
interface District {
  name: string
  districtList?: District[]
}
interface Marker {
  /**
   * The optional field keeps unrelated objects out: TypeScript would accept almost any value for
   * an empty interface.
   */
  readonly isMarker?: true
}

/** As much of AMap's JS API 2.0 as the client uses. */
export interface AMapApi {
  Geolocation: new (options: { enableHighAccuracy: boolean; timeout: number; maximumAge?: number; useNative: boolean }) => {
    getCurrentPosition(done: (status: Status, result: { position?: Point; message?: string; originMessage?: string }) => void): void
  }
  Geocoder: new () => {
    getAddress(
      point: Pair,
      done: (
        status: Status,
        result: { info?: string; regeocode?: { formattedAddress: string; addressComponent: AddressComponent } },
      ) => void,
    ): void
    getLocation(address: string, done: (status: Status, result: { geocodes?: { location: Point }[] }) => void): void
  }
  PlaceSearch: new (options: { pageSize: number; pageIndex: number; city: string; citylimit: boolean; extensions: 'all' }) => {
    search(word: string, done: SearchDone): void
    searchNearBy(word: string, center: Pair, radius: number, done: SearchDone): void
  }
  DistrictSearch: new (options: { level: 'city'; subdistrict: number }) => {
    search(city: string, done: (status: Status, result: { districtList?: District[] }) => void): void
  }
  Map: new (
    box: HTMLElement,
    options: { center: Pair; zoom: number; viewMode: '3D'; resizeEnable: boolean; keyboardEnable: boolean },
  ) => {
    on(event: 'click' | 'dragend', listener: (event: { lnglat: Point }) => void): void
    getCenter(): Point
    getZoom(): number
    setZoomAndCenter(zoom: number, center: Pair, immediately: boolean, duration: number): void
    setBounds(bounds: object, immediately: boolean, margins: [top: number, bottom: number, left: number, right: number]): void
    add(marker: Marker): void
    remove(marker: Marker): void
    destroy(): void
  }
  Bounds: new (southWest: Pair, northEast: Pair) => object
  Marker: new (options: {
    position: Pair
    content: HTMLElement
    anchor: 'bottom-center'
    zIndex: number
    clickable: boolean
    bubble: boolean
  }) => Marker
}

/**
 * The template string below joins these names with commas. A class such as `Geocoder` exists on
 * the SDK's object only if its plugin is named here.
 */
const plugins = ['AMap.Geolocation', 'AMap.Geocoder', 'AMap.CitySearch', 'AMap.PlaceSearch', 'AMap.DistrictSearch']

/**
 * `site` must end in a slash, since `maps` is appended directly. The callback name in the address
 * has to equal the second argument of `loadSdk`. The global is read only after that wait.
 */
export async function loadAMap(site: string, key: string): Promise<AMapApi> {
  await loadSdk(`${site}maps?v=2.0&key=${encodeURIComponent(key)}&plugin=${plugins}&callback=onAMapLoaded`, 'onAMapLoaded')
  return (window as unknown as { AMap: AMapApi }).AMap
}

const pair = ({ lng, lat }: Point): Pair => [lng, lat]
/** AMap's own points carry more than the two numbers. */
const plain = ({ lng, lat }: Point): Point => ({ lng, lat })

export const amapService = (AMap: AMapApi): MapService => ({
  position: ({ isExact, timeout }) =>
    new Promise(resolve => {
      const finder = new AMap.Geolocation({
        enableHighAccuracy: isExact,
        timeout,
        ...(isExact && { maximumAge: 3000 }),
        useNative: true,
      })
      finder.getCurrentPosition((status, { position, message, originMessage }) => {
        // A missing message becomes the text "undefined", which doesn't match, so an unexplained
        // error counts as 'failed'. A 'complete' without a position takes this branch too.
        if (status === 'complete' && position) resolve(plain(position))
        else resolve(/denied/i.test(`${message}${originMessage}`) ? 'refused' : 'failed')
      })
    }),

  addressOf: ({ lng, lat }) =>
    new Promise(resolve =>
      new AMap.Geocoder().getAddress([lng, lat], (status, { info, regeocode }) => {
        if (status !== 'complete' || info !== 'OK' || !regeocode) return resolve(undefined)
        const { adcode, province, city, district, township, street, streetNumber } = regeocode.addressComponent
        // Ordered from the largest area to the house number; empty parts stay in, so an index
        // keeps its meaning.
        const parts = [province, city, district, township, street, streetNumber]
        resolve({ adcode, province, city, district, addr: regeocode.formattedAddress, lng, lat, parts })
      }),
    ),

  pointOf: name =>
    new Promise(resolve =>
      new AMap.Geocoder().getLocation(name, (status, { geocodes: [first] = [] }) => {
        // `first` is undefined for an empty or absent list. The check of `lng` fails then, and
        // `first.location.lat` is never reached.
        const isFound = status === 'complete' && Number.isFinite(first?.location?.lng) && Number.isFinite(first.location.lat)
        resolve(isFound ? plain(first.location) : undefined)
      }),
    ),

  places: ({ word, around, city, size, index }) =>
    new Promise(resolve => {
      // Without `extensions: 'all'` a place has no city and no district.
      const finder = new AMap.PlaceSearch({ pageSize: size, pageIndex: index, city, citylimit: true, extensions: 'all' })
      const done: SearchDone = (status, { info, poiList }) => {
        // `undefined` means that the search failed, while 'no_data' gives an empty list, so a
        // caller can tell the two apart.
        if (status === 'error') return resolve(undefined)
        const found = status === 'complete' && info === 'OK' ? (poiList?.pois ?? []) : []
        resolve(
          found.map(({ name, address, pname, cityname, adname, adcode, distance, location }) => {
            return { name, address, pname, cityname, adname, adcode, distance, location: plain(location) }
          }),
        )
      }
      // A blank word, even "  ", lists what lies around the point; any other word searches the
      // city and ignores `around`.
      word.trim() ? finder.search(word, done) : finder.searchNearBy('', pair(around), 2000, done)
    }),

  // `subdistrict: 1` asks for one level below the city, whose names are the result. Only the first
  // match counts. Unlike in `places`, 'no_data' gives `undefined` here.
  districts: city =>
    new Promise(resolve =>
      new AMap.DistrictSearch({ level: 'city', subdistrict: 1 }).search(city, (status, { districtList: [found] = [] }) =>
        resolve(status === 'complete' ? (found?.districtList ?? []).map(({ name }) => name) : undefined),
      ),
    ),

  draw(box, { center, zoom }, { tapped, dragged }): DrawnMap {
    const map = new AMap.Map(box, { center: pair(center), zoom, viewMode: '3D', resizeEnable: true, keyboardEnable: false })
    map.on('click', ({ lnglat }) => tapped(plain(lnglat)))
    // The centre is read from the map, as `lnglat` of the event needn't be the centre.
    map.on('dragend', () => dragged(plain(map.getCenter())))
    return {
      look: () => ({ center: plain(map.getCenter()), zoom: map.getZoom() }),
      show: ({ center, zoom }) => map.setZoomAndCenter(zoom, pair(center), false, 300),
      fit(points, { top, right, bottom, left }) {
        const [lngs, lats] = [points.map(({ lng }) => lng), points.map(({ lat }) => lat)]
        // The smallest box around the points: (120, 30) and (121, 29) give the corners [120, 29]
        // and [121, 30]. At least one point is needed, because `Math.min()` of nothing is
        // Infinity.
        const bounds = new AMap.Bounds([Math.min(...lngs), Math.min(...lats)], [Math.max(...lngs), Math.max(...lats)])
        // AMap wants top, bottom, left, right, not the clockwise order in which the margins
        // arrive.
        map.setBounds(bounds, false, [top, bottom, left, right])
      },
      mark(content, at, zIndex) {
        // Taps go through the marker to the map below.
        const marker = new AMap.Marker({ position: pair(at), content, anchor: 'bottom-center', zIndex, clickable: false, bubble: true })
        map.add(marker)
        // The caller must keep this function: it is the only handle by which this marker can be
        // taken off singly.
        return () => map.remove(marker)
      },
      destroy: () => freeMap(map, box, '高德地图销毁异常:'),
    }
  },
})

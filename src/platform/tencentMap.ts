/*
 * Turns Tencent's map SDK into a `MapService` whose points go in and come out as plain `lng`/`lat`
 * pairs. `loadTMap` has to finish first, as `tencentService` builds everything from the API object
 * it returns. The lookups create a service object per call and answer undefined when Tencent's
 * status is not 0, so callers can tell a failure from an empty list. `draw` keeps one map, on
 * which all the functions it returns work until `destroy` frees it.
 */
import { ownPosition, type Point } from './geolocation'
import { type DrawnMap, freeMap, loadSdk, type MapService } from './mapService'

interface Address {
  address: string
  location: Point
  ad_info: { adcode: string; province: string; city: string; district: string }
  address_component: { province: string; city: string; district: string; street: string; street_number: string }
}
interface Found {
  title: string
  address: string
  location: Point
  ad_info: Address['ad_info']
  _distance?: number
}
interface District {
  id: string
  fullname: string
}
/**
 * The mark is optional, so the compiler also takes a plain `Point` here. Only the `latLng` calls
 * below see to it that the SDK gets objects of its own class.
 */
type LatLng = Point & { readonly isLatLng?: true }
interface Surroundings {
  center: LatLng
  radius: number
  orderby: '_distance'
  pageIndex: number
}
type SearchAnswer = Promise<{ status: number; data?: Found[] }>
type DistrictAnswer = Promise<{ status: number; result?: District[][] }>

interface TencentMap {
  on(event: 'click' | 'dragend', listener: (event: { latLng: LatLng }) => void): void
  getCenter(): LatLng
  getZoom(): number
  easeTo(look: { center: LatLng; zoom: number }, options: { duration: number }): void
  fitBounds(bounds: object, options: { padding: Record<'top' | 'right' | 'bottom' | 'left', number> }): void
  projectToContainer(at: LatLng): { getX(): number; getY(): number }
  destroy(): void
}

/** As much of the Tencent map's GL API as the client uses. */
export interface TMapApi {
  /**
   * Latitude comes first here, the reverse of the order that gcoord uses.
   */
  LatLng: new (lat: number, lng: number) => LatLng
  LatLngBounds: new () => { extend(at: LatLng): object }
  Map: new (box: HTMLElement, options: { center: LatLng; zoom: number; viewMode: '3D'; showControl: boolean }) => TencentMap
  /** A class to extend. The map calls these four methods: they create the element, and move it whenever the map has moved. */
  DOMOverlay: new (options: { map: TencentMap }) => {
    onInit(): void
    createDOM(): HTMLElement
    updateDOM(): void
    onDestroy(): void
    setMap(map: null): void
  }
  service: {
    Geocoder: new () => {
      getAddress(query: { location: LatLng }): Promise<{ status: number; result?: Address }>
      getLocation(query: { address: string }): Promise<{ status: number; result?: { location: Point } }>
    }
    Search: new (options: { pageSize: number }) => {
      searchNearby(query: Surroundings & { keyword: string }): SearchAnswer
      explore(query: Surroundings): SearchAnswer
    }
    District: new () => {
      search(query: { keyword: string }): DistrictAnswer
      getChildren(query: { id: string }): DistrictAnswer
    }
  }
}

export async function loadTMap(site: string, key: string): Promise<TMapApi> {
  // The callback's name stands in this query and again in the call of `loadSdk`, so both have to
  // change together.
  const query = `v=1.exp&libraries=tools,service&key=${encodeURIComponent(key)}&callback=onMapCallback`
  await loadSdk(`${site}api/gljs?${query}`, 'onMapCallback')
  return (window as unknown as { TMap: TMapApi }).TMap
}

/** Tencent's own points carry more than the two numbers. */
const plain = ({ lng, lat }: Point): Point => ({ lng, lat })

export function tencentService(TMap: TMapApi): MapService {
  const latLng = ({ lng, lat }: Point) => new TMap.LatLng(lat, lng)
  return {
    async position(options) {
      const fix = await ownPosition(options)
      if (typeof fix === 'string') return fix
      // Loaded only once there is a position, so a refusal costs no download. Devices report WGS84
      // while the map draws in GCJ02; unconverted, the point would be some hundred metres off in
      // mainland China.
      const { default: gcoord } = await import('gcoord')
      const [lng, lat] = gcoord.transform([fix.lng, fix.lat], gcoord.WGS84, gcoord.GCJ02)
      return { lng, lat }
    },

    async addressOf(point) {
      const { status, result } = await new TMap.service.Geocoder().getAddress({ location: latLng(point) })
      if (status !== 0 || !result) return undefined
      const { adcode, province, city, district } = result.ad_info
      // `area` keeps what is left after the street and its number are taken out, so that `parts`
      // can run from the province down to the house number.
      const { street, street_number, ...area } = result.address_component
      const parts = [area.province, area.city, area.district, street, street_number]
      // The coordinates are those of the answer, which need not equal the `point` that was asked
      // for.
      return { adcode, province, city, district, addr: result.address, ...plain(result.location), parts }
    },

    async pointOf(address) {
      const { status, result } = await new TMap.service.Geocoder().getLocation({ address })
      return status === 0 && result?.location ? plain(result.location) : undefined
    },

    async places({ word, around, size, index }) {
      const finder = new TMap.service.Search({ pageSize: size })
      const near = { center: latLng(around), radius: 800, orderby: '_distance', pageIndex: index } as const
      // A word of blanks counts as none and lists what is nearby. Status 0 without `data` gives an
      // empty list, not a failure.
      const { status, data = [] } = await (word.trim() ? finder.searchNearby({ keyword: word, ...near }) : finder.explore(near))
      if (status !== 0) return undefined
      return data.map(({ title, address, ad_info, _distance, location }) => ({
        name: title,
        address,
        pname: ad_info.province,
        cityname: ad_info.city,
        adname: ad_info.district,
        adcode: ad_info.adcode,
        distance: _distance,
        location: plain(location),
      }))
    },

    async districts(keyword) {
      const service = new TMap.service.District()
      const city = await service.search({ keyword })
      // Only the first match of the first list counts. Its id is needed to ask for the children in
      // a second request.
      const id = city.result?.[0]?.[0]?.id
      if (city.status !== 0 || !id) return undefined
      const { status, result } = await service.getChildren({ id })
      // A place without children gives an empty list, a failed request undefined.
      return status === 0 ? (result?.[0] ?? []).map(({ fullname }) => fullname) : undefined
    },

    draw(box, { center, zoom }, { tapped, dragged }): DrawnMap {
      const map = new TMap.Map(box, { center: latLng(center), zoom, viewMode: '3D', showControl: false })
      // Inside this listener `latLng` is the event's point and hides the converter of the same
      // name.
      map.on('click', ({ latLng }) => tapped(plain(latLng)))
      map.on('dragend', () => dragged(plain(map.getCenter())))
      return {
        look: () => ({ center: plain(map.getCenter()), zoom: map.getZoom() }),
        show: ({ center, zoom }) => map.easeTo({ center: latLng(center), zoom }, { duration: 300 }),
        fit(points, padding) {
          const bounds = new TMap.LatLngBounds()
          // What `extend` returns is dropped: the code relies on `bounds` itself growing with each
          // point.
          points.forEach(point => bounds.extend(latLng(point)))
          map.fitBounds(bounds, { padding })
        },
        mark(element, at, layer) {
          // Declared anew for each mark, so that its methods reach `element`, `at` and `layer` by
          // closure. Fields of the subclass would still be unset if the base constructor called a
          // method.
          class Mark extends TMap.DOMOverlay {
            override onInit() {}
            override onDestroy() {}
            override createDOM() {
              Object.assign(element.style, { position: 'absolute', top: 0, left: 0, zIndex: layer })
              return element
            }
            override updateDOM() {
              const pixel = map.projectToContainer(latLng(at))
              // The second shift puts the middle of the element's bottom edge on the point. At
              // pixel (200, 120) an element of 40 by 50 px gets its left edge at 180 and its top
              // at 70.
              element.style.transform = `translate(${pixel.getX()}px, ${pixel.getY()}px) translate(-50%, -100%)`
            }
          }
          const mark = new Mark({ map })
          return () => mark.setMap(null)
        },
        destroy: () => freeMap(map, box, '腾讯地图销毁异常:'),
      }
    },
  }
}

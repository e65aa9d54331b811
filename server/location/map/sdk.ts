/*
 * Gives a page the two map interfaces it knows from providers, both built on one map and on
 * questions to the local server. `slippyMap` keeps a centre and a zoom; gestures and callers
 * change them through `look`, which redraws the tiles and then lets the laid elements follow.
 * `amapSdk` and `tencentSdk` translate their own argument orders and answer shapes to those of
 * `slippyMap` and `askPlan`, put the result on `window` and then call the callback by its name.
 * The imports are types alone, as nothing imported would reach the page.
 */
import type { AMapApi } from '@/platform/amap'
import type { Point } from '@/platform/geolocation'
import type { Address, MapEvents, MapLook, MapSearchPlace, Margins } from '@/platform/mapService'
import type { TMapApi } from '@/platform/tencentMap'

/**
 * The map SDKs of the local run. Each of these functions is sent to the page as its text, in the place of a provider's script, so they may
 * use one another and nothing else.
 */

/** A map that is dragged, pinched and zoomed. The local server draws its tiles. */
export function slippyMap(box: HTMLElement, start: MapLook, { tapped, dragged }: MapEvents) {
  // The width of a tile in pixels at its own zoom. At zoom 16 the world is 256 * 2^16 pixels wide,
  // which makes 32768 columns.
  const side = 512
  const [tiles, marks] = [document.createElement('div'), document.createElement('div')]
  // Without `touchAction: none` the browser would take a drag for scrolling and cancel the
  // pointer.
  Object.assign(box.style, { overflow: 'hidden', touchAction: 'none', userSelect: 'none', cursor: 'grab' })
  box.append(tiles, marks)

  // The whole world is one square with sides of 1.
  const toSquare = ({ lng, lat }: Point) => ({
    x: (lng + 180) / 360,
    y: 0.5 - Math.log(Math.tan(Math.PI / 4 + (lat * Math.PI) / 360)) / (2 * Math.PI),
  })
  // The inverse of `toSquare`.
  const toPoint = (x: number, y: number): Point => ({
    lng: x * 360 - 180,
    lat: (Math.atan(Math.exp((0.5 - y) * 2 * Math.PI)) * 360) / Math.PI - 90,
  })
  // The centre in the square and a zoom that may be a fraction. Only `look` replaces it, so the
  // limits of the zoom hold after any change.
  let view = { ...toSquare(start.center), zoom: start.zoom }
  // The width of the whole world at the present zoom. It turns lengths in the square into pixels
  // and back.
  const pixels = () => 256 * 2 ** view.zoom
  const center = () => toPoint(view.x, view.y)
  // From a place on earth to pixels of the box, counted from its upper left corner; `pointAt` goes
  // the other way.
  const project = (at: Point) => {
    const { x, y } = toSquare(at)
    return new DOMPoint((x - view.x) * pixels() + box.clientWidth / 2, (y - view.y) * pixels() + box.clientHeight / 2)
  }
  const pointAt = (x: number, y: number) =>
    toPoint(view.x + (x - box.clientWidth / 2) / pixels(), view.y + (y - box.clientHeight / 2) / pixels())

  // ---- Drawing ----

  const images = new Map<string, HTMLImageElement>()
  const followers = new Set<() => void>()
  // Asks for the tiles that the box touches, moves those it has and drops the ones no longer
  // needed. It can be called at any time, as it works from `view` and the size of the box alone.
  function draw() {
    const { clientWidth: width, clientHeight: height } = box
    const [left, top] = [view.x * pixels() - width / 2, view.y * pixels() - height / 2]
    const level = Math.round(view.zoom)
    // Tiles exist for whole zooms only and are stretched in between. At 16.4 those of level 16 are
    // about 676 pixels wide, at 16.6 those of level 17 about 388.
    const size = side * 2 ** (view.zoom - level)
    const wanted = new Set<string>()
    for (let column = Math.floor(left / size); column * size < left + width; column++)
      for (let row = Math.floor(top / size); row * size < top + height; row++) {
        // Both the query of the tile and its key in `images`, from which the numbers are read back
        // below.
        const name = `zoom=${level}&column=${column}&row=${row}`
        wanted.add(name)
        if (images.has(name)) continue
        const image = new Image()
        image.src = `/maps/tile?${name}`
        image.alt = ''
        image.draggable = false
        // Drawing again after a tile has loaded is what removes the old ones once the last of the
        // new is there.
        image.onload = draw
        images.set(name, image)
        tiles.append(image)
      }
    // Those of another zoom stay below until the new ones are there.
    const isComplete = [...wanted].every(name => images.get(name)!.complete)
    for (const [name, image] of images) {
      const [zoom, column, row] = name.match(/-?\d+/g)!.map(Number)
      // An old tile is measured by its own zoom: one of level 15 is 1024 pixels wide when the view
      // is at 16, and so still covers its own ground.
      const size = side * 2 ** (view.zoom - zoom)
      if (wanted.has(name) || !isComplete) {
        // Half a pixel more hides the seams between neighbours. Wanted tiles lie above those that
        // are only kept until they are covered.
        const style = { position: 'absolute', left: 0, top: 0, width: `${size + 0.5}px`, zIndex: Number(wanted.has(name)) }
        Object.assign(image.style, style, { transform: `translate(${column * size - left}px, ${row * size - top}px)` })
      } else {
        image.remove()
        images.delete(name)
      }
    }
    // Last, so that marks are placed by the same view as the tiles.
    followers.forEach(follow => follow())
  }
  function look(next: Partial<typeof view>) {
    view = { ...view, ...next }
    // Limited here for all callers, who may pass a zoom that is too large or even infinite.
    view.zoom = Math.min(18, Math.max(5, view.zoom))
    draw()
  }
  /** What lies at a place of the box stays there. */
  function zoomAt(x: number, y: number, zoom: number) {
    // The place is measured before and after the zoom, and the difference is given back to the
    // centre. If the limit stops the zoom, both are equal and nothing moves.
    const before = toSquare(pointAt(x, y))
    look({ zoom })
    const after = toSquare(pointAt(x, y))
    look({ x: view.x + before.x - after.x, y: view.y + before.y - after.y })
  }

  // ---- Fingers, mouse and wheel ----

  const fingers = new Map<number, { x: number; y: number }>()
  // How far the fingers have moved, in pixels, since the first one came down. Below 6 it counts as
  // a tap, from 6 on as a drag.
  let way = 0
  const inBox = ({ clientX, clientY }: MouseEvent) => {
    const { left, top } = box.getBoundingClientRect()
    return { x: clientX - left, y: clientY - top }
  }
  // The middle of the first two fingers and the distance between them. A single finger counts as
  // both, which makes the width 0. At least one has to be down.
  const grip = () => {
    const [a, b = a] = [...fingers.values()]
    return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, width: Math.hypot(a.x - b.x, a.y - b.y) }
  }
  box.onpointerdown = event => {
    // Only the first finger starts a new gesture. A second one must not turn a drag back into a
    // tap.
    if (!fingers.size) way = 0
    fingers.set(event.pointerId, inBox(event))
    // Moves and the release still arrive when the finger leaves the box.
    box.setPointerCapture(event.pointerId)
  }
  box.onpointermove = event => {
    if (!fingers.has(event.pointerId)) return
    // The grip is taken before and after this finger's new place is stored, so that one handler
    // serves dragging and pinching.
    const before = grip()
    fingers.set(event.pointerId, inBox(event))
    const after = grip()
    way += Math.hypot(after.x - before.x, after.y - before.y) + Math.abs(after.width - before.width)
    if (way < 6) return
    // The centre goes against the finger, so the ground stays under it.
    look({ x: view.x - (after.x - before.x) / pixels(), y: view.y - (after.y - before.y) / pixels() })
    // Twice the distance is one zoom level: from 100 to 200 pixels adds 1. With one finger both
    // widths are 0 and this is skipped.
    if (before.width && after.width) zoomAt(after.x, after.y, view.zoom + Math.log2(after.width / before.width))
  }
  box.onpointerup = box.onpointercancel = event => {
    // Reported once, when the last finger is lifted. `delete` is false for a pointer that never
    // went down here.
    if (fingers.delete(event.pointerId) && !fingers.size && way >= 6) dragged(center())
  }
  box.onclick = event => {
    const { x, y } = inBox(event)
    // The click comes after the pointer is released, and `way` still holds the length of that
    // gesture, so a drag does not end in a tap.
    if (way < 6) tapped(pointAt(x, y))
  }
  box.ondblclick = event => zoomAt(inBox(event).x, inBox(event).y, view.zoom + 1)
  box.onwheel = event => {
    // Keeps the page from scrolling along. A turn of 250 is one zoom level, and turning up comes
    // closer.
    event.preventDefault()
    zoomAt(inBox(event).x, inBox(event).y, view.zoom - event.deltaY / 250)
  }

  // An observer also reports when it starts to observe, and that gives the first drawing.
  const sizes = new ResizeObserver(draw)
  sizes.observe(box)

  return {
    project,
    look: (): MapLook => ({ center: center(), zoom: view.zoom }),
    show: ({ center, zoom }: MapLook) => look({ ...toSquare(center), zoom }),
    // Chooses the view in which all points lie within the margins.
    fit(points: readonly Point[], { top, right, bottom, left }: Margins) {
      const squares = points.map(toSquare)
      const [xs, ys] = [squares.map(({ x }) => x), squares.map(({ y }) => y)]
      const [west, east, north, south] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)]
      const [width, height] = [box.clientWidth - left - right, box.clientHeight - top - bottom]
      // The tighter direction decides. A span of 1/1024 of the world in 512 free pixels gives
      // log2(512 * 1024 / 256) = 11. A single point has no span and gives infinity, which `look`
      // cuts to 18. The 1 keeps the logarithm finite when the margins fill the box.
      const zoom = Math.log2(Math.min(Math.max(width, 1) / (east - west), Math.max(height, 1) / (south - north)) / 256)
      look({ zoom })
      // In a second step, since `pixels()` must already know the zoom as limited. Unequal margins
      // move the centre by half their difference: 100 more on the right puts the points 50 pixels
      // left of the middle.
      look({ x: (west + east) / 2 + (right - left) / 2 / pixels(), y: (north + south) / 2 + (bottom - top) / 2 / pixels() })
    },
    /** Lays an element on the map. `follow` puts it in its place whenever the map has moved. */
    lay(element: HTMLElement, follow: () => void) {
      marks.append(element)
      followers.add(follow)
      // Placed at once, without waiting for the next move. The function returned takes the element
      // away again.
      follow()
      return () => {
        followers.delete(follow)
        element.remove()
      }
    },
    destroy() {
      sizes.disconnect()
      box.replaceChildren()
    },
  }
}

/** Asks the local server what lies where. */
export async function askPlan<Answer>(question: string, details: Record<string, string | number>): Promise<Answer> {
  const response = await fetch(`/maps/${question}?${new URLSearchParams(details as Record<string, string>)}`)
  // `fetch` does not fail on an error status by itself. Thrown here, it reaches the error branches
  // of the callers.
  if (!response.ok) throw new Error(response.statusText)
  return response.json()
}

export function amapSdk(callback: string, home: Point) {
  type Api<Name extends keyof AMapApi> = InstanceType<AMapApi[Name]>
  const point = ([lng, lat]: number[]): Point => ({ lng, lat })
  // The order here is top, bottom, left, right, not the one of CSS.
  const margins = ([top, bottom, left, right]: number[]): Margins => ({ top, right, bottom, left })

  const AMap = {
    /** A browser that may say where it is, but does not know it, is at home, as a real service would go by the network's address. */
    Geolocation: class {
      constructor(private options: PositionOptions) {}
      getCurrentPosition: Api<'Geolocation'>['getCurrentPosition'] = done =>
        navigator.geolocation.getCurrentPosition(
          ({ coords }) => done('complete', { position: { lng: coords.longitude, lat: coords.latitude } }),
          ({ code, message }) => (code === 1 ? done('error', { message }) : done('complete', { position: home })),
          this.options,
        )
    },
    Geocoder: class {
      getAddress: Api<'Geocoder'>['getAddress'] = ([lng, lat], done) =>
        askPlan<Address>('address', { lng, lat }).then(
          ({ addr, parts: [province, city, district, township, street, streetNumber], adcode }) => {
            // The names follow the order of `parts`.
            const addressComponent = { province, city, district, township, street, streetNumber, adcode }
            done('complete', { info: 'OK', regeocode: { formattedAddress: addr, addressComponent } })
          },
          () => done('error', {}),
        )
      getLocation: Api<'Geocoder'>['getLocation'] = (name, done) =>
        askPlan<Point[]>('point', { name }).then(
          found => done(found.length ? 'complete' : 'no_data', { geocodes: found.map(location => ({ location })) }),
          () => done('error', {}),
        )
    },
    PlaceSearch: class {
      constructor(private options: { pageSize: number; pageIndex: number; city: string }) {}
      search: Api<'PlaceSearch'>['search'] = (word, done) => this.find({ word }, done)
      searchNearBy: Api<'PlaceSearch'>['searchNearBy'] = (word, [lng, lat], radius, done) => this.find({ word, lng, lat, radius }, done)
      /**
       * Both searches end here. The one nearby adds a place and a radius; size, page and city come
       * from the options of the constructor.
       */
      find(wanted: Record<string, string | number>, done: Parameters<Api<'PlaceSearch'>['search']>[1]) {
        const { pageSize: size, pageIndex: index, city } = this.options
        askPlan<MapSearchPlace[]>('places', { ...wanted, city, size, index }).then(
          pois => done(pois.length ? 'complete' : 'no_data', { info: 'OK', poiList: { pois } }),
          () => done('error', {}),
        )
      }
    },
    DistrictSearch: class {
      search: Api<'DistrictSearch'>['search'] = (city, done) =>
        askPlan<{ name: string }[]>('districts', { city }).then(
          districtList => done('complete', { districtList: [{ name: city, districtList }] }),
          () => done('error', {}),
        )
    },
    // A plain function rather than an arrow, since it is called with `new`; the object it returns
    // then takes the place of `this`.
    Map: function (box: HTMLElement, { center, zoom }: { center: number[]; zoom: number }): Api<'Map'> {
      // One listener for each event: a later one replaces the earlier. Without one, the event is
      // dropped.
      const listeners: Record<string, (event: { lnglat: Point }) => void> = {}
      const map = slippyMap(
        box,
        { center: point(center), zoom },
        { tapped: lnglat => listeners.click?.({ lnglat }), dragged: lnglat => listeners.dragend?.({ lnglat }) },
      )
      // Holds for each marker the function that takes it off the map.
      const marks = new Map<object, () => void>()
      return {
        on: (event, listener) => void (listeners[event] = listener),
        getCenter: () => map.look().center,
        getZoom: () => map.look().zoom,
        setZoomAndCenter: (zoom, center) => map.show({ center: point(center), zoom }),
        setBounds: (bounds, _, clear) => map.fit(bounds as Point[], margins(clear)),
        add(marker) {
          const { position, content, zIndex } = marker as { position: number[]; content: HTMLElement; zIndex: number }
          Object.assign(content.style, { position: 'absolute', left: 0, top: 0, zIndex })
          const follow = () => {
            const { x, y } = map.project(point(position))
            // The second shift depends on the size of the element: half its width to the left and
            // its whole height up, so that the middle of its lower edge points at the place.
            content.style.transform = `translate(${x}px, ${y}px) translate(-50%, -100%)`
          }
          marks.set(marker, map.lay(content, follow))
        },
        remove: marker => marks.get(marker)?.(),
        destroy: map.destroy,
      }
    },
    // Two corners are enough, as `fit` looks only for the outermost values.
    Bounds: function (...corners: number[][]) {
      return corners.map(point)
    },
    // The options themselves are the marker, so `add` can read them and `remove` finds the same
    // object again.
    Marker: function (options: object) {
      return options
    },
  }
  // Set before the callback, which may use it at once.
  Object.assign(window, { AMap: AMap as unknown as AMapApi })
  ;(window as unknown as Record<string, () => void>)[callback]()
}

export function tencentSdk(callback: string) {
  type Api<Name extends keyof TMapApi> = TMapApi[Name] extends new (...given: never[]) => infer Instance ? Instance : never
  type Service<Name extends keyof TMapApi['service']> = InstanceType<TMapApi['service'][Name]>

  // The gap in the list skips the township, which has no field here.
  const addressOf = ({ addr, parts: [province, city, district, , street, street_number], adcode, lng, lat }: Address) => ({
    address: addr,
    location: { lng, lat },
    ad_info: { adcode, province, city, district },
    address_component: { province, city, district, street, street_number },
  })
  // Used by both searches below; an empty list is still status 0.
  const found = (places: MapSearchPlace[]) => ({
    status: 0,
    data: places.map(({ name, address, pname, cityname, adname, adcode, distance, location }) => ({
      title: name,
      address,
      ad_info: { province: pname, city: cityname, district: adname, adcode },
      _distance: distance,
      location,
    })),
  })
  const TMap = {
    // Latitude comes first here, the other way round than in the arrays of `amapSdk`.
    LatLng: function (lat: number, lng: number): Point {
      return { lat, lng }
    },
    LatLngBounds: class {
      points: Point[] = []
      extend = (at: Point) => this.points.push(at)
    },
    // `lay` goes beyond the provider's interface: `DOMOverlay` needs it to put its element on the
    // map.
    Map: function (box: HTMLElement, look: MapLook): Api<'Map'> & Pick<ReturnType<typeof slippyMap>, 'lay'> {
      const listeners: Record<string, (event: { latLng: Point }) => void> = {}
      const map = slippyMap(box, look, {
        tapped: latLng => listeners.click?.({ latLng }),
        dragged: latLng => listeners.dragend?.({ latLng }),
      })
      return {
        lay: map.lay,
        on: (event, listener) => void (listeners[event] = listener),
        getCenter: () => map.look().center,
        getZoom: () => map.look().zoom,
        easeTo: map.show,
        fitBounds: (bounds, { padding }) => map.fit((bounds as { points: Point[] }).points, padding),
        // The pixels are wrapped in getters, as callers of this interface expect.
        projectToContainer(at) {
          const { x, y } = map.project(at)
          return { getX: () => x, getY: () => y }
        },
        destroy: map.destroy,
      }
    },
    DOMOverlay: class {
      takeAway: () => void
      constructor({ map }: { map: Pick<ReturnType<typeof slippyMap>, 'lay'> }) {
        // Both come from the class that extends this one and run during this constructor, when
        // that class has not set its own fields yet. They are called without `this`.
        const { createDOM, updateDOM } = this as unknown as Api<'DOMOverlay'>
        this.takeAway = map.lay(createDOM(), updateDOM)
      }
      /**
       * Whatever is passed, the overlay is taken away.
       */
      setMap = () => this.takeAway()
    },
    service: {
      Geocoder: class {
        getAddress: Service<'Geocoder'>['getAddress'] = async ({ location: { lng, lat } }) => ({
          status: 0,
          result: addressOf(await askPlan('address', { lng, lat })),
        })
        getLocation: Service<'Geocoder'>['getLocation'] = async ({ address: name }) => {
          const [location] = await askPlan<Point[]>('point', { name })
          // Only the first place found counts; without one there is a status other than 0 and no
          // result.
          return location ? { status: 0, result: { location } } : { status: 347 }
        }
      },
      Search: class {
        constructor(private options: { pageSize: number }) {}
        /**
         * A search without a word; the page comes with each call, its size from the constructor.
         */
        explore: Service<'Search'>['explore'] = ({ center: { lng, lat }, radius, pageIndex: index }) =>
          askPlan<MapSearchPlace[]>('places', { lng, lat, radius, size: this.options.pageSize, index }).then(found)
        searchNearby: Service<'Search'>['searchNearby'] = ({ keyword: word, center: { lng, lat }, radius, pageIndex: index }) =>
          askPlan<MapSearchPlace[]>('places', { word, lng, lat, radius, size: this.options.pageSize, index }).then(found)
      },
      District: class {
        /**
         * Asks nobody: the word itself becomes the id, so `getChildren` receives the name of the
         * city, which is what the question for districts needs.
         */
        search: Service<'District'>['search'] = async ({ keyword }) => ({ status: 0, result: [[{ id: keyword, fullname: keyword }]] })
        getChildren: Service<'District'>['getChildren'] = async ({ id: city }) => {
          const districts = await askPlan<{ name: string; adcode: string }[]>('districts', { city })
          return { status: 0, result: [districts.map(({ name, adcode }) => ({ id: adcode, fullname: name }))] }
        }
      },
    },
  }
  // Here too the callback has to come after the assignment.
  Object.assign(window, { TMap: TMap as unknown as TMapApi })
  ;(window as unknown as Record<string, () => void>)[callback]()
}

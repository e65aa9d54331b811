import type { Fix, FixOptions, Point } from './geolocation'

export interface Address extends Point {
  adcode: string
  province: string
  /** Empty in a municipality, and in a county-level city that belongs to no other. */
  city: string
  district: string
  /** The whole address in one line. */
  addr: string
  /** The parts of the address, from the province to the street number, as far as they are known. */
  parts: string[]
}

/** A place that a search has found. */
export interface MapSearchPlace {
  name: string
  address: string
  pname: string
  cityname: string
  adname: string
  adcode: string
  /** The distance from the middle of the search in metres, if it has a middle. */
  distance?: number
  location: Point
}

/** A search for places by a word, or without one for all places around a point. */
export interface PlaceSearch {
  word: string
  around: Point
  city: string
  size: number
  /** The page, counted from 1. */
  index: number
}

export interface MapLook {
  center: Point
  zoom: number
}
/** The room in px that stays free at the edges. */
export type Margins = Record<'top' | 'right' | 'bottom' | 'left', number>
export interface MapEvents {
  tapped(point: Point): void
  dragged(center: Point): void
}

export interface DrawnMap {
  look(): MapLook
  show(look: MapLook): void
  fit(points: readonly Point[], margins: Margins): void
  /** Puts an element on a point, with the middle of its lower edge. A higher layer covers a lower one. The returned function removes it. */
  mark(element: HTMLElement, at: Point, layer: number): () => void
  destroy(): void
}

/**
 * What the client needs of a map provider. Undefined means that the provider has not answered; a search without results is an empty list.
 */
export interface MapService {
  position(options: FixOptions): Promise<Fix>
  addressOf(point: Point): Promise<Address | undefined>
  /** The position of a city or an address. */
  pointOf(name: string): Promise<Point | undefined>
  places(search: PlaceSearch): Promise<MapSearchPlace[] | undefined>
  districts(city: string): Promise<string[] | undefined>
  draw(box: HTMLElement, look: MapLook, events: MapEvents): DrawnMap
}

/** Frees the drawing contexts of a map that is removed. Phones have only a few, and the next map would lack them. */
export function freeMap(map: { destroy(): void }, box: HTMLElement, warning: string) {
  const canvases = [...box.querySelectorAll('canvas')]
  try {
    map.destroy()
    for (const canvas of canvases) {
      const context = (canvas.getContext('webgl') ?? canvas.getContext('experimental-webgl')) as WebGLRenderingContext | null
      context?.getExtension('WEBGL_lose_context')?.loseContext()
      canvas.remove()
    }
  } catch (failure) {
    console.warn(warning, failure instanceof Error ? failure.message : failure)
  }
}

/** After so many ms a provider won't answer any more. */
const patience = 20_000

function addScript(address: string, failed: (reason: Error) => void): HTMLScriptElement {
  const script = document.createElement('script')
  const give = (reason: string) => {
    script.remove()
    failed(new Error(reason))
  }
  script.src = address
  script.onerror = () => give('script cannot be loaded')
  setTimeout(() => give('script does not answer'), patience)
  document.head.append(script)
  return script
}

/** Loads an SDK that calls a function of the page once it is ready. */
export const loadSdk = (address: string, callback: string) =>
  new Promise<void>((resolve, reject) => {
    Object.assign(window, { [callback]: () => resolve() })
    addScript(address, reject)
  })

const waiting = new WeakMap<Element, (answer: unknown) => void>()

/**
 * Asks a service that answers by a script, which calls a function of the page. Each question gets its own answer, in whatever order they
 * come.
 */
export const askByScript = <Answer>(address: string, callback: string) =>
  new Promise<Answer>((resolve, reject) => {
    Object.assign(window, { [callback]: (answer: unknown) => waiting.get(document.currentScript!)?.(answer) })
    const script = addScript(address, reject)
    waiting.set(script, answer => {
      script.remove()
      resolve(answer as Answer)
    })
  })

import type { Fix, FixOptions, Point } from './geolocation'

export interface Address extends Point {
  adcode: string
  province: string
  /** Empty in a municipality, and in a county-level city that belongs to no other. */
  city: string
  district: string
  /** The whole address in one line. */
  addr: string
  /** From the province to the street number, as far as there are any. */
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
  /** Metres from the middle of the search, where it has one. */
  distance?: number
  location: Point
}

/** Places by a word, or without one whatever lies around a point. */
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
/** Pixels that stay clear at the edges. */
export type Margins = Record<'top' | 'right' | 'bottom' | 'left', number>
export interface MapEvents {
  tapped(point: Point): void
  dragged(center: Point): void
}

/** A map on the screen. */
export interface DrawnMap {
  look(): MapLook
  show(look: MapLook): void
  fit(points: readonly Point[], margins: Margins): void
  /** Stands an element on a point, with the middle of its lower edge. A higher layer covers a lower one. The answer takes it away. */
  mark(element: HTMLElement, at: Point, layer: number): () => void
  destroy(): void
}

/** What the client needs of a map provider. Without an answer there is none: a search that finds nothing has an empty one. */
export interface MapService {
  position(options: FixOptions): Promise<Fix>
  addressOf(point: Point): Promise<Address | undefined>
  /** Where a city lies, or an address. */
  pointOf(name: string): Promise<Point | undefined>
  places(search: PlaceSearch): Promise<MapSearchPlace[] | undefined>
  /** The names of a city's districts. */
  districts(city: string): Promise<string[] | undefined>
  draw(box: HTMLElement, look: MapLook, events: MapEvents): DrawnMap
}

/** Phones keep only a few drawing contexts: a map that is left behind would take one from the next. */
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

/** A provider that says nothing for so long will not say anything any more. */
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

/** Asks a service whose answer is a script that calls a function of the page. Each answer finds its own question, in whatever order they come. */
export const askByScript = <Answer>(address: string, callback: string) =>
  new Promise<Answer>((resolve, reject) => {
    Object.assign(window, { [callback]: (answer: unknown) => waiting.get(document.currentScript!)?.(answer) })
    const script = addScript(address, reject)
    waiting.set(script, answer => {
      script.remove()
      resolve(answer as Answer)
    })
  })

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

/** What the client needs of a map provider to find its user. */
export interface MapService {
  position(options: FixOptions): Promise<Fix>
  addressOf(point: Point): Promise<Address | undefined>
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

import type { Address } from '@/platform/mapService'
import { callBack } from './answer'
import { store } from './store'
import { noLocation } from './store/state'
import { toast } from './toast'

export interface LocatedPlace extends Omit<Address, 'parts'> {
  /** The last part of the address with its city in front: 深圳科技园. */
  customAddr: string
}

/** Locating asks the user and draws on the map services, which the core does not know: the shell hands it over at the start. */
let locate: (success: (place: LocatedPlace) => unknown, failure: () => unknown) => Promise<unknown> = async (_, failure) => failure()
export const locateThrough = (engine: typeof locate) => void (locate = engine)

interface LocatingPage {
  dowithGetClientLoctionError?: (message: string) => unknown
}

/** Where the user is, or an empty record. */
export async function getClientLoction(page: LocatingPage | null, showToast: boolean): Promise<Partial<LocatedPlace>> {
  const place = await new Promise<LocatedPlace | null>(resolve => {
    const failed = () => resolve(null)
    locate(resolve, failed).catch(failed)
  })
  if (!place) getClientLoctionErro(page, '定位获取失败！', showToast)
  return place ?? {}
}
function getClientLoctionErro(page: LocatingPage | null, message: string, showToast: boolean) {
  if (showToast) toast(message)
  callBack(page, 'dowithGetClientLoctionError', message)
}

export function setCurLocationInfo({ lng, lat, city = '', customAddr = '' }: Partial<LocatedPlace>) {
  if (lng && lat) store.toggleCurLocationInfo({ lng, lat, city, addr: customAddr })
}
export const clearCurLocationInfo = () => store.toggleCurLocationInfo(noLocation())

type Coordinate = number | string
export const isValidLocationInfo = (place: { lng?: Coordinate; lat?: Coordinate } | null | undefined) => Boolean(place?.lng && place.lat)

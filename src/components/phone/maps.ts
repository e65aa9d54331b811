import type { InjectionKey, ShallowRef } from 'vue'
import { amapService } from '@/platform/amap'
import type { Point } from '@/platform/geolocation'
import type { DrawnMap, MapService, Margins } from '@/platform/mapService'
import { tencentService } from '@/platform/tencentMap'
import type { Outcome } from '@/core/outcome'
import { mapState, store } from '@/core/store'
import { loadSysInfo } from '@/core/sysParams'
import { getAMap, getTMap } from './mapLoader'

/** Some map services never answer. This stops waiting for them. */
export const within = <T>(milliseconds: number, work: Promise<T>): Promise<T | undefined> =>
  Promise.race([work.catch(() => undefined), new Promise<undefined>(resolve => setTimeout(resolve, milliseconds))])

/** The provider of this deployment, loaded when it is first needed. Without an account there is none. */
export async function mapService(): Promise<MapService | 'absent' | 'failed'> {
  // The provider and its keys come with the system parameters.
  if (!mapState.isSecurityReady) await within(10_000, loadSysInfo())
  const isAMap = store.sidebar.curMapType === 0
  if (isAMap ? !mapState.isSecurityReady : !store.sidebar.TMapKey) return 'absent'
  try {
    return isAMap ? amapService(await getAMap()) : tencentService(await getTMap())
  } catch (failure) {
    console.info(failure)
    return 'failed'
  }
}

/** Asks the map service as a screen asks the server: `askMap(map => map.districts('深圳市'))`. */
export async function askMap<Answer>(question: (map: MapService) => Promise<Answer | undefined>): Promise<Outcome<Answer>> {
  const map = await mapService()
  const data = typeof map === 'string' ? undefined : await within(10_000, question(map))
  return data === undefined ? { failure: { refused: false, message: '', code: 0 } } : { data }
}

/** What a screen can want to see: a place, several at once, or a city by its name. */
export type Sight = Point | readonly Point[] | string
export interface SightOptions {
  zoom?: number
  /** The room in px between the places and the edges: the same at all edges, or by name. */
  margins?: number | Partial<Margins>
}

/** The map on which the markers of a `MapView` stand. */
export const drawnMap: InjectionKey<ShallowRef<DrawnMap | undefined>> = Symbol('drawnMap')

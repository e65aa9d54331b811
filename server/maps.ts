import type { IncomingMessage, ServerResponse } from 'node:http'
import type { AMapApi } from '@/platform/amap'
import type { Point } from '@/platform/geolocation'
import type { ShopRow } from './data/shops'
import { send } from './send'
import type { State } from './state'

type Regeocode = NonNullable<Parameters<Parameters<InstanceType<AMapApi['Geocoder']>['getAddress']>[1]>[1]['regeocode']>
type Place = Regeocode & { at: Point }

const placeOf = ({ province, city, area, companySite, longitude, latitude }: ShopRow): Place => {
  const site = companySite.replace(/负?[一\d]+层.*$/, '')
  const [, street = '', streetNumber = ''] = /^(.+?[路道街])(\d+号)?/.exec(site) ?? []
  return {
    at: { lng: longitude, lat: latitude },
    formattedAddress: province + city + area + site,
    addressComponent: { adcode: '', province, city, district: area, township: '', street, streetNumber },
  }
}

/**
 * Runs in the page, in the place of AMap's own script. It knows the surroundings of the sample shops. A browser that may say where it is,
 * but does not know it, is at the first of them, as a real service would go by the network's address.
 */
function standIn(places: Place[], callback: string) {
  const away = ({ at }: Place, { lng, lat }: Point) => Math.hypot(at.lng - lng, at.lat - lat)
  const nearest = (point: Point) => places.reduce((best, place) => (away(place, point) < away(best, point) ? place : best))

  const AMap: AMapApi = {
    Geolocation: class {
      constructor(private options: PositionOptions) {}
      getCurrentPosition: InstanceType<AMapApi['Geolocation']>['getCurrentPosition'] = done =>
        navigator.geolocation.getCurrentPosition(
          ({ coords }) => done('complete', { position: { lng: coords.longitude, lat: coords.latitude } }),
          ({ code, message }) => (code === 1 ? done('error', { message }) : done('complete', { position: places[0].at })),
          this.options,
        )
    },
    Geocoder: class {
      getAddress: InstanceType<AMapApi['Geocoder']>['getAddress'] = ([lng, lat], done) =>
        done('complete', { info: 'OK', regeocode: nearest({ lng, lat }) })
    },
  }
  Object.assign(window, { AMap })
  ;(window as unknown as Record<string, () => void>)[callback]()
}

/** Answers with the SDK that the client would get from AMap. */
export function sendMapScript(req: IncomingMessage, res: ServerResponse, query: string, { shops }: State) {
  const callback = new URLSearchParams(query).get('callback') ?? ''
  const script = `(${standIn})(${[shops.map(placeOf), callback].map(value => JSON.stringify(value))})`
  send(req, res, 200, { 'content-type': 'text/javascript; charset=utf-8' }, script)
}

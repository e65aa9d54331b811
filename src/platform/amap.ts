import type { Point } from './geolocation'
import { loadSdk, type MapService } from './mapService'

type Status = 'complete' | 'error' | 'no_data'
interface AddressComponent {
  adcode: string
  province: string
  city: string
  district: string
  township: string
  street: string
  streetNumber: string
}

/** As much of AMap's JS API 2.0 as the client uses. */
export interface AMapApi {
  Geolocation: new (options: { enableHighAccuracy: boolean; timeout: number; maximumAge?: number; useNative: boolean }) => {
    getCurrentPosition(done: (status: Status, result: { position?: Point; message?: string; originMessage?: string }) => void): void
  }
  Geocoder: new () => {
    getAddress(
      point: [lng: number, lat: number],
      done: (
        status: Status,
        result: { info?: string; regeocode?: { formattedAddress: string; addressComponent: AddressComponent } },
      ) => void,
    ): void
  }
}

const plugins = ['AMap.Geolocation', 'AMap.Geocoder', 'AMap.CitySearch', 'AMap.PlaceSearch']

export async function loadAMap(site: string, key: string): Promise<AMapApi> {
  await loadSdk(`${site}maps?v=2.0&key=${encodeURIComponent(key)}&plugin=${plugins}&callback=onAMapLoaded`, 'onAMapLoaded')
  return (window as unknown as { AMap: AMapApi }).AMap
}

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
        if (status === 'complete' && position) resolve({ lng: position.lng, lat: position.lat })
        else resolve(/denied/i.test(`${message}${originMessage}`) ? 'refused' : 'failed')
      })
    }),

  addressOf: ({ lng, lat }) =>
    new Promise(resolve =>
      new AMap.Geocoder().getAddress([lng, lat], (status, { info, regeocode }) => {
        if (status !== 'complete' || info !== 'OK' || !regeocode) return resolve(undefined)
        const { adcode, province, city, district, township, street, streetNumber } = regeocode.addressComponent
        const parts = [province, city, district, township, street, streetNumber]
        resolve({ adcode, province, city, district, addr: regeocode.formattedAddress, lng, lat, parts })
      }),
    ),
})

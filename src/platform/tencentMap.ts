import { ownPosition, type Point } from './geolocation'
import { loadSdk, type MapService } from './mapService'

interface Place {
  address: string
  location: Point
  ad_info: { adcode: string; province: string; city: string; district: string }
  address_component: { province: string; city: string; district: string; street: string; street_number: string }
}

/** As much of the Tencent map's GL API as the client uses. */
export interface TMapApi {
  LatLng: new (lat: number, lng: number) => unknown
  service: {
    Geocoder: new () => { getAddress(query: { location: unknown }): Promise<{ status: number; result?: Place }> }
  }
}

export async function loadTMap(site: string, key: string): Promise<TMapApi> {
  const query = `v=1.exp&libraries=tools,service&key=${encodeURIComponent(key)}&callback=onMapCallback`
  await loadSdk(`${site}api/gljs?${query}`, 'onMapCallback')
  return (window as unknown as { TMap: TMapApi }).TMap
}

export const tencentService = (TMap: TMapApi): MapService => ({
  async position(options) {
    const fix = await ownPosition(options)
    if (typeof fix === 'string') return fix
    const { default: gcoord } = await import('gcoord')
    const [lng, lat] = gcoord.transform([fix.lng, fix.lat], gcoord.WGS84, gcoord.GCJ02)
    return { lng, lat }
  },

  async addressOf({ lng, lat }) {
    const { status, result } = await new TMap.service.Geocoder().getAddress({ location: new TMap.LatLng(lat, lng) })
    if (status !== 0 || !result) return undefined
    const { adcode, province, city, district } = result.ad_info
    const { street, street_number, ...area } = result.address_component
    const parts = [area.province, area.city, area.district, street, street_number]
    return { adcode, province, city, district, addr: result.address, lng: result.location.lng, lat: result.location.lat, parts }
  },
})

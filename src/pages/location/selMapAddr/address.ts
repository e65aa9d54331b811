import type { MapSearchPlace } from '@/platform/mapService'
import type { SelMapAddress } from '@/core/store'

/** A municipality is its own province. */
export const addressOf = ({ name, pname, cityname, adname, address, adcode, location }: MapSearchPlace): SelMapAddress => ({
  name,
  province: pname.includes(cityname) ? cityname : pname,
  city: cityname,
  area: adname,
  address,
  areaCode: adcode,
  lng: location.lng,
  lat: location.lat,
})

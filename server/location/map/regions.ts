import { areaList } from '@vant/area-data'
import type { Point } from '@/platform/geolocation'
import type { ShopRow } from '../../data/shops'

export interface District extends Point {
  province: string
  city: string
  name: string
  adcode: string
}

/** Where the provinces have their capitals, by the first two digits of their codes. */
const capitals = Object.fromEntries(
  `11 116.4 39.91,12 117.2 39.08,13 114.51 38.04,14 112.55 37.87,15 111.75 40.84,21 123.43 41.8,22 125.32 43.82,23 126.53 45.8,
   31 121.47 31.23,32 118.8 32.06,33 120.16 30.27,34 117.23 31.82,35 119.3 26.07,36 115.86 28.68,37 117.12 36.65,41 113.63 34.75,
   42 114.31 30.59,43 112.94 28.23,44 113.26 23.13,45 108.37 22.82,46 110.2 20.04,50 106.55 29.56,51 104.07 30.57,52 106.63 26.65,
   53 102.83 24.88,54 91.13 29.65,61 108.94 34.34,62 103.83 36.06,63 101.78 36.62,64 106.23 38.49,65 87.62 43.83`
    .split(',')
    .map(line => line.trim().split(' '))
    .map(([code, lng, lat]) => [code, { lng: Number(lng), lat: Number(lat) }]),
)

const around = ({ lng, lat }: Point, turn: number, degrees: number): Point => ({
  lng: lng + Math.cos(turn) * degrees,
  lat: lat + Math.sin(turn) * degrees,
})

/** Only capitals lie where they really are. The other cities of a province stand around its own, as districts do around their city. */
const districts: District[] = Object.entries(areaList.county_list).flatMap(([adcode, name]) => {
  const capital = capitals[adcode.slice(0, 2)]
  if (!capital) return []
  const [city, district] = [Number(adcode.slice(2, 4)), Number(adcode.slice(4))]
  const center = city > 1 ? around(capital, city * 2.4, 1.5 + (city % 5) * 0.3) : capital
  return {
    ...around(center, district * 2.4, 0.03 + (district % 6) * 0.02),
    province: areaList.province_list[`${adcode.slice(0, 2)}0000`],
    city: areaList.city_list[`${adcode.slice(0, 4)}00`],
    name,
    adcode,
  }
})

const codeOf = ({ city, area }: ShopRow) => districts.find(row => row.city === city && row.name === area)?.adcode ?? ''

/** The district that a point belongs to. Around the sample shops it is theirs. */
export function districtAt({ lng, lat }: Point, shops: ShopRow[]): District {
  const away = (place: Point) => Math.hypot(place.lng - lng, place.lat - lat)
  const nearest = <Place extends Point>(places: Place[]) => places.reduce((best, place) => (away(place) < away(best) ? place : best))
  const shop = nearest(shops.map(shop => ({ shop, lng: shop.longitude, lat: shop.latitude })))
  if (away(shop) > 0.2) return nearest(districts)
  const { province, city, area } = shop.shop
  return { lng, lat, province, city, name: area, adcode: codeOf(shop.shop) }
}

/** What belongs to a province or a city, by its code. */
export const districtsBelow = (code: string) => districts.filter(({ adcode }) => adcode.startsWith(code.replace(/(00)+$/, '')))
export const districtsOf = (city: string) => districts.filter(district => district.city === city)

/** A city with sample shops is shown where they are. */
export function centerOf(city: string, shops: ShopRow[]): Point | undefined {
  const shop = shops.find(shop => shop.city === city)
  const { lng, lat } = shop ? { lng: shop.longitude, lat: shop.latitude } : (districtsOf(city)[0] ?? {})
  return lng && lat ? { lng, lat } : undefined
}

/** Where a shop with such an address is. In a city with sample shops that is beside one of them, since the rest of the map has its place around them. */
export function siteIn(city: string, area: string, shops: ShopRow[]): Point {
  const known = shops.filter(shop => shop.city === city)
  const neighbour = known.find(shop => shop.area === area) ?? known[0]
  if (neighbour) return around({ lng: neighbour.longitude, lat: neighbour.latitude }, shops.length, 0.04)
  return districtsOf(city).find(({ name }) => name === area) ?? { lng: 114.06, lat: 22.54 }
}

const cities = [...new Set(districts.map(({ city }) => city))]
export const cityCenters = (shops: ShopRow[]) => cities.map(name => ({ name, ...centerOf(name, shops)! }))

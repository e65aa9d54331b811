import { askByScript } from '@/platform/mapService'
import { answered, ownCall } from '@/core/answer'
import type { Outcome } from '@/core/outcome'
import { wireExtra } from '@/core/query'
import { getUrlAPI } from '@/core/requestApi'
import { encryptByMD5 } from '@/core/signing'
import { store } from '@/core/store'
import { settings } from '@/settings'

/** A division of the country, as Tencent's district services know it. */
export interface District {
  id: string
  fullname: string
  location: { lat: number; lng: number }
}
/** `status` 0 is success. The first list holds what was asked for. */
export interface DistrictAnswer {
  status: number
  message: string
  result?: District[][]
}

/** The services sign the plain text of the sorted parameters, with the secret behind it. */
function signedQuery(path: string, query: string): string {
  const { TMapKey, TMapSecurityKey } = store.sidebar
  const sorted = [`key=${TMapKey}`, ...query.split('&').filter(Boolean)].sort().join('&')
  return `${wireExtra(sorted)}&sig=${encryptByMD5(`${path}?${sorted}${TMapSecurityKey}`)}`
}

/** The services answer by a script, which calls the function that the question names. */
async function askService<Answer>(path: string, callback: string, query: string): Promise<Outcome<Answer>> {
  const address = `${settings.TMapService}${path}?${signedQuery(path, `${query}&output=jsonp&callback=${callback}`)}`
  try {
    return { data: await askByScript<Answer>(address, callback) }
  } catch (failure) {
    console.info(failure)
    return { failure: { refused: false, message: '', code: 0 } }
  }
}

/** What belongs to a division: `id=440300` asks for the districts of a city. */
export const getDistrictByCity = ownCall('getDistrictByCity', (query: string) =>
  askService<DistrictAnswer>('/ws/district/v1/getchildren', 'getJsonpDistrictByCity', query),
)

/** Where the client's public address lies. */
interface AddressAnswer {
  status: number
  message: string
  result?: { ip: string; location: { lat: number; lng: number }; ad_info: { city: string; adcode: number } }
}
export const getClientExtIP = ownCall(
  'getClientExtIP',
  (query: string) => askService<AddressAnswer>('/ws/location/v1/ip', 'getJsonpClientIP', query),
  'dowithGetJsonpClientIP',
)

/** Divisions by their name: `keyword=深圳市`. The application server passes the question on. */
export const getQQMapSearch = ownCall('getQQMapSearch', (query: string) => {
  const path = '/ws/district/v1/search'
  const asked = getUrlAPI('搜索地区', `qqmapapi${path}`, signedQuery(path, query))
  // The map service has a status of its own for a refusal: the page reads it.
  return answered(asked, (body: DistrictAnswer) => body, Number.isNaN)
})

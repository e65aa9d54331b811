import { nextTick, type Ref } from 'vue'
import { checkBrowserType } from '@/core/browser'
import { kept } from '@/core/storage'
import { mapState, store } from '@/core/store'
import { getDBColDecimal, getLocationDistance as metresBetween } from '@/core/values'
import { isForAll, isSpecialPrice } from '@/services/terms'

/** Relative to the visible part of the page. */
export const getDomPostion = (element: Element) => element.getBoundingClientRect()

/** Shows the location bubble of a page again. */
export const inIntShow = (bubble: Readonly<Ref<{ initShow(): void } | null>>) => nextTick(() => bubble.value?.initShow())

type Degrees = number | string | null | undefined

/** 860m, 1.2Km */
export const distanceText = (metres: number) => (metres > 1000 ? `${(metres / 1000).toFixed(1)}Km` : `${Math.round(metres)}m`)

/** Empty when one of the places is not known. */
export function getLocationDistance(lat1: Degrees, lng1: Degrees, lat2: Degrees, lng2: Degrees): string {
  if (!Number(lat1) || !Number(lat2)) return ''
  const [a, b, c, d] = [lat1, lng1, lat2, lng2].map(degrees => getDBColDecimal(degrees, 0))
  return distanceText(Math.trunc(metresBetween(a, b, c, d)))
}

/** The city that the user has chosen, else the one where he is. While he isn't found it is the city that the app browses in. */
export function getLocationCityOrSelectCity(): { city: string } {
  const { locationCityInfo } = mapState
  return kept.city.read()?.isChosen || !locationCityInfo.city
    ? { city: store.sidebar.selDistrictInfo.city }
    : { city: locationCityInfo.city }
}

export const isWechat = () => checkBrowserType() === 1
export const isAlipay = () => checkBrowserType() === 3

/** Two kinds of group buy that stand in lists of their own: for new users, and one item per user. */
export const handleGroupType = {
  isSpecialItem: ({ type, receiveUser }: { type?: unknown; receiveUser?: unknown }) => isForAll(Number(type)) && Number(receiveUser) === 1,
  isOnlyOne: ({ type }: { type?: unknown }) => isSpecialPrice(Number(type)),
}

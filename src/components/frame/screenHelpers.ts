import { nextTick, type Ref } from 'vue'
import { checkBrowserType } from '@/core/browser'
import { dateAddDay, getDateByTimeStr, getDateTimeStr, getDBColDate } from '@/core/dates'
import { mapState } from '@/core/store'
import { getDBColDecimal, getLocationDistance as metresBetween } from '@/core/values'
import { isForAll, isSpecialPrice } from '@/services/terms'

/** Relative to the visible part of the page. */
export const getDomPostion = (element: Element) => element.getBoundingClientRect()

/** Shows the location bubble of a page again. */
export const inIntShow = (bubble: Readonly<Ref<{ initShow(): void } | null>>) => nextTick(() => bubble.value?.initShow())

type Degrees = number | string | null | undefined

/** 860m, 1.2Km */
export const distanceText = (metres: number) => (metres > 1000 ? `${(metres / 1000).toFixed(1)}Km` : `${Math.round(metres)}m`)

/** Nothing when the first place is not known. */
export function getLocationDistance(lat1: Degrees, lng1: Degrees, lat2: Degrees, lng2: Degrees): string {
  if (!Number(lat1) || !Number(lat2)) return ''
  const [a, b, c, d] = [lat1, lng1, lat2, lng2].map(degrees => getDBColDecimal(degrees, 0))
  return distanceText(Math.trunc(metresBetween(a, b, c, d)))
}

/** The city that the user chose, else the one he is in. */
export const getLocationCityOrSelectCity = () => ({
  city: (mapState.userSelectCityStatus ? mapState.selectCityInfo : mapState.locationCityInfo).city,
})

export const isWechat = () => checkBrowserType() === 1
export const isAlipay = () => checkBrowserType() === 3

/** Empty for a missing date. */
export function formatTime(date: Date | string | number | null | undefined, pattern = 'YYYY-MM-DD HH:mm:ss'): string {
  if (!date) return ''
  const parts = getDateTimeStr(getDBColDate(date), '-', true).split(/\D/)
  return ['YYYY', 'MM', 'DD', 'HH', 'mm', 'ss'].reduce((text, field, at) => text.replace(field, parts[at]), pattern)
}

/** Two kinds of group buy that stand in lists of their own: for new users, and one item per user. */
export const handleGroupType = {
  isSpecialItem: ({ type, receiveUser }: { type?: unknown; receiveUser?: unknown }) => isForAll(Number(type)) && Number(receiveUser) === 1,
  isOnlyOne: ({ type }: { type?: unknown }) => isSpecialPrice(Number(type)),
}

/** The time that is left until a draw. */
export function chazhi(end: Date | number): string {
  const left = Number(end) - Date.now()
  if (left < 1000) return '抽奖结束'
  const minutes = Math.floor(left / 60_000)
  return `${Math.floor(minutes / 1440)} 天 ${Math.floor(minutes / 60) % 24} 小时 ${minutes % 60} 分钟 `
}

/** The day so many days after `base`, a date without a time. */
export function addtime(days: number, base = getDateTimeStr(new Date(), '-')): string {
  return dateAddDay(getDateByTimeStr(base, false), days).split(' ')[0]
}

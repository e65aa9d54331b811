import { getDateByTimeStr, getDateTimeStr, getDaysByDateTime } from '@/core/dates'
import { parsed, readCookie, writeCookie } from '@/core/storage'

/** How often the notice was shown and closed, since when, and whether it stays away for good. */
interface Showings {
  setDate: string
  nsCnt: number
  noShowAgain: boolean
}
const mainGWPopKey = 'QZVCK-DpShopMall-LuckDrawAlertPop'
const read = (): Showings => ({
  setDate: getDateTimeStr(new Date(), '-', true),
  nsCnt: 1,
  noShowAgain: false,
  ...parsed<Showings>(readCookie(mainGWPopKey)),
})
const keep = (showings: Showings) => writeCookie(mainGWPopKey, JSON.stringify(showings), 60)

export function isNoticeDue(): boolean {
  const showings = read()
  if (!readCookie(mainGWPopKey)) keep(showings)
  return !showings.noShowAgain
}

/** The notice stays away for good once the user has had time to read it: at its second closing, or two days after it first came. */
export function noticeClosed(isForGood: boolean) {
  const { setDate, nsCnt, noShowAgain } = read()
  const isKnown = nsCnt >= 2 || getDaysByDateTime(getDateByTimeStr(setDate, true), new Date()) >= 2
  keep({ setDate, nsCnt: nsCnt + 1, noShowAgain: noShowAgain || (isForGood && isKnown) })
}

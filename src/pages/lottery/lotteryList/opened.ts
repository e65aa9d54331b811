import { findLast } from '@/core/lists'
import type { LotteryCodeCheckRow } from '@/services/lottery/lottery'

/** What a code opens. A code can be good for several meetings: then the one that the user has come for counts. */
export function openedBy(lotteries: readonly LotteryCodeCheckRow[], meetingId = 0) {
  const wanted = lotteries.filter(({ id }) => meetingId > 0 && id === meetingId)
  const opened = wanted.length ? wanted : lotteries
  return {
    /** The ids of the group buys that the code opens, joined by commas. */
    gwIDList: opened
      .map(({ spellids }) => spellids)
      .filter(Boolean)
      .join(),
    /** 1: the prizes are handed over on the spot, and need no address. */
    noAddrTag: Number(findLast(opened, ({ is_addr }) => is_addr !== undefined)?.is_addr === 0),
    /** A friend who gets the shared link needs a code of his own, unless the lottery says otherwise. */
    isShareWithCode: opened.at(-1)?.inputPassword === 1,
  }
}

import { ask, takeFrom } from './ask'
import { getDateTimeStr, getTimesByDateTime } from './dates'
import { getLockInfo, setRedisInfo } from './serverCache'
import { parsed } from './storage'

// A bill that is paid after the meal is paid by one guest at a time.

interface LPOrderLock {
  /** 1 while somebody pays. */
  isLock: number
  userId: number
  key: string
  setDate: string
}
const lockKey = (payNo: string) => `qzv-locklporder-${payNo}`

function writeLock(isLock: number, payNo: string, userId: number, seconds: number) {
  const lock: LPOrderLock = { isLock, userId, key: lockKey(payNo), setDate: getDateTimeStr(new Date(), '/', true) }
  void ask(setRedisInfo, { key: lock.key, time: seconds, value: JSON.stringify(lock) })
}
export const lockLPOrder = (payNo: string, userId: number, seconds: number) => writeLock(1, payNo, userId, seconds)
export const unLockLPOrder = (payNo: string, userId: number, seconds: number) => writeLock(0, payNo, userId, seconds)

/** A lock holds for 30 seconds, and only against others. */
export function getLockLPOrderStat(payNo: string, userId: number, lock: LPOrderLock | null) {
  if (lock?.key !== lockKey(payNo)) return { isLock: 0, userId: 0 }
  // A text that is no time gives NaN, which is not "at most" anything.
  const holds = getTimesByDateTime(new Date(lock.setDate), new Date(), 3) <= 30 && Number(lock.userId) !== Number(userId)
  return { isLock: holds ? lock.isLock : 0, userId: lock.userId }
}

/** The lock of a bill as it is now. */
export const getLockLPOrderResult = (payNo: string, userId: number) =>
  takeFrom(ask(getLockInfo, { key: lockKey(payNo) }), text => getLockLPOrderStat(payNo, userId, parsed(text)))

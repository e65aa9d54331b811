import { getDateTimeStr, getTimesByDateTime } from './dates'
import { saveDBError } from './errorLog'
import { kept } from './storage'
import { store } from './store'
import { getDBColInt } from './values'

// What is remembered of a payment while its user is away.

const note = (message: string) => saveDBError(message, `用户ID：${store.sidebar.curUserId}`)

/** An iPhone can come back from the payment app without a word: for 20 minutes its order is asked about instead of being paid again. */
export function setIOSPayCache(payNo: string) {
  const text = `${payNo},${getDateTimeStr(new Date(), '/', true)}`
  kept.iosPay.write(text)
  note(`setIOSPayCache：${text}`)
}
export function checkIOSPayCache(payNo: string): boolean {
  const text = kept.iosPay.read() ?? ''
  const [paying, time = ''] = text.split(',')
  const isPaying = payNo !== '' && paying.trim() === payNo && getTimesByDateTime(new Date(time), new Date(), 2) <= 20
  note(`checkIOSPayCache：${payNo}，${text}，${isPaying}`)
  return isPaying
}

export const setEsPayTag = (tag: number) => kept.esPayTag.write(String(tag))
export const getEsPayTag = () => getDBColInt(kept.esPayTag.read())

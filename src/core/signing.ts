import { settings } from '@/settings'
import md5 from 'blueimp-md5'

/** The plain MD5 of a text, as lower-case hexadecimal. */
export const encryptByMD5 = (text: string) => md5(text)

export const getMD5Sign = (text: string, key: string) => md5(`${text}&key=${key}`)

/**
 * A number that goes with the amounts of an order. Server and client reckon it from the same yuan, so that an amount that was changed on
 * its way, or on the phone, is found out.
 */
export const checkNumber = (...yuan: number[]) =>
  Number.parseInt(md5([...yuan.map(amount => Math.round(amount * 100)), settings.amountKey].join()).slice(0, 8), 16)

interface SignedOrder {
  linkNo: number
  amount: number
  companyId: number
  userId: number
  mobile: string
}
/** The server compares it with the order that it gets. */
export const orderSign = ({ linkNo, amount, companyId, userId, mobile }: SignedOrder) =>
  encryptByMD5([linkNo, amount, companyId, userId, mobile].join(''))

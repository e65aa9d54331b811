import md5 from 'blueimp-md5'

/** The plain MD5 of a text, as lower-case hexadecimal. */
export const encryptByMD5 = (text: string) => md5(text)

export const getMD5Sign = (text: string, key: string) => md5(`${text}&key=${key}`)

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

import { ownCall, restCall } from '@/core/answer'
import { ask } from '@/core/ask'
import { getDBColStr } from '@/core/values'
import { fields, type RawRow } from '../rows'

// Applications are filled in from photos that the server has got already.

export type PhotoDocument = 'businessLicense' | 'idCard' | 'bankAccount' | 'bankAccountLicense'

/** What photos say. What can't be read, or is on another document, is empty. */
export type PhotoText = ReturnType<typeof textOf>
const textOf = (row: RawRow) =>
  fields(
    row,
    [
      ...(['creditCode', 'companyName', 'legalPerson', 'businessAddress', 'validFromDate', 'validToDate'] as const), // Licence of a business.
      ...(['name', 'idNumber', 'address'] as const), // One side of an identity card.
      'validPeriod', // The other: begin and end, joined by "-".
      'cardNumber', // Card of a bank.
      ...(['bankAccount', 'customerName'] as const), // Licence of an account.
    ],
    getDBColStr,
  )
const readPhoto = restCall('getTxtInfoByPhoto', {
  path: 'ocr/{document}',
  method: 'POST',
  label: '获取图片文字信息',
  answer: ({ data }: { data: RawRow | null }) => data && textOf(data),
})
export const getTxtInfoByPhoto = ownCall('getTxtInfoByPhoto', (document: PhotoDocument, imgUrl: string) =>
  ask(readPhoto, { document, imgUrl }),
)

/** The id by which WeChat knows a picture that the server has (`fileUrl`). */
export const getWXImgUrlMediaID = restCall('getWXImgUrlMediaID', {
  path: 'wechat/tool/media/uploadUrl',
  method: 'POST',
  label: '获取微信图片MediaID',
  answer: ({ data }: { data: RawRow | null }) => getDBColStr(data?.mediaId),
})

import { clsCall, dataOf, ownCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Value } from '@/core/query'

type Fields = Readonly<Record<string, Value | undefined>>

const drawPoster = clsCall('getWXPicture', {
  cls: 'main_WXQRCode',
  action: 'getWXPicture',
  label: '获取分享图片',
  before: ['page'],
  record: sent<Fields>('params'),
  answer: dataOf<{ imageAddress?: string } | null>(),
})
/** A poster with the code of a page on it, drawn by the server. */
export const getWXPicture = ownCall('getWXPicture', (poster: Fields & { page: string }) =>
  ask(drawPoster, { ...poster, page: encodeURIComponent(poster.page) }, { page: poster.page }),
)

/** A QR code drawn by the server. `ermcontent` is what it says, `w` and `h` are its size. */
export const createORCodeImg = clsCall('createORCodeImg', {
  cls: 'main_WXQRCode',
  action: 'getEWMPicture',
  label: '生成二维码',
  between: ['userId'],
  answer: dataOf<{ imageAddress: string }>(),
})
export const createNewORCodeImg = createORCodeImg

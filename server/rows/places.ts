import type { Id } from '@/core/values'

/** A place in a period of a group buy: who has bought it and what the draw has brought him. */
export interface PeriodOrder {
  id: number
  orderId: string
  payNo: string
  userId: number
  periodsid: number
  create_date: string
  /** Empty until the draw. */
  win_date: string
  ostatus: number
  /** 1 once the buyer has seen the result. */
  checked: number
  /** 1: he gets the goods. */
  win: number
  /** 1: he has the big prize. */
  isbc: number
  /** Yuan or shopping coins: the big prize, a small one, and what was paid back. */
  redmoney: number
  redmoneysm: number
  retmoney: number
  /** 2: the prize was paid. */
  isrdsm: number
  /** 5: what a deposit had left open was paid. The order for it comes with the draw. */
  printed: number
  restOrderId: string
  /** What it has won besides: goods, to be fetched in the shop, and what comes with them. */
  prizes: PrizeRow[]
  /** 1: it has won a coupon. */
  coupon: number
  /** Which grade it has won, where there are such. */
  grade: number
}
export interface PrizeRow {
  id: number
  /** A `WonPrize`. */
  type: number
  money: number
  prizeCount: number
  productId: Id
  prizeName: string
  prizePhotos: string
  /** 1: they were handed out. */
  isHx: number
}

/** What comes with a place, to be fetched in the shop. */
export interface GiftRow {
  id: number
  order_id: string
  /** 0: it belongs to the group buy, 1: to the product. The fields of the two have names of their own. */
  iszg: 0 | 1
  spell_gift_id: number
  fdepict: string
  photos: string
  cid_gift: number
  spell_product_gift_id: number
  pdepict: string
  pphotos: string
  pcid_gift: number
  /** 1: it was fetched. */
  hx_status: number
  hx_day: number
  invalid: number
  qrcode: string
  create_date: string
  update_date: string
}

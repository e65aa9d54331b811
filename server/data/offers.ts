/** What a product has that is sold without a draw. */
export const noOffer = {
  receiveUser: 0,
  mark: 0,
  totalNum: 0,
  lotteryNum: 0,
  successNum: 0,
  big_red_money: 0,
  small_red_money: 0,
  /** 2: the small prize is what its name says. */
  smallType: 0,
  smallPrizeName: '',
  smallRedNum: 0,
  couponMoney: 0,
  gradeType: 0,
  gradeValue: 0,
  gradeRedPacket: 0,
  /** What comes with it: shopping coins, or another product, named by its text. */
  productAttribute: 0,
  actualAmount: 0,
  depict: '',
  spell_gift_id: 0,
  /** A gift of the product itself, whatever group buy it is in. */
  pdepict: '',
  spell_product_gift_id: 0,
  earnestMark: 0,
  earnestMoney: 0,
  /** 1: to be shared on Douyin before it is bought. */
  tiktok_index: 0,
  /** 1: the shop sells so much of it a day to one buyer. */
  promotionSwitch: 0,
  /** 1: the shop looks at who has won the big prize, and then releases it. */
  periods_switch: 0,
  /** 1: only brought to the buyer. */
  takeOut: 0,
  /** 1: taken down. */
  gstatus: 0,
  /** How much of it can be had in one order, and in one period. */
  pay_max_num: 99,
  max_num: 99,
}

/** How a product is sold: one of the group-buy types with what it brings. */
export type Offer = { type: number } & Partial<typeof noOffer>

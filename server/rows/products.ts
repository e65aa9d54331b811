import type { Id } from '@/core/values'
import { WriteOffType } from '@/services/terms'
// A shop's goods as the server keeps them: the product, how it is sold, and the periods in which it was. Money is in yuan.

/** What a merchant says of a product. */
export const plainProduct = {
  companyId: 0,
  productName: '',
  /** The shop's own number for it. */
  address: '',
  /** 0 at the shop, 1 brought to the buyer, 2 only at the till. */
  takeOut: 0,
  /** Its classes, joined by commas. */
  productTypeId: '',
  photos: '',
  detailPhotos: '',
  /** Markup. */
  remark: '',
  /** 1: what is bought are shopping coins, `actualAmount` of them, or (`virtualType` 1) a coupon. */
  productAttribute: 0,
  virtualType: 0,
  actualAmount: 0,
  couponId: '',
  /** 1: the shop sells so much of it a day to one buyer. */
  promotionSwitch: 0,
  /** A `SaleMode`. */
  mark: 0,
  sort: 0,
  /** 1: taken off the shelf. */
  status: 0,
}
/** What the platform adds to it. */
export const platformTerms = {
  introductory: '',
  /** What it costs while it has no specifications: before, and now. */
  price: 0,
  aprice: 0,
  /** A gift that comes with it in any group buy: the group buy of the gift, and its name. */
  spell_product_gift_id: 0,
  pdepict: '',
  /** 1: to be shared on Douyin before it is bought. */
  tiktok_index: 0,
}
export type Product = typeof plainProduct &
  typeof platformTerms & {
    id: Id
    /** 1: deleted. Its buyers still see it. */
    invalid: number
    detailList: ProductDetail[]
    spellList: SpellSetup[]
  }

/** A specification, a taste or a group of extras (`SpecType`). */
export const plainDetail = {
  companyId: 0,
  specType: 0,
  attributeOne: '',
  merchantCode: '',
  photos: '',
  /** 1: `stock` says how many are left. */
  ckStock: 0,
  stock: 0,
  sort: 0,
  status: 0,
  invalid: 0,
}
export type ProductDetail = typeof plainDetail & { id: Id; productId: Id; priceVo: Price | null; labelVoList: Label[] }
/** Before, now, and what the shop itself pays. */
export const plainPrice = { id: 0, companyId: 0, price: 0, aprice: 0, cprice: 0 }
type Price = typeof plainPrice & { detailId: Id }
export const plainLabel = {
  lblName: '',
  lblPrice: 0,
  /** 1: only one of the group can be chosen. */
  lblSingle: 0,
  lblSort: 0,
  lblStock: 0,
  ckStock: 0,
  invalid: 0,
}
export type Label = typeof plainLabel & { id: number; detailId: Id }

/** A way in which a product is sold: a kind of group buy (`type`) with its prizes and limits. */
export const plainSetup = {
  type: 0,
  totalNum: 0,
  /** 1: the prizes are random parts of what is paid out altogether. */
  redSet: 0,
  totalRedMoney: 0,
  totalShoppingCoin: 0,
  /** A `Prize`. `smallType` too. */
  bigType: 0,
  lotteryNum: 0,
  bigRedMoney: 0,
  bigShoppingCoin: 0,
  bigProductId: '',
  bigPrizeName: '',
  bigPrizeImage: '',
  smallType: 0,
  successNum: 0,
  smallRedMoney: 0,
  smallShoppingCoin: 0,
  smallProductId: '',
  smallPrizeName: '',
  smallPrizeImage: '',
  /** 1 for new users, 2 for those who have bought before. */
  receiveUser: 0,
  writeOffType: WriteOffType.sent,
  writeOffDay: 180,
  /** So many days a period is open. */
  postponeDay: 30,
  maxPeriods: 10000,
  /** How much of it all buyers can order in a day, whatever the period, and how much fits into one order; 0 is any number. */
  maxNum: 0,
  payMaxNum: 0,
  sort: 0,
  homeSort: 0,
  status: 0,
  /** 1: the shop looks at who has won the big prize, and then releases it. */
  periodsSwitch: 0,
  displaySwitch: 0,
  downAppSwitch: 0,
  /** A package: so many pieces, of all goods of the shop (`scope` 0) or of those in its `markList`. */
  comboNum: 0,
  scope: 0,
  couponMoney: 0,
  lotteryCouponMoney: 0,
  successCouponMoney: 0,
  lotteryMoneySwitch: 0,
  successMoneySwitch: 0,
}
/** What the platform adds to it: a deposit, a gift, and how much was sold so far. */
export const platformOffer = { earnestMark: 0, earnestMoney: 0, spell_gift_id: 0, depict: '', sold: 0 }
export type SpellSetup = typeof plainSetup &
  typeof platformOffer & {
    /** Customers know it as `gid`. */
    id: number
    productId: Id
    companyId: number
    /** 1: deleted. */
    invalid: number
    spellGradeList: Grade[]
    markList: MarkedProduct[]
  }
/** A grade of a draw: `gradeNum` buyers win what its `GWPrizeKind` says: money in cents, goods, or shopping coins in hundredths. */
export const plainGrade = {
  gradeValue: 0,
  gradeType: 1,
  gradeNum: 0,
  gradeRedPacket: 0,
  productName: '',
  productPhotos: '',
  invalid: 0,
}
export type Grade = typeof plainGrade & { id: number; spellId: number }
/** A product that a package is good for, in the setup `spellId` of the product `markProductId`. */
export interface MarkedProduct {
  id: number
  productId: Id
  companyId: number
  spellId: number
  markProductId: Id
  invalid: number
}

/** A class of products. The platform has some, and each shop its own. */
export const plainClass = {
  companyId: 0,
  productTypeName: '',
  /** What its products are for, as with them. */
  takeOut: 0,
  sort: 0,
  parentId: 0,
  /** 0: removed. */
  status: 1,
  photo: '',
  imgs: '',
  lottery: 0,
  /** 1: not on the menu, 2: all that has a draw. */
  show: 0,
  isShop: 0,
  typeId: 1,
}
export type ProductClass = typeof plainClass & { id: number }

/** A round of a group buy. */
export interface Period {
  sid: number
  gid: number
  /** The one before it, and how many there were. */
  psid: number
  periods: number
  cnt: number
  wincnt: number
  /** A `GWPeriodStatus`. */
  pstatus: number
  endDate: string
  /** When its draw was. */
  maxdate: string
  /** 1: a commander has opened it, `mbId`, who gets `profit`. */
  mbfg: number
  mbId: number
  profit: number
  /** 1: he has taken it down. */
  gstatus: number
  /** How it was sold when its first place was. Without buyers it follows what the merchant says. */
  soldWith?: { mark: number; setup: SpellSetup }
  /** What it was about when it was drawn. */
  drawnFor?: Terms
}
export interface Terms {
  product: Product
  setup: SpellSetup
}

/** What the server writes as numbers, in words: for the screens and for the local server alike. */

// ---- Orders ----

/** `way`: how the buyer gets the goods. */
export const Way = { sent: 0, packed: 70, eatenIn: 71, brought: 72 }
const eatingWays: Record<number, string> = { [Way.packed]: '打包', [Way.eatenIn]: '堂食', [Way.brought]: '外卖' }
export const eatingWay = (way: number) => eatingWays[way] ?? ''

/** `deliveryflag`: when an order is collected at the shop. */
export const Pickup = { fixed: 0, now: 1, someDay: 2, reserved: 3, writtenOff: 4 }

/** `odtype` of what is rung up at the shop's till. */
export const atTill = 6
/** `odtype` of the bill of a table, to which dishes are added until it is paid. */
export const tableBill = 7
/** `printed` of the order for what is left to pay once its buyer has won what he had paid a deposit for. The goods stay with the deposit. */
export const restOfDeposit = 5

/** What the shop has to do for it, see `getGMOrderType`. */
export const OrderType = { handOver: 11, reserved: 12, atTable: 21, tableBill: 22 }

/** `linkNo` of a purchase that takes part in a draw. */
export const inDraw = 11

/** `ostatus`, and the state of a payment as a whole. The server knows all but the first: nobody came for it in time. */
export const OrderStatus = {
  expired: -1,
  unpaid: 0,
  paid: 1,
  done: 2,
  cancelled: 3,
  refunded: 4,
  underWay: 5, // The shop is preparing it, or its group is not full.
  shipped: 6,
  refundFailed: 11,
  partlyRefunded: 14,
}
/** All of it, or a part: the money can still be on its way. */
export const isPaidBack = (status: number) => status === OrderStatus.refunded || status === OrderStatus.partlyRefunded
/** Whether the money of such an order has arrived, too. For what cost nothing none is on its way. */
export const hasArrived = (back: number, paid: number) => back > 0 || paid <= 0

/** `shopType`: customers come to a local shop, and eat or fetch there what it sells. The others send their goods. */
export const ShopType = { local: 4 }
/** `write_off_type` of a product, `writeOffType` of its draws, `wxtype` of an order: whether the shop sends the goods, or hands them over. */
export const WriteOffType = { sent: 0, atShop: 1 }
export const writeOffTypeOf = (shopType: number) => (shopType === ShopType.local ? WriteOffType.atShop : WriteOffType.sent)

/** `takeOut`: where a product is sold. */
export const SoldAt = { shop: 0, takeaway: 1, till: 2 } as const

/** What is paid for, as the payment providers and the server number it. */
export const PayKind = { order: 71, coins: 16, shop: 17, member: 18 } as const
export type PayKind = (typeof PayKind)[keyof typeof PayKind]

/** `payTag`: how a payment is to be made. WeChat has two, one of them for its own browser. */
export const PayTag = { wechatPage: 0, wechat: 1, alipay: 2, purse: 5, coins: 8, stored: 12 }
/** `pay`: what most of an order was paid with. */
export const PayMeans = { wechat: '1', alipay: '2', notes: '3', nothing: '4', purse: '5', coins: '6', stored: '56' } as const

// ---- What users have: money in their purse, shopping coins, and value that is stored in a shop ----

/** `type` of an entry in a user's ledger: how it came or went. */
export const LedgerType = {
  withdrawn: 4,
  paidOutside: 18, // With WeChat or Alipay.
  won: 22,
  rebate: 23, // For the first order of a friend.
  paid: 27,
  commission: 29, // Of a commander, for one of his cases.
  promotion: 30, // For a customer who was brought to a shop.
  welcome: 31, // For registering.
  paidBack: 32,
  exchanged: 33, // Coins for what was bought in a day.
  recharged: 34, // Coins or stored value that somebody has paid for.
  paidWithCoins: 35,
  coinsPaidBack: 36,
  paidWithStored: 37,
  reviewed: 38, // For a review.
} as const
/** `status` of such an entry. */
export const LedgerStatus = {
  underWay: 0, // It counts, too: WeChat still holds a withdrawal for the user.
  done: 1,
  lapsed: 2, // It has lapsed, or was not taken.
  waiting: 201, // A prize waits for the shop to release it, a share until the buyers can't return the goods any more.
} as const

/** `type` of a line in the bills of the wallet and of shops. The numbers differ from those of the ledger: 18 and 27 have changed places. */
export const BillType = {
  withdrawn: 4,
  paid: 18,
  paidBack: 20,
  won: 22,
  outsidePaidBack: 26,
  paidOutside: 27,
  exchanged: 33,
  paidWithCoins: 35,
  coinsPaidBack: 36,
  paidWithStored: 37,
  coinsWon: 40,
  ownRecharge: 41,
  rechargeGiven: 42, // For somebody else.
  rechargeGot: 43, // By somebody else.
  coinsBought: 44, // As goods of a shop.
} as const

/** What only the bills of shops have besides. */
export const ShopBillType = {
  share: 1, // Of what was paid for a draw.
  toWechat: 2, // A withdrawal. One to Alipay is `withdrawn`.
  service: 3,
  tax: 5,
  olderRefund: 6,
  delivery: 7,
  recharge: 8,
  cameBack: 9, // Of a withdrawal, or of what a refund has taken from others.
  rebate: 28,
  commission: 29,
  refund: 32,
} as const
/** Money of a shop that went back to its customers, whatever they had paid with. */
export const shopRefunds = [
  BillType.paidBack,
  BillType.outsidePaidBack,
  ShopBillType.refund,
  BillType.coinsPaidBack,
  ShopBillType.olderRefund,
]

/** `pay_type` of the ledger and the bills. */
export const PaidBy = { wechat: 1, alipay: 2, coins: 3, purse: 4 } as const

// ---- The money of shops ----

/** `accountType`: Yinsheng has what came by WeChat and Alipay, the platform what its users paid with money and coins of their purses. */
export const ShopAccount = { yinsheng: 1, platform: 2 } as const
export type ShopAccount = (typeof ShopAccount)[keyof typeof ShopAccount]

/** `mode`: the platform keeps a percentage of what customers pay, or guarantees the shop its price. */
export const SettlementMode = { percentage: 1, guaranteed: 2 } as const

/** `businessType`: what a bill is about. */
export const FundBusinessType = { inStore: 1, takeaway: 2, till: 3, refund: 4, withdrawal: 5, recharge: 6 } as const
/** `feeType`: what a bill consists of. */
export const FundFeeType = {
  order: 1,
  service: 2,
  delivery: 3,
  packaging: 4,
  prizes: 5,
  withdrawal: 6,
  refund: 7,
  recharge: 8,
  other: 9, // In the platform's own books: what it keeps of a guaranteed price.
  deduction: 10, // Big prizes are advanced by the platform, which takes them back afterwards.
  subsidy: 11,
  entry: 13,
  promotion: 14,
  gift: 20,
} as const

/** What a merchant proves his shop's phone for. */
export const PhoneProof = { password: 1, wechat: 20, alipay: 21 } as const

// ---- What shops sell ----

/** `mark`: how a product is sold. In most draws money is won, in some shopping coins or coupons. */
export const SaleMode = { draw: 0, package: 1, direct: 2, drawOfCoins: 3, drawOfCoupons: 4 }
export const unitOfPrizes = (mark: number) => (mark === SaleMode.drawOfCoins ? '购物币' : '元')
/** `specType`: what a part of a product is. Shops keep templates of the same kinds. */
export const SpecType = { specification: 0, taste: 1, extras: 2 } as const

// ---- Periods of group buys ----

/** `pstatus`. A period that is `closed` was drawn, and its buyers can't return the goods any more. */
export const GWPeriodStatus = { open: 0, invalid: 1, drawn: 2, dissolved: 3, closed: 4, drawing: 5 }
/** Its result is there. */
export const isDrawn = (pstatus: number) => pstatus === GWPeriodStatus.drawn || pstatus === GWPeriodStatus.closed
/** Its result is there, or comes in a moment: nobody can join it any more. */
export const isDrawStarted = (pstatus: number) => isDrawn(pstatus) || pstatus === GWPeriodStatus.drawing

// ---- Prizes: each part of the server numbers them in its own way ----

/** `bigType` and `smallType` of a product: what its draw promises. */
export const Prize = { money: 0, coins: 1, all: 2, coupon: 3, dish: 4 }

/** `type` of each thing that a place in a draw has won (`prizeRecordList`); `sprizeType` once the client has read it. */
export const WonPrize = { money: 0, coins: 1, goods: 3, dish: 4 } as const
/** To be fetched at the shop. */
export const isWonGoods = (type: number) => type === WonPrize.goods || type === WonPrize.dish

/** `gradeType` of a grade, and `prizeType` wherever a prize is counted or shown. `several` is what only a list of prizes can tell. */
export const GWPrizeKind = { money: 1, goods: 2, coins: 3, coupon: 4, dish: 5, several: 99 }
/** So many yuan or coins. */
export const isAmount = (kind: number) => kind === GWPrizeKind.money || kind === GWPrizeKind.coins

const kindsOfWon: Record<number, number> = {
  [WonPrize.money]: GWPrizeKind.money,
  [WonPrize.coins]: GWPrizeKind.coins,
  [WonPrize.goods]: GWPrizeKind.goods,
  [WonPrize.dish]: GWPrizeKind.dish,
}
export const kindOfWon = (type: number) => kindsOfWon[type] ?? GWPrizeKind.money
/** What `mark` says of the prizes: in some draws there is nothing but coins, or coupons, to win. */
const kindsOfMode: Record<number, number> = { [SaleMode.drawOfCoins]: GWPrizeKind.coins, [SaleMode.drawOfCoupons]: GWPrizeKind.coupon }
export const kindOfMode = (mark: number): number | undefined => kindsOfMode[mark]

/** `prizeFlag`: the picture beside a prize. `byKind` is that of its `prizeType`, anything above `coins` its own. */
export const PrizePicture = { byKind: 0, coins: 1, own: 2 }

/** `winMark` of a place in a draw: its prizes are listed. Else it is read like `mark`. */
export const isListedMark = (winMark: number) => winMark === 5 || winMark === 6

/** `winType` of what is to be fetched at the shop: a grade of a draw, or a prize without one. */
export const WinType = { grade: 0, prize: 1 }
/** `itemType` of what a shop hands over. A prize without a grade has its `WonPrize`, which is none of these. */
export const HandedItem = { goods: 0, grade: 2, gift: 5 }

/** `type` in the platform's lotteries. A `rule` says who takes part in the draw of a prize. */
export const LotteryPrize = { rule: 0, goods: 1, money: 2, coins: 3 }

// ---- Kinds of group buys: `type` of a product, `spellType` of an order ----

export const GWType = { forNewUsers: 3, bonus: 5, specialAtShop: 8, package: 16, direct: 17, grades: 18, coins: 19 }

const among =
  (...kinds: number[]) =>
  (kind: number) =>
    kinds.includes(kind)

// Most kinds have two numbers, by whether the goods are fetched in the shop or sent.

/** All buyers get the goods, and the winners their money back. */
export const givesMoneyBack = among(4, 6)
/** The winners get the goods at a special price. */
export const isSpecialPrice = among(8, 9)
/** All buyers get the goods, and a prize once their group is full. */
export const isFullGroup = among(12, 13)
/** All buyers get the goods, and a prize with them. */
export const isInstant = among(14, 15)

/** Some win a big prize, the others a small one. */
export const hasBigPrize = (kind: number) => isFullGroup(kind) || isInstant(kind)
/** The draw is about prizes alone. */
export const isForAll = (kind: number) => givesMoneyBack(kind) || hasBigPrize(kind)
/** Only the draw decides who gets the goods. */
export const gwPCntTypeList = [0, 1, 2, 7, 8, 9, 10, 11]
export const drawsGoods = (kind: number) => gwPCntTypeList.includes(kind)
/** Each buyer knows what he has won as soon as he has paid. */
export const isDrawnAtOnce = (kind: number) => isInstant(kind) || kind === GWType.grades || kind === GWType.coins
/** There is nothing to win. */
export const gwDirectBuyTypeList = [GWType.package, GWType.direct]
export const isWithoutDraw = (kind: number) => gwDirectBuyTypeList.includes(kind)
/** What is bought are shopping coins or a coupon: they are there at once, so nobody sends them or hands them over. Only money pays for them. */
export const isVirtual = (kind: number, productAttribute: number) => kind === GWType.coins || productAttribute === 1

// ---- Rule texts ----

/** `type`: what the platform, or a shop, says on a subject. */
export const RuleType = {
  compliance: 1,
  privacy: 2,
  licences: 3,
  draws: 4,
  newcomers: 5,
  invitations: 6,
  protection: 8,
  lotteries: 13,
  coins: 14,
  posters: 16,
  userAgreement: 17,
  growth: 19,
  drawsAtShop: 21,
  about: 22,
  entry: 23,
  promoters: 24,
  withdrawable: 26, // What of a shop's money it can withdraw, and when that arrives.
  arrival: 29,
  storedValue: 30,
  points: 31,
  recharged: 33, // What the totals of a member mean.
  spent: 34,
  levels: 35,
  firstLevel: 36,
  withdrawal: 38,
}

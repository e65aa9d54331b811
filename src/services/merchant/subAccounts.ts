import { clsCall, restCall, wholeBody } from '@/core/answer'
import { getDateTimeStr3 } from '@/core/dates'
import { getDBColInt, getDBColStr, idOf, isNull } from '@/core/values'
import { getMoneyDetailIcon } from '../wallet/billIcons'
import { dateOrNull, fields, type ListBody, listOf, money, type RawRow } from '../rows'
import { atTill, BillType, GWType, isDrawnAtOnce, isFullGroup, isSpecialPrice, ShopBillType, shopRefunds, SoldAt, Way } from '../terms'

/* A shop's money lies in sub-accounts at the payment providers, and in one of the platform's own. Amounts are yuan. */

// ---- Movements, as the merchant sees them ----

/** Where an order was placed: 0 at the shop or online, 1 take-away, 2 at the till. */
function channelOf(odtype: number, way: number) {
  if (odtype === atTill) return { takeOut: SoldAt.till, channel: '收银机' } as const
  if (way === Way.brought) return { takeOut: SoldAt.takeaway, channel: '外卖' } as const
  return { takeOut: SoldAt.shop, channel: [Way.packed, Way.eatenIn].includes(way) ? '到店' : '线上' } as const
}
const draws: [name: string, fits: (kind: number) => boolean][] = [
  ['满团开奖', isFullGroup],
  ['即时开奖', isDrawnAtOnce],
  ['特价', isSpecialPrice],
  ['优惠套餐', kind => kind === GWType.package],
]
const payments = Object.entries({ 微信支付: [30, 10, 13, 14, 15, 20, 23, 24, 25, 1], 支付宝支付: [31, 11, 21, 2] })

interface Movement {
  channel: string
  /** With the product's name behind it, if there is one. */
  named: (title: string) => string
  isAtTill: boolean
  draw: string
  /** The server's word for it. */
  word: string
  tdesc: string
  pay: number
  clearingform: number
}
/** The third says whether it came in (1), went out (0), or only passed through (-1). */
type Told = [itemTitle: string, itemDescribe: string, isAdd: 1 | 0 | -1]
const tell: [types: number[], told: (movement: Movement, type: number) => Told][] = [
  [[ShopBillType.toWechat, BillType.withdrawn], () => ['商家钱包—余额提现', '', 0]],
  [
    [ShopBillType.share],
    ({ channel, draw, clearingform }) => [
      [channel, draw, clearingform === 1 ? '商家保底收入' : '商家分成'].filter(Boolean).join('-'),
      '',
      1,
    ],
  ],
  [[ShopBillType.service], ({ channel, named }) => [named(`平台${channel}扣点`), '', 0]],
  [[ShopBillType.tax], ({ channel, named }) => [named(`平台${channel}扣税`), '', 0]],
  [[ShopBillType.delivery], ({ channel, named }) => [named(`${channel}配送费`), 'UU跑腿', 0]],
  [[BillType.won], ({ channel, named, tdesc }) => [named(`${channel}红包发放`), tdesc, 0]],
  [
    [BillType.paid, BillType.paidOutside, BillType.paidWithCoins, BillType.paidWithStored],
    ({ channel, named, isAtTill, pay }, type) => {
      const paidBy: Record<number, string> = {
        [BillType.paid]: '余额支付',
        [BillType.paidOutside]: payments.find(([, codes]) => codes.includes(pay))?.[0] ?? '',
        [BillType.paidWithCoins]: '购物币支付',
      }
      return [named(channel + (isAtTill ? '点单' : '订单')), paidBy[type] ?? '', -1]
    },
  ],
  [[ShopBillType.rebate, ShopBillType.commission], ({ channel, named, word }) => [named(`${channel}返佣`), word, 0]],
  [shopRefunds, ({ channel, named, isAtTill }) => [named(channel + (isAtTill ? '退款' : '订单退款')), '已退款', 0]],
]

export type SubAccountBillRow = ReturnType<typeof billRowOf>
function billRowOf(row: RawRow) {
  const texts = fields(row, ['payNo', 'contact', 'productName', 'tdesc'], getDBColStr)
  const codes = fields(row, ['linkNo', 'periods', 'spellTotalNum', 'wxtype', 'type', 'clearingform'], getDBColInt)
  const { type, linkNo, clearingform } = codes
  const { productName } = texts
  const typeValue = getDBColStr(row.typeValue)
  const word = linkNo === 0 ? typeValue.replace(/拼团|抽红包|拼红包/g, '直购') : typeValue
  const { takeOut, channel } = channelOf(getDBColInt(row.odtype), getDBColInt(row.way))
  const movement: Movement = {
    channel,
    isAtTill: takeOut === SoldAt.till,
    word,
    tdesc: texts.tdesc,
    clearingform,
    draw: draws.find(([, fits]) => fits(getDBColInt(row.spellType)))?.[0] ?? '',
    pay: getDBColInt(row.pay),
    named: title => (productName ? `${title}-${productName}` : title),
  }
  const told = tell.find(([types]) => types.includes(type))?.[1]
  const [itemTitle, itemDescribe, isAdd] = told?.(movement, type) ?? ([word, '', 1] satisfies Told)
  const counterpart = getDBColInt(isNull(row.guserid) ? row.pguserid : row.guserid)
  const createDate = dateOrNull(row.createDate)
  return {
    ...codes,
    id: idOf(row.id),
    payNo: texts.payNo,
    /** Of a withdrawal: how far it is, and why it has failed. */
    ...fields(row, ['status', 'statusDesc', 'failReason'], getDBColStr),
    contact: texts.contact,
    product_id: getDBColStr(row.productId ?? row.product_id),
    pId: getDBColInt(row.pId ?? row.pid),
    typeValue: word,
    takeOut,
    iconSrc: getMoneyDetailIcon(takeOut, type),
    itemTitle,
    itemDescribe,
    isAdd,
    createDate,
    createDateStr: getDateTimeStr3(createDate, '-', 102),
    /** Without its sign: that is `isAdd`. */
    money: Math.abs(money(row.money)),
    /** Where the title doesn't say it already. */
    productName: itemTitle.includes(productName) ? '' : productName,
    userId: [1, 3].includes(type) ? counterpart : getDBColInt(row.userId),
    /** Whose name is the `contact`. */
    buyerId: getDBColInt(row.userId),
  }
}
export const dowithCommonGetSubAccountList = (rows?: unknown) => listOf(rows).map(billRowOf)
/** What can be taken out of the platform's account, and what has moved there. */
export const shopBillOf = ({ user, list }: { user?: RawRow | null; list?: unknown }) => ({
  inmoney: money(user?.inmoney),
  list: dowithCommonGetSubAccountList(list),
})

/** These two tell their success otherwise than the rest of their protocol. */
const success = (code: number) => code === 0 || code === 200
const movements = { paging: 'pSize', success, answer: ({ data }: ListBody) => dowithCommonGetSubAccountList(data) } as const
export const getQZVSubAccountList = restCall('getQZVSubAccountList', {
  path: 'spellorder/QueryShopMoney',
  label: '获取禾木集动账明细',
  ...movements,
})
export const getSubAccountList = restCall('getSubAccountList', {
  path: 'spellorder/QuerySplitMoney',
  label: '获取非禾木集动账明细',
  ...movements,
})
export const getSubAccountMonthList = restCall('getSubAccountMonthList', {
  path: 'spellorder/QueryMonthMoney',
  label: '获取非禾木集动账月明细',
  paging: 'pSize',
  answer: wholeBody<object>(),
})
export const getSubAccountBlockedList = restCall('getSubAccountBlockedList', {
  path: 'spiltOrderRecord/list',
  label: '获取冻结记录',
  paging: 'pageSize',
  answer: wholeBody<object>(),
})
/** The same as the first, by the older protocol. */
export const getShopMoneyList = clsCall('getShopMoneyList', {
  cls: 'product_shopapply',
  action: 'QueryShopMoney',
  label: '获取店铺动账明细',
  paging: 'pSize',
  answer: shopBillOf,
})

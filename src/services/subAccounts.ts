/*
 * Turns the raw rows of a shop's money movements into bill rows that can be shown, and declares
 * the requests for movements, withdrawals and recharges. For each row, `billRowOf` first settles
 * the channel and the wording of the kind, then lets the entry of `tellers` for the row's `type`
 * choose title, description and direction. The list requests answer with `whole` and do not
 * convert rows themselves; that is left to `dowithCommonGetSubAccountList`.
 */
import { dataOf, restCall, sent, wholeBody } from '@/core/answer'
import { getDateTimeStr3, getDBColDate } from '@/core/dates'
import { isNull, getDBColInt, getDBColStr } from '@/core/values'
import { getMoneyDetailIcon } from './billIcons'
import { dateOrNull, fields, listOf, money, type RawRow } from './rows'

// A shop's money lies with the payment providers and with the platform.

// ---- What moved ----

/** Where an order comes from: 0 the shop or online, 1 take-away, 2 the cash register. */
function channelOf(row: RawRow): { takeOut: 0 | 1 | 2; channel: string } {
  // The cash register is tested first, so `odtype` 6 wins even when `way` is 72. A `way` other
  // than 70, 71 or 72 counts as online.
  const way = getDBColInt(row.way)
  if (getDBColInt(row.odtype) === 6) return { takeOut: 2, channel: '收银机' }
  if (way === 72) return { takeOut: 1, channel: '外卖' }
  return { takeOut: 0, channel: way === 70 || way === 71 ? '到店' : '线上' }
}

/** How an order is drawn, by its type of group buy. */
const draws: Record<number, string> = {
  ...{ 8: '特价', 9: '特价', 12: '满团开奖', 13: '满团开奖', 16: '优惠套餐' },
  ...{ 14: '即时开奖', 15: '即时开奖', 18: '即时开奖', 19: '即时开奖' },
}
/**
 * No code stands in both lists, so the order of the two tests does not matter. A code in neither
 * gives an empty description.
 */
const wechatPay = [30, 10, 13, 14, 15, 20, 23, 24, 25, 1]
const alipay = [31, 11, 21, 2]
function providerOf(pay: number) {
  if (wechatPay.includes(pay)) return '微信支付'
  return alipay.includes(pay) ? '支付宝支付' : ''
}

/** What a movement is called, what is said below it, and whether it came in (1), went out (0) or went through (-1). */
interface Told {
  title: string
  describe?: string
  isAdd: 1 | 0 | -1
}
/**
 * `name` is either empty or already starts with its dash, so tellers append it without a check.
 */
type Movement = { row: RawRow; channel: string; typeValue: string; name: string }
type Teller = (movement: Movement) => Told

/**
 * Compares the label itself: whoever rewords it in `channelOf` must reword it here too.
 */
const isAtRegister = ({ channel }: Movement) => channel === '收银机'
const withdrawal: Teller = () => ({ title: '商家钱包—余额提现', isAdd: 0 })
const commission: Teller = ({ channel, name, typeValue }) => ({ title: `${channel}返佣${name}`, describe: typeValue, isAdd: 0 })
const refund: Teller = movement => ({
  title: `${movement.channel}${isAtRegister(movement) ? '退款' : '订单退款'}${movement.name}`,
  describe: '已退款',
  isAdd: 0,
})
/**
 * Builds a teller from a function that words the means of payment. Type 27 derives it from the
 * row's `pay` code, the others ignore that code and give a fixed text.
 */
const payment =
  (describeOf: (pay: number) => string): Teller =>
  movement => ({
    title: `${movement.channel}${isAtRegister(movement) ? '点单' : '订单'}${movement.name}`,
    describe: describeOf(getDBColInt(movement.row.pay)),
    isAdd: -1,
  })

/**
 * Keyed by the row's `type`. A type without an entry is no error: `billRowOf` then shows its
 * `typeValue` as money that came in.
 */
const tellers: Record<number, Teller> = {
  1({ row, channel }) {
    // Undefined for a `spellType` not listed in `draws`; the filter below then drops it along with
    // its dash. `way` 72 with `spellType` 14 gives 外卖-即时开奖-商家分成, while `way` 70 without a draw and
    // `clearingform` 1 gives 到店-商家保底收入.
    const draw = draws[getDBColInt(row.spellType)]
    const share = getDBColInt(row.clearingform) === 1 ? '商家保底收入' : '商家分成'
    return { title: [channel, draw, share].filter(Boolean).join('-'), isAdd: 1 }
  },
  2: withdrawal,
  3: ({ channel, name }) => ({ title: `平台${channel}扣点${name}`, isAdd: 0 }),
  4: withdrawal,
  5: ({ channel, name }) => ({ title: `平台${channel}扣税${name}`, isAdd: 0 }),
  6: refund,
  7: ({ channel, name }) => ({ title: `${channel}配送费${name}`, describe: 'UU跑腿', isAdd: 0 }),
  18: payment(() => '余额支付'),
  20: refund,
  22: ({ row, channel, name }) => ({ title: `${channel}红包发放${name}`, describe: getDBColStr(row.tdesc), isAdd: 0 }),
  26: refund,
  27: payment(providerOf),
  28: commission,
  29: commission,
  32: refund,
  35: payment(() => '购物币支付'),
  36: refund,
  37: payment(() => ''),
}

export type SubAccountBillRow = ReturnType<typeof billRowOf>
function billRowOf(row: RawRow) {
  const numbers = fields(row, ['periods', 'spellTotalNum', 'linkNo', 'clearingform', 'wxtype', 'type'], getDBColInt)
  const { type, linkNo } = numbers
  const { takeOut, channel } = channelOf(row)
  const kind = getDBColStr(row.typeValue)
  // What was bought directly was in no group.
  const typeValue = linkNo === 0 ? kind.replace(/拼团|抽红包|拼红包/g, '直购') : kind
  const productName = getDBColStr(row.productName)
  // An empty product name stays empty here, so that no title ends in a lone dash.
  const movement = { row, channel, typeValue, name: productName && `-${productName}` }
  const { title, describe = '', isAdd } = tellers[type]?.(movement) ?? { title: typeValue, isAdd: 1 as const }

  // Used for types 1 and 3 only; other rows keep their own `userId`. With `guserid` null and
  // `pguserid` 8 the user is 8.
  const other = getDBColInt(isNull(row.guserid) ? row.pguserid : row.guserid)
  // `productName` is blanked when the title already contains it, so a page can show both without
  // repeating it. Titles of type 1 leave the product out, so there it normally remains.
  return {
    ...numbers,
    ...fields(row, ['payNo', 'contact'], getDBColStr),
    product_id: getDBColStr(row.productId),
    pId: getDBColInt(row.pid),
    typeValue,
    takeOut,
    iconSrc: getMoneyDetailIcon(takeOut, type),
    itemTitle: title,
    itemDescribe: describe,
    isAdd,
    createDate: dateOrNull(row.createDate),
    createDateStr: isNull(row.createDate) ? '' : getDateTimeStr3(getDBColDate(row.createDate), '-', 102),
    /** Its sign is `isAdd`. */
    money: Math.abs(money(row.money)),
    productName: title.includes(productName) ? '' : productName,
    userId: type === 1 || type === 3 ? other : getDBColInt(row.userId),
  }
}
export const dowithCommonGetSubAccountList = (rows: unknown) => listOf(rows).map(billRowOf)

const whole = wholeBody<RawRow>()

export const getQZVSubAccountList = restCall('getQZVSubAccountList', {
  path: 'spellorder/QueryShopMoney',
  label: '获取禾木集动账明细',
  paging: 'pSize',
  // Both codes count as success for this list and the next one; the other lists here set no such
  // rule.
  success: code => code === 0 || code === 200,
  answer: whole,
})
export const getSubAccountList = restCall('getSubAccountList', {
  path: 'spellorder/QuerySplitMoney',
  label: '获取非禾木集动账明细',
  paging: 'pSize',
  success: code => code === 0 || code === 200,
  answer: whole,
})
export const getSubAccountMonthList = restCall('getSubAccountMonthList', {
  path: 'spellorder/QueryMonthMoney',
  label: '获取非禾木集动账月明细',
  paging: 'pSize',
  answer: whole,
})
/**
 * The name of the paging parameter differs between these lists (`pSize`, `pageSize`, `pageNo`), so
 * it can't be copied from one to another.
 */
export const getSubAccountBlockedList = restCall('getSubAccountBlockedList', {
  path: 'spiltOrderRecord/list',
  label: '获取冻结记录',
  paging: 'pageSize',
  answer: whole,
})

// ---- What was paid out and in ----

export const withdrawSubAccount = restCall('withdrawSubAccount', {
  path: 'fund/withdraw',
  method: 'POST',
  label: '分账户提现操作',
  answer: dataOf<unknown>(),
})
/**
 * `amount` is in cents, so 16.80 yuan has to be given as 1680.
 */
interface MerchantWithdrawRequest {
  companyId: number
  mchId: string
  platform: 'YIN_SHEN'
  /** In cents. */
  amount: number
  userName: string
}
/**
 * Shares its path with `withdrawSubAccount`, but takes its input as one typed record.
 */
export const submitMerchantWithdraw = restCall('submitMerchantWithdraw', {
  path: 'fund/withdraw',
  label: '分账户提现操作',
  record: sent<MerchantWithdrawRequest>(),
  answer: dataOf<unknown>(),
})
export const getwithdrawSubAccountList = restCall('getwithdrawSubAccountList', {
  path: 'fund/withdraw/list',
  label: '获取提现记录',
  paging: 'pageNo',
  answer: whole,
})
export const getRechargeSubAccountList = restCall('getRechargeSubAccountList', {
  path: 'sprecord/list',
  label: '获取充值记录',
  paging: 'pSize',
  answer: whole,
})
export const getRechargePayFlowInfo = restCall('getRechargePayFlowInfo', {
  path: 'sprecord/set',
  method: 'POST',
  label: '查询充值流水信息',
  answer: dataOf<unknown>(),
})

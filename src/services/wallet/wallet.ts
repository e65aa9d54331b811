import { findLast } from '@/core/lists'
import { GWPeriodStatus, LedgerStatus } from '../terms'
import { clsCall, dataOf, ownCall, restCall } from '@/core/answer'
import { ask } from '@/core/ask'
import { getDateTimeStr, getDBColDate } from '@/core/dates'
import { accAdd, sumOf } from '@/core/money'
import type { Value } from '@/core/query'
import { store } from '@/core/store'
import { replaceStrMiddleChar } from '@/core/text'
import { getDBColInt, getDBColStr, idOf } from '@/core/values'
import { fields, headPicture, type ListBody, listOf, money, type RawRow, rowsOf } from '../rows'

// ---- What a user has. All amounts are yuan, and a coin is one yuan. ----

const amounts = [
  'balance', // What he can withdraw.
  'bi_balance', // His shopping coins.
  'dfamt', // Still to come, in money and in coins.
  'dfamt_bi',
  'bi_buy', // Coins that he bought, got back and won.
  'bi_ret',
  'bi_win',
  'bi_use', // Coins that he spent, in two ways.
  'bi_hdec',
  'pay_tx', // Withdrawn, paid by WeChat or Alipay, and paid otherwise.
  'pay_wxzfb',
  'pay_oth',
  'tguan1', // Rebates for promotion, and as a commander: received, and still to come.
  'tguan2',
  'tzhang1',
  'tzhang2',
  'red1', // Red envelopes likewise.
  'red2',
  'retamt', // Refunds of group buys, of the older and the newer kind.
  'newret',
] as const

export type WalletSummary = ReturnType<typeof summaryOf>
const summaryOf = (row: RawRow) => ({
  ...fields(row, amounts, money),
  /** How many users he has won, and how many are in his group buys. */
  ...fields(row, ['tgnum', 'tznum'], getDBColInt),
})

const balanceNow = clsCall('getCZJMyBalance', {
  cls: 'product_custservice',
  action: 'myBalanceNew',
  label: '获取我的余额表',
  before: ['userId'],
  answer: (body: ListBody) => summaryOf(rowsOf(body)[0] ?? {}),
})
/** What the current user has is the store's, too. */
function remember(userId: number, balance?: number) {
  if (balance !== undefined && userId === store.sidebar.curUserId) store.toggleCurBalanceAmount(balance)
}
export const getCZJMyBalance = ownCall('getCZJMyBalance', async (userId: number) => {
  const answer = await ask(balanceNow, { userId })
  remember(userId, answer.data && Math.max(0, answer.data.balance))
  return answer
})

/** How much money the app lets a user withdraw in a day, and how much he has withdrawn today. */
const limitsOf = ({ cList, cmoneyList }: RawRow) => ({
  dayLimit: money(findLast(listOf(cList), ({ application }) => getDBColInt(application) === 1)?.max_money),
  withdrawnToday: sumOf(listOf(cmoneyList), ({ totalMoney }) => money(totalMoney)),
})
const balanceBefore = clsCall('getMyBalance', {
  cls: 'main_moneyBalance',
  action: 'myBalance',
  label: '获取我的余额表',
  before: ['userId'],
  answer: ({ data }: { data: { balance?: RawRow | null } | null }) => {
    const row = { ...data?.balance }
    return { ...fields(row, ['totalmoney', 'money_total_bi'], money), ...limitsOf(row) }
  },
})
/** Its older form: money and coins alone, and what of the money may be withdrawn. */
export const getMyBalance = ownCall('getMyBalance', async (userId: number) => {
  const answer = await ask(balanceBefore, { userId })
  remember(userId, answer.data?.totalmoney)
  return answer
})

// ---- How it came and went ----

/** A movement of money, coins, red envelopes, rebates or refunds. */
export type SmallChangeEntry = ReturnType<typeof entryOf>
const entryOf = (row: RawRow) => ({
  id: idOf(row.id),
  ...fields(
    row,
    [
      'type',
      'ptype', // 4 and 6 are refunds.
      'gid',
      'periods',
      'totalNum',
      'linkNo', // 0 for a direct purchase.
      'isRead',
      'pay_type', // A `PaidBy`.
    ],
    getDBColInt,
  ),
  /** A `LedgerStatus`. Where there is no number it is done. */
  status: Number.isNaN(Number(row.status)) ? LedgerStatus.done : Number(row.status),
  // `typeValue` is the type in words.
  ...fields(row, ['typeValue', 'remark', 'partner_trade_no', 'createDate', 'orderId', 'payNo', 'snlist'], getDBColStr),
  productName: getDBColStr(row.productName) || getDBColStr(row.remark),
  remarkDescr: getDBColStr(row.remarkDescr),
  /** Above 0 it came in, below it went out. */
  money: money(row.money),
  /** What was paid for it, and what of a withdrawal has arrived; as much where nothing is said. */
  bmoney: money(getDBColStr(row.bmoney) || row.money),
  actualAmount: money(row.actualAmount ?? row.money),
  hasFailed: row.status === 'failed' || getDBColInt(row.status) === LedgerStatus.lapsed,
})

/** Of a user, by `type`, `status`, `orderId`, `payNo` or a number in its `keyword`. As `type` 1 to 3 stand for red packets, coins and the rest. */
export const getSmallChangePageList = clsCall('getSmallChangePageList', {
  cls: 'redEnvelope_changePurse',
  action: 'changePurseInfo',
  label: '获取零钱明细列表',
  before: ['userId'],
  paging: 'pageSize?',
  answer: (body: ListBody) => rowsOf(body).map(entryOf),
})
/** The sums of some kinds (`type`). */
export const getAmountSmallChangeByType = clsCall('getAmountSmallChangeByType', {
  cls: 'redEnvelope_changePurse',
  action: 'TotalMoneyChangeRecord',
  label: '分类零钱金额统计',
  before: ['userId'],
  answer: dataOf<RawRow | RawRow[] | null>(),
})
/** The entries `ids`, joined by commas, count as seen. */
export const setSmallChangeReaded = clsCall('setSmallChangeReaded', {
  cls: 'redEnvelope_surplusMoney',
  action: 'saveIsRead',
  label: '零钱明细修改已读状态',
  before: ['userId'],
  answer: dataOf<unknown>(),
})
const saveEntry = clsCall('saveSmallChangeInfo', {
  cls: 'redEnvelope_surplusMoney',
  action: 'saveMoney',
  label: '新增零钱明细',
  before: ['userId'],
  answer: dataOf<unknown>(),
})
export const saveSmallChangeInfo = ownCall(
  'saveSmallChangeInfo',
  (userId: number, entry: object, more: Readonly<Record<string, Value | undefined>> = {}) =>
    ask(saveEntry, { ...more, userId, datajson: JSON.stringify(entry) }),
)

// ---- Coins that are bought, and what a shop sells of them ----

/** Receipts are passed on, and anybody can look for somebody. */
const masked = (mobile: unknown) => replaceStrMiddleChar(getDBColStr(mobile), 3, 4, '*')

/** A recharge: who has got the coins (`contact`, `userId`), and who has paid for them (`bcontact`, `buserId`). */
export type CoinLedgerEntry = ReturnType<typeof rechargeOf>
const rechargeOf = (row: RawRow) => ({
  ...entryOf(row),
  /** What was paid for them. Coins that came in another way have cost nothing. */
  bmoney: money(row.bmoney),
  ...fields(row, ['userId', 'buserId'], getDBColInt),
  ...fields(row, ['contact', 'bcontact'], getDBColStr),
  mobile: getDBColInt(row.userId) === store.sidebar.curUserId ? getDBColStr(row.mobile) : masked(row.mobile),
  ...fields(row, ['headerImg', 'bheaderImg'], headPicture),
})
/** What has happened to the coins of a user (`userId`), by `type`, or the one with the number `partner_trade_no`. */
export const getRechangePageList = clsCall('getRechangePageList', {
  cls: 'redEnvelope_changePurse',
  action: 'getChongZhiList',
  label: '获取充值明细列表',
  paging: 'pageSize?',
  answer: (body: ListBody) => rowsOf(body).map(rechargeOf),
})
/** Somebody to buy coins for, by his id or mobile number (`searchkey`). */
export const getRechargeUser = clsCall('getRechargeUser', {
  cls: 'main_user',
  action: 'getchongzhiuser',
  label: '查询充值用户',
  before: ['searchkey'],
  answer: ({ data }: { data: RawRow | null }) =>
    data && {
      userId: getDBColInt(data.id),
      userName: getDBColStr(data.contact),
      mobile: masked(data.mobile),
      avatar: headPicture(data.headerImg),
    },
})
/** Whether a user (`userId`) may still buy a plan (`productId`). */
export const getRechargeItemLimit = restCall('getRechargeItemLimit', {
  path: 'moneyChangeRecord/check',
  label: '获取充值限制',
  answer: dataOf<unknown>(),
})
/** A plan to buy coins by. */
export type PayRankItem = ReturnType<typeof planOf>
const planOf = (row: RawRow) => {
  /** What it costs, and how many coins it brings: some shops say only what they add. */
  const price = money(row.price ?? row.money)
  const num = money(row.num) || money(accAdd(price, money(row.give_Amount ?? row.giveAmount ?? row.gift)))
  return {
    ...fields(
      row,
      [
        'id',
        'freely', // 1: any amount, a coin for each yuan.
        'tries_limit', // How often a user may buy it, 0 for always.
      ],
      getDBColInt,
    ),
    name: getDBColStr(row.name) || getDBColStr(row.productName),
    describe: getDBColStr(row.describe),
    price,
    num,
  }
}
/** The plans of a shop (`companyId`). */
export const getRechargeItemList = clsCall('getRechargeItemList', {
  cls: 'main_member',
  action: 'memberList',
  label: '获取充值选项',
  answer: ({ data }: { data: { payRankList?: unknown } | null }) => listOf(data?.payRankList).map(planOf),
})

// ---- What a commander earns ----

/** A commander's share in the profit of one of his cases. */
export type HeadCommissionRow = ReturnType<typeof commissionOf>
const commissionOf = (row: RawRow) => ({
  id: idOf(row.id),
  ...fields(row, ['pstatus', 'gid', 'totalNum', 'periods'], getDBColInt),
  productName: getDBColStr(row.productName),
  profit: money(row.money),
  /** He gets it when the buyers can't return the goods any more. */
  isPending: getDBColInt(row.pstatus) === GWPeriodStatus.drawn,
  updateDateStr: row.updateDate ? getDateTimeStr(getDBColDate(row.updateDate), '/', true) : '',
  orderNo: getDBColStr(row.partner_trade_no),
})
export const getGWHeadCommissionList = clsCall('getGWHeadCommissionList', {
  cls: 'main_moneyBalance',
  action: 'getTZMoneyDetailList',
  label: '获取团长返佣明细列表',
  before: ['userId'],
  paging: 'pageSize',
  answer: ({ data }: { data: unknown }) => listOf(data).map(commissionOf),
})

import { FundBusinessType, FundFeeType, ShopAccount } from '@/services/terms'
import { type Asked, onlyAtCounter, type Operations, refuse, Whole } from '../operation'
import { longId, pagedShort } from '../lists'
import type { ShopWithdrawal } from '../rows/shopLedger'
import type { State } from '../state'
import { timeText } from '../time'
import { cents } from '../wallet/ledger'
import { balanceAt } from '../wallet/shopBalance'
import { bookAtShop } from '../wallet/shopLedger'
import { papersOf } from './shopRecords'

const names = { bank: '银行卡提现', wx: '微信提现', zfb: '支付宝提现' }
/** What the bank keeps, in cents. */
const bankCharge = 100

function move({ companyId, accountType, transactionNo, way }: ShopWithdrawal, amount: number, state: State, now: Date) {
  const movement = { companyId, accountType, transactionNo, businessType: FundBusinessType.withdrawal, reason: names[way] }
  bookAtShop(movement, [[FundFeeType.withdrawal, amount]], state, now)
}

/** An amount in cents that an account has. */
function checkAmount(
  amount: number,
  { companyId, accountType }: Pick<ShopWithdrawal, 'companyId' | 'accountType'>,
  state: State,
  now?: Date,
) {
  if (!Number.isInteger(amount) || amount <= 0) refuse('请输入有效的提现金额')
  if (amount > balanceAt(companyId, state, accountType, now).available) refuse('可提现余额不足')
}

/** Takes so many cents out of an account. */
export function payOut(
  { companyId, accountType, way, transactionNo }: Pick<ShopWithdrawal, 'companyId' | 'accountType' | 'way'> & Partial<ShopWithdrawal>,
  amount: number,
  state: State,
  now = new Date(),
  status: ShopWithdrawal['status'] = 1,
) {
  checkAmount(amount, { companyId, accountType }, state, now)
  const id = state.shopWithdrawals.length + 1
  const date = timeText(now)
  const withdrawal: ShopWithdrawal = {
    id,
    companyId,
    accountType,
    way,
    status,
    failReason: '',
    transactionNo: transactionNo ?? `TX${date.replace(/\D/g, '')}${String(id).padStart(3, '0')}`,
    amount: amount / 100,
    serviceCharge: way === 'bank' ? bankCharge / 100 : 0,
    createDate: date,
    updateDate: date,
  }
  state.shopWithdrawals.unshift(withdrawal)
  move(withdrawal, -amount, state, now)
  return withdrawal
}
/** It has not arrived: the money is the shop's again. */
export function takeBack(withdrawal: ShopWithdrawal, failReason: string, state: State, now = new Date()) {
  Object.assign(withdrawal, { status: 2, failReason, updateDate: timeText(now) })
  move(withdrawal, cents(withdrawal.amount), state, now)
}

const ends = { 0: ['WAIT', '待确认收款'], 1: ['SUCCESS', '提现成功'], 2: ['FAIL', '提现失败'] } as const
/** As the records of withdrawals show it, in cents. */
export function withdrawalRow(withdrawal: ShopWithdrawal, state: State) {
  const { id, companyId, way, amount, serviceCharge, status, createDate, updateDate, failReason } = withdrawal
  const { bankName, bankAccount, leading: accountName } = papersOf(companyId, state)
  const [name, statusDesc] = ends[status]
  const steps = [
    { status: name, statusDesc, updateTime: updateDate },
    { status: 'CREATE', statusDesc: '申请提交', updateTime: createDate },
  ]
  return {
    id: longId(id),
    createDate,
    status: name,
    statusDesc,
    failReason,
    accountName,
    bankName: way === 'bank' ? bankName : names[way],
    bankAccount: way === 'bank' ? bankAccount.replace(/^(\d{4})\d+(\d{4})$/, '$1****$2') : '',
    amount: cents(amount),
    serviceCharge: cents(serviceCharge),
    processInfoList: steps,
  }
}

// ---- To the merchant's WeChat or Alipay, out of what the platform holds ----

/** The shop of an account, which only its own merchant may ask for. */
function shopOf(accountId: unknown, asked: Asked, { accounts }: State) {
  const { companyId } = accounts.find(({ id }) => id === Number(accountId)) ?? refuse('账号不存在')
  onlyAtCounter(companyId, asked)
  return companyId
}

/** While a shop has bound no account, its money goes nowhere, not to an empty name either. */
function checkPayee(bound: string, asking: string | undefined, words: string) {
  if (!bound || bound !== asking) refuse(words)
}

export const shopWithdrawalOperations: Operations = {
  // The amount that is asked for arrives whole, the bank's charge comes on top. Clients send it as parameters or as a record.
  'POST fund/withdraw': {
    shop: 'companyId',
    answer({ params, body }, state) {
      const { companyId, amount } = { ...params, ...(body as object) } as Record<string, string | number>
      const from = { companyId: Number(companyId), accountType: ShopAccount.yinsheng, way: 'bank' } as const
      // Checked without the bank's charge first: an amount of 0 is no withdrawal.
      checkAmount(Number(amount), from, state)
      payOut(from, Number(amount) + bankCharge, state)
    },
  },
  'GET fund/withdraw/list': {
    shop: 'companyId',
    answer(asked, state) {
      const own = state.shopWithdrawals.filter(({ companyId, way }) => companyId === asked.shopId && way === 'bank')
      return { list: pagedShort(own, asked).map(withdrawal => withdrawalRow(withdrawal, state)), total: own.length }
    },
  },

  'main_cashOperationguser/appCashOut': {
    owner: 'userId',
    signed: ['openid', 'userId', 'money', 'appId', 'timestamp'],
    answer(asked, state) {
      const { openid, money, guserid, userId } = asked.params
      const companyId = shopOf(guserid, asked, state)
      checkPayee(papersOf(companyId, state).wxWithdrawClientUserId, openid, '当前登录微信openId跟商户绑定微信不一致')
      checkAmount(cents(Number(money)), { companyId, accountType: ShopAccount.platform }, state)
      const partner_trade_no = `SX${Date.now()}${state.withdrawals.size}`
      state.withdrawals.set(partner_trade_no, { userId: Number(userId), money: Number(money), companyId })
      return new Whole({ rspCode: 1, data: { partner_trade_no, status: 0 } })
    },
  },
  'redEnvelope_withdrawDepositguser/withdrawDeposit': {
    owner: 'userId',
    signed: ['userId', 'partner_trade_no', 'appId', 'timestamp'],
    answer(asked, state) {
      const { partner_trade_no: number = '', username, password } = asked.params
      const order = state.withdrawals.get(number)
      const account = state.accounts.find(account => account.username === username && account.password === password)
      if (!order?.companyId || order.userId !== asked.userId || account?.companyId !== order.companyId) return refuse('提现单不存在')
      onlyAtCounter(order.companyId, asked)
      const from = { companyId: order.companyId, accountType: ShopAccount.platform, way: 'wx', transactionNo: number } as const
      const known = state.shopWithdrawals.find(({ id }) => id === order.withdrawalId)
      const { id, status, takenAt } = known ?? payOut(from, cents(order.money), state, new Date(), 0)
      order.withdrawalId = id
      // Asked for again, a withdrawal is not made twice: the answer says how far it has come.
      if (status !== 0 || takenAt) return { state: status === 2 ? 'CANCELLED' : 'SUCCESS' }
      return { state: 'WAIT_USER_CONFIRM', mchId: 'local', appId: 'local', package: number }
    },
  },
  'product_payserver/alipayshopwithdraw': {
    role: 'personal',
    signed: ['appId', 'timestamp', 'price'],
    answer(asked, state) {
      const { uid, user_id } = { ...asked.params, ...(asked.body as Record<string, string>) }
      const companyId = shopOf(uid, asked, state)
      checkPayee(papersOf(companyId, state).alipayWithdrawClientUserId, user_id, '当前登录支付宝跟商户绑定支付宝不一致')
      payOut({ companyId, accountType: ShopAccount.platform, way: 'zfb' }, cents(Number(asked.params.price)), state)
      return new Whole({ alipay_fund_trans_uni_transfer_response: { code: '10000' } })
    },
  },
}

/** Only a test that plays WeChat says so: the merchant has taken the money there, or not. */
export function endTransfer(number: string, isTaken: boolean, state: State) {
  const withdrawal = state.shopWithdrawals.find(({ id }) => id === state.withdrawals.get(number)?.withdrawalId)
  if (withdrawal?.status !== 0 || withdrawal.takenAt) return
  if (isTaken) withdrawal.takenAt = Date.now()
  else takeBack(withdrawal, '用户取消收款', state)
}
/** WeChat knows at once that the money was taken, our records hear of it a minute later. */
export function recordTransfers({ shopWithdrawals }: State, now = new Date()) {
  for (const withdrawal of shopWithdrawals)
    if (withdrawal.status === 0 && withdrawal.takenAt && withdrawal.takenAt + 60_000 <= now.getTime())
      Object.assign(withdrawal, { status: 1, updateDate: timeText(now) })
}

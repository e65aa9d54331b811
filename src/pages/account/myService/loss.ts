/*
 * Words the warning about closing an account from two requests that run side by side. A holding of
 * 0 drops out, and if nothing is left a general sentence takes the place of the list.
 */
import { ask } from '@/core/ask'
import { formatAmount } from '@/core/money'
import * as AppCommon from '@/services/AppCommon'

/** What a user loses with his account: with his own figures, where they are known. */
export async function lossText(userId: number): Promise<string> {
  const [{ data: wallet }, { data: coupons }] = await Promise.all([
    ask(AppCommon.getCZJMyBalance, userId),
    ask(AppCommon.getCouponList, { userId, isUsed: 0 }, { size: 1000, index: 1 }),
  ])
  // An unknown amount becomes Infinity and so passes the filter: without wallet data 余额 and 购物币
  // are named bare.
  const owned = [
    { name: '余额', amount: wallet?.balance, text: wallet && `${formatAmount(wallet.balance)}元` },
    { name: '购物币', amount: wallet?.bi_balance, text: wallet && `${formatAmount(wallet.bi_balance)}枚` },
    { name: '优惠券', amount: coupons?.articles.length, text: coupons && `${coupons.articles.length}张` },
  ].filter(({ amount = Infinity }) => amount > 0)
  const names = owned.map(({ name, text = '' }) => name + text).join('、')
  return names ? `注销后，${names}全部失效，不能找回。` : '账户注销后不能恢复。'
}

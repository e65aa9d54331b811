import type { Purse, WithdrawalWay, Withdrawn } from '@/components/wallet/purse'
import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { type AccountInfo, store } from '@/core/store'
import { getDBColStr } from '@/core/values'
import * as MerchantApi from '@/services/merchant/MerchantApi'

/** Withdrawals to WeChat and to Alipay, as the movements of a shop's account number them. */
export const payoutTypes = { wx: 2, zfb: 4 }
const endings: Record<string, Withdrawn['state']> = { success: 'arrived', fail: 'failed', refund: 'failed', close: 'failed' }
/** Whatever else a record says is on its way: WeChat is asked about it by its number, and Alipay won't have it a second time. */
const stateOf = (type: number, status: string) => endings[status.toLowerCase()] ?? (type === payoutTypes.wx ? 'waiting' : 'arrived')

/** Where a shop's money goes: its merchant's ids, empty while there is none. */
export async function payeesOf(id: number): Promise<Outcome<Record<WithdrawalWay, string>>> {
  const { data, failure } = await ask(MerchantApi.getCompanyAllInfoList, { id })
  if (failure) return { failure }
  const { wxWithdrawClientUserId: wx, alipayWithdrawClientUserId: zfb } = data.companyMsg
  return { data: { wx: getDBColStr(wx), zfb: getDBColStr(zfb) } }
}

/** What a shop has with the platform. Its merchant takes it out, to the account that he was offered (`bound`) and to no other. */
export const shopPurse = ({ id: guserid, companyId, username, password = '' }: AccountInfo, bound?: Purse['bound']): Purse => ({
  name: `shopWithdrawal-${companyId}`,
  records: '提现记录',
  bound,
  async look() {
    const { data, failure } = await ask(
      MerchantApi.getShopMoneyList,
      { guserid, type: Object.values(payoutTypes).join() },
      { size: 15, index: 1 },
    )
    if (failure) return { failure }
    return {
      data: data.list.map(({ id, type, money, status, payNo: partner_trade_no, createDate }) => ({
        id,
        way: type === payoutTypes.wx ? 'wx' : 'zfb',
        state: stateOf(type, status),
        money,
        partner_trade_no,
        since: createDate?.getTime(),
      })),
    }
  },
  order(openid, money) {
    return ask(MerchantApi.getWXShopWithdrawOrderID, { openid, userId: store.sidebar.curUserId, money, appType: 1, guserid })
  },
  payOut(partner_trade_no) {
    return ask(MerchantApi.withDrawWeChatStoreMoney, { userId: store.sidebar.curUserId, partner_trade_no, username, password })
  },
  payToAlipay: (user_id, price) => ask(MerchantApi.getStoreAlipayWithdraw, { uid: guserid, user_id, price, body: 'APP提现', hand: 'app' }),
})

import { getCommonRestAPI, postCommonRestAPI } from '@/core/requestApi'
import { pendingGet, pendingPost } from './rest'

// ---- A user takes money out of his purse, in two steps ----

type WithdrawCheck = { userId: number; amount: number; appType: 1 } & (
  { withdrawTag: '1'; openid: string } | { withdrawTag: '2'; targetId: string; pid: string; env: 'production' }
)
/** Gives what the second step takes: a trade number for WeChat (1), an authorisation code for Alipay (2). */
export const withdrawCheckGMPerson = pendingPost<WithdrawCheck, string>('个人提现检查', 'app/pay/withdraw-check')

type Withdrawal = { userId: number; amount: number } & (
  { withdrawTag: 1; partnerTradeNo: string } | { withdrawTag: 2; targetId: string; authCode: string; hand: 'app'; body: ''; showName: '' }
)
/** Unlike all others this answer has words of its own. A `txcode` from 0 on is success, but for 500. */
export const withdrawGMPerson = (withdrawal: Withdrawal) =>
  postCommonRestAPI<{ txcode: number; txmsg?: string; txdata?: unknown }>('个人提现', 'app/pay/withdraw', withdrawal)

// ---- What shops pay to users ----

/** A red packet that a merchant bears. */
export interface MerchantRedPacketRecord {
  /** 1 is still to be drawn. */
  status: number
  statusName: string
  productName: string
  typeName: string
  amount: number
  feeType: number
  /** JSON text, or nothing. */
  extendJson: string
}
export const getYSRedpacketDetail = pendingGet<MerchantRedPacketRecord[]>('获取红包详情', 'fund/withdraw/queryRedEnvelopeList')

/** What a shop's promoter has earned. The answer speaks as the query protocol does. */
export const getPublicizeRewardList = (parameters: Record<string, string | number>) =>
  getCommonRestAPI<{ rspCode: number; rspMsg?: string; list?: Record<string, unknown>[] }>(
    '获取门店推广奖励明细',
    'rewardrecord/list',
    parameters,
  )

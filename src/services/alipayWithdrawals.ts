import { clsCall, wholeBody } from '@/core/answer'

/** What the Alipay app takes to tell who its user is (`auth`). `target_id` is a number of our own. */
export const alipayAuthInfo = clsCall('alipayAuthInfo', {
  cls: 'product_payserver',
  action: 'alipayAuthInfo',
  label: '获取支付宝授权信息',
  answer: wholeBody<{ auth?: string }>(),
})

interface TransferAnswer {
  alipay_fund_trans_uni_transfer_response?: { code?: string; sub_msg?: string }
}
/** Pays `price` out of a user's purse (`uid`) to Alipay's `user_id`. Answers why it was not paid, with nothing that it was. */
export const getalipaywithdraw = clsCall('getalipaywithdraw', {
  cls: 'product_payserver',
  action: 'alipaywithdraw',
  label: '支付宝提现',
  signed: ['price'],
  answer: ({ alipay_fund_trans_uni_transfer_response: transfer }: TransferAnswer) =>
    transfer?.code === '10000' ? '' : transfer?.sub_msg || '提现失败',
})

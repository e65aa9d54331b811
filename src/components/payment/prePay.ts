import { accMul } from '@/core/money'
import { store } from '@/core/store'
import { getDBColInt } from '@/core/values'
import type { PrePayRequest } from '@/services/order/payment'
import { PayKind } from '@/services/terms'
import { couponIdsOf, type OrderPayParams, type ValidPayAmount } from './payment'
import { isOnline, payModeCode, payTag } from './payWays'

/** True when cash or coins pay a part, and a provider takes the rest. */
export const isCombined = ({ balanceAmount, coinAmount }: ValidPayAmount) => balanceAmount > 0 || coinAmount > 0

const headOf = ({ kind, orderPayType = 0 }: OrderPayParams) => [kind, orderPayType, store.sidebar.payMainObjId]

/** The text that travels through the payment provider back to the server: what is paid, to whom, and how. */
export function attachOf(params: OrderPayParams, choice: ValidPayAmount): string {
  const { payType, payAmount, balanceAmount, coinAmount } = choice
  const code = payModeCode(payAmount > 0 ? payType : 'zero', isCombined(choice))
  const head = [...headOf(params), code, ...(isCombined(choice) ? [balanceAmount, coinAmount] : [])].join('_')
  return [head, params.attachInfo, ...(payType === 'zfb' || isCombined(choice) ? [store.sidebar.curUserId] : [])].join()
}
/** Without the numbers of a choice: an order is paid with the coins that were just bought for it. */
export const attachWithoutChoice = (params: OrderPayParams) => [...headOf(params), 0].join('_')

const centsPerYuan = 100

/** The request that prepares the payment at the server. */
export function prePayRequest(params: OrderPayParams, choice: ValidPayAmount, attach = attachOf(params, choice)): PrePayRequest {
  const { kind, orderId, attachInfo, curMbrInfo } = params
  const { payType, payAmount, balanceAmount, coinAmount } = choice
  const { curUserId, wxPublicOpenId } = store.sidebar
  const tag = payTag(payType)
  const common = {
    payTag: tag,
    orderType: kind,
    userId: curUserId,
    payAmount,
    openId: payType === 'wx' ? wxPublicOpenId : 'h5app',
    attach,
  }
  const [first, second, third] = attachInfo.split('_')

  if (kind === PayKind.coins) {
    const receiver = getDBColInt(second)
    const isForOther = receiver !== curUserId
    const forWhom = { receiveUserId: isForOther ? receiver : null, rechargeMode: isForOther ? 2 : 1 } as const
    return { ...common, payNo: orderId, businessId: getDBColInt(first), ...forWhom }
  }
  if (kind === PayKind.shop) {
    const guserId = store.sidebar.adminAccountInfo?.id ?? ''
    return { ...common, openId: wxPublicOpenId, payNo: orderId, payAmount: accMul(payAmount, centsPerYuan), attach: attachInfo, guserId }
  }
  if (kind === PayKind.member) return { ...common, companyId: getDBColInt(third), memberRechargeRuleId: getDBColInt(first) }

  const isPart = isCombined(choice)
  return {
    ...common,
    payTag: isPart ? payTag(balanceAmount > 0 ? 'balance' : 'coin') : tag,
    payNo: orderId,
    comboPay: isPart ? 1 : 0,
    comboPayType: isPart && isOnline(payType) ? tag : 0,
    otherPayAmount: balanceAmount || coinAmount || null,
    couponId: couponIdsOf(params)[0] || null,
    freeOrderId: curMbrInfo?.selOrderFreeID ?? null,
    memberDiscount: payType === 'mbr' && curMbrInfo?.leveInfo ? accMul(curMbrInfo.leveInfo.discount, 10) : null,
  }
}

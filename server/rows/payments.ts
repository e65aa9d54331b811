import type { PrePayRequest } from '@/services/order/payment'
import { PaidBy, PayTag } from '@/services/terms'

/** Who takes the money that comes from outside. */
export const providerOf = (tag: number | undefined) => (tag === PayTag.alipay ? PaidBy.alipay : PaidBy.wechat)

/** A payment that WeChat or Alipay is to take. */
export interface PreparedPayment {
  request: PrePayRequest
  number: string
  /** Who has asked for it. */
  userId: number
  /** When, in ms. */
  since: number
}

/** What is paid for. `grant` hands it over, as soon as the money is there and not before. */
export interface Due {
  number: string
  name: string
  companyId: number
  grant(): void
}

/** A merchant pays money into his shop's account. `status` 1: it is there. */
export interface ShopRecharge {
  id: number
  companyId: number
  orderid: string
  type: number
  money: number
  status: number
  createdate: string
}

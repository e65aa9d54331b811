import type { PrePayRequest } from '@/services/order/payment'

/** A payment that WeChat or Alipay is to take. */
export interface PreparedPayment {
  request: PrePayRequest
  number: string
  /** Who has asked for it. */
  userId: number
  /** When, in ms. */
  since: number
}

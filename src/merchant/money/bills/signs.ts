import type { Component } from 'vue'
import IconRefund from '~icons/ph/arrow-counter-clockwise-duotone'
import IconTill from '~icons/ph/cash-register-duotone'
import IconOther from '~icons/ph/dots-three-circle-duotone'
import IconPacket from '~icons/ph/envelope-simple-duotone'
import IconGift from '~icons/ph/gift-duotone'
import IconRecharge from '~icons/ph/hand-deposit-duotone'
import IconWithdrawal from '~icons/ph/hand-withdraw-duotone'
import IconPromotion from '~icons/ph/megaphone-duotone'
import IconTakeaway from '~icons/ph/moped-duotone'
import IconPackaging from '~icons/ph/package-duotone'
import IconService from '~icons/ph/percent-duotone'
import IconOrder from '~icons/ph/receipt-duotone'
import IconShop from '~icons/ph/storefront-duotone'
import { FundBusinessType, FundFeeType } from '@/services/terms'

type Signs = Record<number, Component>

const { inStore, takeaway, till, recharge, refund, withdrawal } = FundBusinessType
const sales: Signs = { [inStore]: IconShop, [takeaway]: IconTakeaway, [till]: IconTill, [recharge]: IconRecharge }
/** By the kind of business. For refunds and withdrawals the page of a bill and the frozen payments have the signs the other way round. */
export const listSigns: Signs = { ...sales, [refund]: IconRefund, [withdrawal]: IconWithdrawal }
export const billSigns: Signs = { ...sales, [refund]: IconWithdrawal, [withdrawal]: IconRefund }

/** By the type of a fee. */
export const feeSigns: Signs = {
  [FundFeeType.order]: IconOrder,
  [FundFeeType.service]: IconService,
  [FundFeeType.delivery]: IconTakeaway,
  [FundFeeType.packaging]: IconPackaging,
  [FundFeeType.prizes]: IconPacket,
  [FundFeeType.withdrawal]: IconWithdrawal,
  [FundFeeType.refund]: IconRefund,
  [FundFeeType.recharge]: IconRecharge,
  [FundFeeType.other]: IconOther,
  [FundFeeType.deduction]: IconPacket,
  [FundFeeType.subsidy]: IconOther,
  [FundFeeType.promotion]: IconPromotion,
  [FundFeeType.gift]: IconGift,
}

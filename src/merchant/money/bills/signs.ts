import type { Component } from 'vue'
import IconRefund from '~icons/ph/arrow-counter-clockwise-duotone'
import IconTill from '~icons/ph/cash-register-duotone'
import IconOther from '~icons/ph/dots-three-circle-duotone'
import IconPacket from '~icons/ph/envelope-simple-duotone'
import IconRecharge from '~icons/ph/hand-deposit-duotone'
import IconWithdrawal from '~icons/ph/hand-withdraw-duotone'
import IconTakeaway from '~icons/ph/moped-duotone'
import IconPackaging from '~icons/ph/package-duotone'
import IconService from '~icons/ph/percent-duotone'
import IconOrder from '~icons/ph/receipt-duotone'
import IconShop from '~icons/ph/storefront-duotone'

type Signs = Record<number, Component>

const sales: Signs = { 1: IconShop, 2: IconTakeaway, 3: IconTill, 6: IconRecharge }
/** By the kind of business. The list of an account knows 4 and 5 the other way round than the page of a bill and the frozen payments. */
export const listSigns: Signs = { ...sales, 4: IconRefund, 5: IconWithdrawal }
export const billSigns: Signs = { ...sales, 4: IconWithdrawal, 5: IconRefund }

/** By the type of a fee. */
export const feeSigns: Signs = {
  1: IconOrder,
  2: IconService,
  3: IconTakeaway,
  4: IconPackaging,
  5: IconPacket,
  6: IconWithdrawal,
  7: IconRefund,
  8: IconRecharge,
  9: IconOther,
  10: IconPacket,
  11: IconOther,
}

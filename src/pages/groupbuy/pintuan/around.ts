/*
 * Loads what a paid order's page needs beside the order itself, each part by its own request into
 * its own ref. The getters take the order or its payment number and can run in any sequence,
 * except that `getOwnerCode` reads the shop and so needs `getShop` to have finished. Failures to
 * get the shop or the coupons are told to the user; the other requests fail silently.
 */
import { shallowRef } from 'vue'
import type { Visit } from '@/components/frame/visit'
import { toastFailure } from '@/core/ask'
import { getDateTimeStr3 } from '@/core/dates'
import { getRedisInfo } from '@/core/serverCache'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import type { CompanyRecord } from '@/services/shops/shop'
import { isDrawnAtOnce } from '@/services/terms'
import type { GWPayOrderData } from './order'
import type { MbrConsRecord } from './summary'

/** What stands around an order: its shop, and what came with the payment. */
export function useAround({ ask }: Visit) {
  // Stays undefined when no shop is found, and keeps its former value when the request fails.
  const shop = shallowRef<CompanyRecord>()
  async function getShop({ companyId: Id }: GWPayOrderData) {
    const { data, failure } = await ask(AppCommon.getCompanyList, { business: '0,1,2', Id }, { size: 2, index: 1 })
    if (failure) toastFailure(failure, '获取店铺信息失败！')
    else shop.value = data[0]
  }

  const couponCount = shallowRef(0)
  async function getCoupons({ userId, payNo, isOpenPrize }: GWPayOrderData) {
    // Before the draw is over nothing is asked, and the count stays as it is.
    if (!isOpenPrize) return
    const { data, failure } = await ask(AppCommon.getCouponList, { userId, awaypayno: payNo }, { size: 1000, index: 1 })
    if (failure) toastFailure(failure, '获取优惠券失败！')
    else couponCount.value = data.articles.length
  }

  /** How full the periods are whose draws still come, by their number. Friends join them at any time. */
  const periods = shallowRef<ReadonlyMap<number, GWProductRow>>(new Map())
  async function getPeriods({ orderList }: GWPayOrderData) {
    const waiting = orderList.filter(({ isDrawAwaited, spellType }) => isDrawAwaited && !isDrawnAtOnce(spellType))
    // Several orders can be in the same period, and some have no period id. Without doubles and
    // blanks, the number of ids is also a page size that holds all the answers.
    const sids = [...new Set(waiting.map(({ periodsid }) => periodsid).filter(Boolean))]
    if (!sids.length) return
    const wanted = { pstatus: '0,1', gstatus: '0,1', sid: sids.join(), mbfg: '0,1' }
    const { data } = await ask(AppCommon.getGWProductList, true, wanted, { size: sids.length, index: 1 })
    // A failed reading leaves the former map in place.
    if (data) periods.value = new Map(data.map(period => [period.sid, period]))
  }

  const memberRecord = shallowRef<MbrConsRecord | null>(null)
  async function getConsumeDetail(payno: string) {
    // Both a failure and an empty answer end up as null, which differs from a row that was found.
    const [row = null] = (await ask(AppCommon.getMbrConsRecord, { payno })).data ?? []
    memberRecord.value = row
  }

  /** The code of the shop owner's WeChat, unless the user wanted to see no more of it today. */
  async function getOwnerCode(): Promise<string> {
    const { curUserId } = store.sidebar
    const { weChatQrCodeSwitch, weChatQrCodeMerge, id } = shop.value ?? {}
    if (curUserId <= 0 || weChatQrCodeSwitch !== 1 || !weChatQrCodeMerge) return ''
    const { data } = await ask(getRedisInfo, { key: `qzv-wxShopMasterQRCode2-${id}-${curUserId}` })
    // The cache holds the day on which the user declined, so the code comes back the next day. If
    // the cache can't be read, `data` is undefined and the code is shown.
    return data?.trim() === getDateTimeStr3(new Date(), '-', 1) ? '' : getSysImgUrl(weChatQrCodeMerge)
  }

  return { shop, couponCount, periods, memberRecord, getShop, getCoupons, getPeriods, getConsumeDetail, getOwnerCode }
}

import { shallowReactive } from 'vue'
import type { DatePeriodSelection } from '@/components/forms/datePeriod'
import { useVisit } from '@/components/frame/visit'
import { toastFailure } from '@/core/ask'
import { getDateTimeStr } from '@/core/dates'
import type { Failure } from '@/core/outcome'
import * as MerchantApi from '@/services/merchant/MerchantApi'

export type Period = Pick<DatePeriodSelection, 'dtStrStart' | 'dtStrEnd'>
export function dayBefore(days: number, now = new Date()): Period {
  const day = getDateTimeStr(new Date(now.getFullYear(), now.getMonth(), now.getDate() - days), '-')
  return { dtStrStart: `${day} 00:00:00`, dtStrEnd: `${day} 23:59:59` }
}

/** Nothing was sold yet. */
const nothing = () => ({
  total: MerchantApi.shopStatTotalOf({}),
  atShop: MerchantApi.shopStatDetailOf({}),
  takeaway: MerchantApi.shopStatDetailOf({}),
})
export type Figures = ReturnType<typeof nothing> & {
  period: Period
  isLoading: boolean
  isKnown: boolean
  /** The period that was asked for last, while figures of it are missing. */
  missing?: Period
}

/** What the shop has sold in a period. The figures on the screen always are of the period that stands with them. */
export function useSales(companyid: number, guid: number) {
  const visit = useVisit()
  const figures: Figures = shallowReactive({ ...nothing(), period: dayBefore(0), isLoading: false, isKnown: false })

  async function read(period: Period) {
    visit.goOn()
    // The merchant has not asked for it: what he sees stays until the new figures are there, and he hears of no failure.
    const isQuiet = !figures.isLoading
    const fail = (failure: Failure, words: string) => {
      if (isQuiet) return
      figures.missing = period
      toastFailure(failure, words)
    }
    const wanted = { companyid, dt: 0, start: period.dtStrStart, end: period.dtStrEnd }
    const { data: total, failure } = await visit.ask(MerchantApi.getShopStatTotalData, { ...wanted, guid })
    figures.isLoading = false
    if (failure) return fail(failure, '店铺统计信息获取失败！')
    if (!total) return
    Object.assign(figures, isQuiet ? {} : nothing(), { total, period, isKnown: true, missing: undefined })

    const split = async (way: string, name: 'atShop' | 'takeaway') => {
      const { data, failure } = await visit.ask(MerchantApi.getShopStatDetailData, { ...wanted, way })
      if (data) figures[name] = data
      else fail(failure ?? { message: '', code: 0, refused: true }, '店铺统计详情信息获取失败！')
    }
    void split('70,71', 'atShop')
    void split('72', 'takeaway')
  }

  let asked = figures.period
  function load(period: Period) {
    asked = period
    figures.isLoading = true
    figures.missing = undefined
    return read(period)
  }
  /** Something was sold. */
  const refresh = (period = asked) => read((asked = period))
  return { figures, load, refresh }
}

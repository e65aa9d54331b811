/*
 * Loads the region tree once for all users of the composable and turns codes into names. The table
 * and the running request live at module level, so components that mount together share one
 * answer.
 */
import { reactive, shallowRef } from 'vue'
import { ask, toastFailure } from '@/core/ask'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { YsRegionNode } from '@/services/merchant/ysApplication'
import { type Region, regionsOnWay } from '@/services/location/regions'

const regionOf = ({ cityCode, cityName, pinyin, children }: YsRegionNode): Region => ({
  code: cityCode,
  name: cityName,
  letter: pinyin.charAt(0).toUpperCase() || undefined,
  children: children.map(regionOf),
})

/** The regions that Yinsheng knows, asked for once. */
const table = shallowRef<readonly Region[]>([])
let question: Promise<void> | undefined
async function load() {
  const { data, failure } = await ask(MerchantApi.getYSAreaList)
  // Cleared on failure too, so that the next `ready()` asks again; a kept promise would leave the
  // table empty for good.
  question = undefined
  if (failure) toastFailure(failure, '获取省市区信息失败！')
  else table.value = data.map(regionOf)
}

export function useYsRegions() {
  /** Whether they are there. */
  async function ready(): Promise<boolean> {
    // Callers that come while a request is running wait for that same one.
    if (!table.value.length) await (question ??= load())
    return table.value.length > 0
  }
  void ready()
  return reactive({
    table,
    ready,
    /** Until they are there a region is called by its codes. */
    namesOf(codes: readonly string[]): string[] {
      const names = regionsOnWay(codes, table.value, ({ code }, part) => code === part).map(({ name }) => name)
      return names.length ? names : codes.filter(Boolean)
    },
  })
}

import { ask, toastFailure } from '@/core/ask'
import { proCityList } from '@/services/location/letteredRegions'
import type { Region } from '@/services/location/regions'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { WxSectionData } from '@/services/merchant/wxApplication'

/** From its province down to the region with this code. */
export function wayTo(code: string, regions: readonly Region[] = proCityList): Region[] {
  for (const region of regions) {
    if (region.code === code) return [region]
    const below = region.code.slice(0, 2) === code.slice(0, 2) ? wayTo(code, region.children ?? []) : []
    if (below.length) return [region, ...below]
  }
  return []
}

/** WeChat numbers cities for itself, and asks for branches by that. Nothing where it doesn't know the place. */
async function cityCodeOf(way: readonly Region[]): Promise<string> {
  const provinces = await ask(MerchantApi.getWXProvinceCodeList)
  if (provinces.failure) toastFailure(provinces.failure, '获取省份编码列表失败！')
  const province = provinces.data?.find(({ provinceName }) => way[0].name.startsWith(provinceName))
  if (!province) return ''
  const cities = await ask(MerchantApi.getWXCityCodeList, { provinceCode: province.provinceCode })
  if (cities.failure) toastFailure(cities.failure, '获取省市区信息失败！')
  return cities.data?.find(({ cityName }) => way.some(({ name }) => name === cityName))?.cityCode ?? ''
}
/** The city of an account, unless it is known. */
export async function findCity(account: WxSectionData['account_info']) {
  const code = account.bank_address_code
  const way = wayTo(code)
  if (account.bcCityCode || !way.length) return
  const bcCityCode = await cityCodeOf(way)
  if (account.bank_address_code === code) account.bcCityCode = bcCityCode
}

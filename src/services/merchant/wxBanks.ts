import { ownCall, restCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import { getDBColStr } from '@/core/values'
import { fields, type ListBody, listOf, switched } from '../rows'

// What WeChat Pay knows of places and banks. Its codes are its own.

export const getWXProvinceCodeList = restCall('getWXProvinceCodeList', {
  path: 'wechat/tool/areas/provinces',
  method: 'POST',
  label: '获取省份编码列表',
  answer: ({ data }: ListBody) => listOf(data).map(row => fields(row, ['provinceName', 'provinceCode'], getDBColStr)),
})
export const getWXCityCodeList = restCall('getWXCityCodeList', {
  path: 'wechat/tool/areas/provinces/{provinceCode}/cities',
  method: 'POST',
  label: '获取城市编码列表',
  answer: ({ data }: ListBody) => listOf(data).map(row => fields(row, ['cityName', 'cityCode'], getDBColStr)),
})

export type WxBankEntry = { needBankBranch: boolean } & Record<'bankAlias' | 'accountBank' | 'bankAliasCode', string>
const banks = restCall('getBankList', {
  path: 'wechat/tool/{customers}Banking',
  method: 'POST',
  label: '获取银行列表',
  answer: ({ data }: ListBody): WxBankEntry[] =>
    listOf(data).map(row => ({
      ...fields(row, ['bankAlias', 'accountBank', 'bankAliasCode'], getDBColStr),
      needBankBranch: switched(row.needBankBranch) === 1,
    })),
})
/** Those that have accounts for companies, or for persons. */
export const getBankList = ownCall('getBankList', (isCorporate: boolean) =>
  ask(banks, { customers: isCorporate ? 'corporate' : 'personal' }),
)
export const getBranchBankList = restCall('getBranchBankList', {
  path: 'wechat/tool/banksBranchesList',
  label: '获取银行支行列表',
  record: sent<{ bankAliasCode: string; cityCode: string }>(),
  answer: ({ data }: ListBody) => listOf(data).map(row => fields(row, ['bankBranchId', 'bankBranchName'], getDBColStr)),
})

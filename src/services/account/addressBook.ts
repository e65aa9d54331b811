import { dataOf, restCall, sent } from '@/core/answer'
import { getDBColDecimal, getDBColInt, getDBColStr } from '@/core/values'
import { fields, type ListBody, listOf, type RawRow } from '../rows'

/** Where take-away orders are brought to. */
export type AddressRow = ReturnType<typeof addressOf>
const addressOf = (row: RawRow) => ({
  ...fields(row, ['id', 'userId', 'postalCode'], getDBColInt),
  ...fields(
    row,
    [
      'name',
      'mobile', // The calling code, a blank and the number.
      'area', // Province, city and district, joined by commas, and their codes likewise.
      'areaCode',
      'address', // Street, place and house number with "%|%" between them.
      'way', // "0" for the addresses of this book.
    ],
    getDBColStr,
  ),
  sex: getDBColInt(row.sex) || 1,
  lon: getDBColDecimal(row.lon, 0),
  lat: getDBColDecimal(row.lat, 0),
})
const addresses = (body: ListBody) => listOf(body.data).map(addressOf)
export const recipientOf = ({ name, sex, mobile }: AddressRow) => `${name} ${sex === 1 ? '先生' : '女士'} ${mobile}`
/** What is saved of it. */
export type SentAddress = Omit<AddressRow, 'postalCode'>

/** One by its `id`, or those of a user by `way`, `userId`, `area` (the city) and a word of the `address`. */
export const getMyAddrList = restCall('getMyAddrList', { path: 'address/list', label: '获取收货地址列表', answer: addresses })
/** Those of a user (`userId`), as a shop (`companyId`) sees them: `postalCode` is 0 where it delivers. */
export const getMyAddrDistanceList = restCall('getMyAddrDistanceList', {
  path: 'address/listDistance',
  label: '获取收货地址列表',
  answer: addresses,
})
/** Answers the new address by its `id`. */
export const addMyAddrList = restCall('addMyAddrList', {
  path: 'address/add',
  label: '新增收货地址',
  record: sent<SentAddress>(),
  answer: ({ data }: { data: unknown }) => getDBColInt(data),
})
export const updateMyAddrList = restCall('updateMyAddrList', {
  path: 'address/update',
  label: '更新收货地址',
  record: sent<SentAddress>(),
  answer: dataOf<unknown>(),
})
/** By its `id`. */
export const delMyAddrList = restCall('delMyAddrList', { path: 'address/delete', label: '删除收货地址', answer: dataOf<unknown>() })
/** Whether a place is too far for a shop. */
export const checkDistanceMyAddr = restCall('checkDistanceMyAddr', {
  path: 'address/check',
  label: '距离是否超范围',
  record: sent<{ companyId: number; lon: number; lat: number }>(),
  answer: ({ data }: { data: unknown }) => getDBColInt(data) === 1,
})

import { clsCall, dataOf } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, type ListBody, type RawRow, rowsOf } from '../rows'

/** Where goods are sent to. `area` and `areaCode` are province, city and county, joined by commas. */
export type ShipAddressRow = ReturnType<typeof addressOf>
const addressOf = (row: RawRow) => ({
  ...fields(row, ['id', 'userId'], getDBColInt),
  ...fields(row, ['name', 'mobile', 'area', 'areaCode', 'address', 'postalCode'], getDBColStr),
  /** 1 for the one that is taken when nobody chooses. */
  selected: getDBColInt(row.selected),
})

/** Those of a user that an order can go to, by `way`: 0 for what is brought (way 72), 1 for what is sent. */
export const getAddrList = clsCall('getAddrList', {
  cls: 'product_address',
  action: 'selectAddress',
  label: '获取收货地址列表',
  before: ['userId'],
  answer: (body: ListBody) => rowsOf(body).map(addressOf),
})
/** Takes the whole row, with its `way`. */
export const insertAddress = clsCall('insertAddress', {
  cls: 'product_address',
  action: 'insertAddress',
  label: '添加收货地址',
  before: ['userId', 'name', 'mobile', 'area', 'address'],
  answer: dataOf<unknown>(),
})
/** `addressJson` is the changed row as JSON text. */
export const editAddress = clsCall('editAddress', {
  cls: 'product_address',
  action: 'editAddress',
  label: '修改收货地址',
  before: ['userId'],
  answer: dataOf<unknown>(),
})
export const deleteAddress = clsCall('deleteAddress', {
  cls: 'product_address',
  action: 'deleteAddress',
  label: '删除收货地址',
  before: ['id'],
  answer: dataOf<unknown>(),
})

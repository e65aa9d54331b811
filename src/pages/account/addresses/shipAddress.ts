import { reactive } from 'vue'
import type { Fault } from '@/components/forms/form'
import { getFullAddress } from '@/core/addresses'
import { ask } from '@/core/ask'
import { isPhoneNumber } from '@/core/checks'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import type { ShipAddressRow } from '@/services/account/shipAddresses'
import { useAddressEditing } from './editing'
import { isMobileOf, phoneOf } from './phone'

export const newShipAddress = (): ShipAddressRow => ({
  id: 0,
  userId: store.sidebar.curUserId,
  name: '',
  mobile: '',
  area: '广东省,深圳市,南山区',
  areaCode: '440000,440300,440305',
  address: '',
  postalCode: '',
  selected: 0,
})

/** What the user has to mend first, or nothing. */
export function shipAddressFault({ name, mobile, areaCode, address }: ShipAddressRow): Fault<'name' | 'mobile' | 'area' | 'address'> {
  const { code, number } = phoneOf(mobile)
  const isPhone = code === '+86' ? isPhoneNumber(number) : isMobileOf(code, number)
  if (!name.trim()) return { name: '请输入姓名' }
  if (!isPhone) return { mobile: '请输入正确手机号或电话号码！' }
  if (name.length > 40) return { name: '姓名长度超长！' }
  if (number.length > 11) return { mobile: '电话长度超长！' }
  if (!areaCode) return { area: '请选择地区' }
  if (!address.trim()) return { address: '请输入详细地址' }
  if (address.length > 80) return { address: '地址长度超长！' }
}

function save({ id, userId, name, mobile, area, areaCode, address, postalCode, selected }: ShipAddressRow, way: number) {
  const { curUserId, wxId: xcxAppId } = store.sidebar
  if (id <= 0) return ask(AppCommon.insertAddress, { userId, name, mobile, area, address, postalCode, xcxAppId, areaCode, way, selected })
  const row = { address, area, areaCode, selected, id, mobile, name, postalCode, userId, xcxAppId }
  return ask(AppCommon.editAddress, { userId: curUserId, xcxAppId, addressJson: JSON.stringify(row) })
}

/** What is edited of an address: a copy, which the lists know nothing of until it is saved. */
export const shipAddressForm = (row: ShipAddressRow): ShipAddressRow => ({ ...row, address: getFullAddress(row.address) })

/** An address for shipped goods in its editor. */
export function useShipAddress(form: ShipAddressRow, way: number, done: () => unknown, sent?: () => unknown) {
  const row = reactive(form)
  const isNew = row.id <= 0
  const editing = useAddressEditing({
    isNew,
    fault: () => shipAddressFault(row),
    save: () => save(row, way),
    remove: () => ask(AppCommon.deleteAddress, { id: row.id }),
    texts: { save: isNew ? '添加失败' : '修改失败', remove: '地址删除失败', question: `您确定要删除该地址信息吗？\n${row.address}` },
    sent,
    done,
  })
  return { row, isNew, ...editing }
}
export type ShipAddressEditor = ReturnType<typeof useShipAddress>
